/*
 * Times how the registry lists many small git repositories, and how long a search by name takes in
 * a big tree of files. Everything lives in one temporary folder that is removed at the end, also
 * after a failure. The three listings build on each other: the first meets new repositories, the
 * second repeats it, and the third accepts an older answer.
 */
import { execFileSync } from 'node:child_process'
import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import os from 'node:os'
import path from 'node:path'
import { findRepoFileByBasename } from '../../main/services/repositories/file-reader.ts'
import { RepositoryRegistryService } from '../../main/services/repositories/registry.ts'
import type { Bench } from './bench.ts'

const REPOSITORIES = 60
const FOLDERS = 4_000
const FILES_PER_FOLDER = 50

async function timed(work: () => Promise<unknown>) {
  const before = performance.now()
  await work()
  return performance.now() - before
}

/** What the registry asks of git, and the search for a file by its name. */
export default {
  name: 'repositories',
  async run() {
    const folder = mkdtempSync(path.join(os.tmpdir(), 'quillon-bench-'))
    try {
      const registry = new RepositoryRegistryService(path.join(folder, 'repositories.json'))
      for (let at = 0; at < REPOSITORIES; at++) {
        execFileSync('git', ['init', '--quiet', path.join(folder, `repository-${at}`)])
        await registry.addRepository(path.join(folder, `repository-${at}`))
      }
      const first = await timed(() => registry.list())
      const list = await timed(() => registry.list())
      // An answer up to 60 seconds old is good enough here, and the listing just before is far
      // younger than that.
      const again = await timed(() => registry.list({ maxAgeMs: 60_000 }))

      const large = path.join(folder, 'large')
      for (let at = 0; at < FOLDERS; at++) {
        // Part 41 lies in area 1, since 41 % 40 is 1. Each of the 40 areas gets 100 parts, and
        // 4,000 parts with 50 files make 200,000 files.
        const place = path.join(large, `area-${at % 40}`, `part-${at}`)
        mkdirSync(place, { recursive: true })
        for (let file = 0; file < FILES_PER_FOLDER; file++) writeFileSync(path.join(place, `file-${file}.ts`), '')
      }
      // The files are called file-0.ts to file-49.ts, so nothing matches and no hit can cut the
      // search short.
      const search = await timed(() => findRepoFileByBasename(large, 'missing.ts'))
      return [
        { what: `first look at ${REPOSITORIES} repositories`, value: first, unit: 'ms' },
        { what: 'look at them again', value: list, unit: 'ms', bar: 100 },
        { what: 'the same within a minute, as each cycle asks', value: again, unit: 'ms', bar: 1 },
        {
          what: `search ${(FOLDERS * FILES_PER_FOLDER).toLocaleString('en')} files by name`,
          value: search,
          unit: 'ms',
        },
      ]
    } finally {
      rmSync(folder, { recursive: true, force: true })
    }
  },
} satisfies Bench
