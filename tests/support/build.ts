import { execFileSync } from 'node:child_process'
import path from 'node:path'
import type { TestProject } from 'vitest/node'
import type { tables } from './text-tables.ts'

declare module 'vitest' {
  interface ProvidedContext {
    build: string
    texts: typeof tables
  }
}

/** Every journey runs the same up-to-date build, and finds the texts read: they stand in hundreds of files. */
export default async function setup(project: TestProject) {
  const output = execFileSync(process.execPath, ['tools/build.mjs'], { encoding: 'utf8' })
  project.provide('build', output.trim().split('\n').pop()!)
  const read = await project.import<{ tables: typeof tables }>(path.join(import.meta.dirname, 'text-tables.ts'))
  project.provide('texts', read.tables)
}
