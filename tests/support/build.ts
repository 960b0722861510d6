import { execFileSync } from 'node:child_process'
import type { TestProject } from 'vitest/node'

declare module 'vitest' {
  interface ProvidedContext {
    build: string
  }
}

/** Every journey runs the same up-to-date build. */
export default function setup(project: TestProject) {
  const output = execFileSync(process.execPath, ['tools/build.mjs'], { encoding: 'utf8' })
  project.provide('build', output.trim().split('\n').pop()!)
}
