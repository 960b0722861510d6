/*
 * Checks how changes in a git working folder are described, by running real git in a temporary
 * repository. Most tests take a snapshot as baseline, change files and compare the summary with
 * what happened since. Others set limits: no wrong claims when git fails, no look into a
 * surrounding repository, bounded work on huge files and long lists. The last group plants
 * commands in git's settings and expects that looking at a repository runs none of them.
 */
import { execFileSync } from 'node:child_process'
import {
  chmodSync,
  closeSync,
  mkdirSync,
  mkdtempSync,
  openSync,
  readdirSync,
  rmSync,
  truncateSync,
  writeFileSync,
  writeSync,
} from 'node:fs'
import os from 'node:os'
import path from 'node:path'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import {
  formatGitStatusLine,
  snapshotRepositoryState,
  summarizeRepositoryChanges,
  summarizeRepositoryState,
} from './changes.ts'

let folder: string
/**
 * The identity is given on the command line, so commits work without any user settings. Piped
 * output is returned as a buffer, which a later test reads.
 */
const git = (...args: string[]) =>
  execFileSync('git', ['-C', folder, '-c', 'user.name=a', '-c', 'user.email=a@b', ...args], { stdio: 'pipe' })
const write = (name: string, text: string) => writeFileSync(path.join(folder, name), text)
beforeEach(() => {
  folder = mkdtempSync(path.join(os.tmpdir(), 'quillon-changes-'))
})
afterEach(() => rmSync(folder, { recursive: true, force: true }))

it('tells what happened since the first look, and nothing else', async () => {
  git('init', '-q')
  for (const name of ['edited', 'untouched', 'reverted', 'old', 'removed', 'clean']) write(name, `${name}\n`)
  git('add', '.')
  git('commit', '-qm', 'a')
  // These edits come before the baseline, so they must not be reported as changes of the run
  // unless the files change again.
  for (const name of ['edited', 'untouched', 'reverted']) write(name, 'before the run')
  for (const name of ['notes', 'draft', 'left']) write(name, 'before the run')

  const baseline = await snapshotRepositoryState(folder)
  write('edited', 'by the agent')
  // Brings back the committed text. The file was changed in the baseline and is unchanged now,
  // hence `restored`.
  git('checkout', 'reverted')
  git('mv', 'old', 'new')
  rmSync(path.join(folder, 'removed'))
  write('notes', 'by the agent')
  rmSync(path.join(folder, 'draft'))
  mkdirSync(path.join(folder, 'à part'))
  // Git by default quotes and escapes names with such letters; the summary must show them as they
  // are.
  write('à part/été.txt', 'new')

  const { filesChanged, diffSummary } = await summarizeRepositoryChanges(folder, baseline)
  // `untouched` and `left` are absent although git still lists them, because they look the same as
  // in the baseline.
  expect(filesChanged.toSorted()).toEqual([
    'created à part/été.txt',
    'deleted draft',
    'deleted removed',
    'modified edited',
    'modified notes',
    'renamed old -> new',
    'restored reverted',
  ])
  expect(diffSummary).toBe(filesChanged.join('\n'))

  // Without a baseline everything that differs from the last commit counts, so `untouched` appears
  // here.
  const present = await summarizeRepositoryState(folder)
  expect(present.filesChanged).toContain('modified untouched')
  expect(present.diffSummary).toContain('untouched')
})

it('says nothing where git says nothing', async () => {
  const outside = await snapshotRepositoryState(folder)
  write('a', 'a')
  expect((await summarizeRepositoryChanges(folder, outside)).filesChanged).toEqual([])
  expect(await summarizeRepositoryState(folder)).toEqual({ filesChanged: [], diffSummary: '' })

  git('init', '-q')
  // The baseline was taken before the repository existed and holds no files, so `a` counts as
  // created.
  expect((await summarizeRepositoryChanges(folder, outside)).filesChanged).toEqual(['created a'])
  const baseline = await snapshotRepositoryState(folder)
  // A git that is killed has not said that the files are gone.
  write('git', '#!/bin/sh\nkill -9 $$\n')
  // Without the executable bit the search through `PATH` would pass over this script and run the
  // real git.
  chmodSync(path.join(folder, 'git'), 0o755)
  vi.stubEnv('PATH', `${folder}:${process.env['PATH']}`)
  // An empty list is expected here, not `deleted a`: a failed look proves nothing about the files.
  expect((await summarizeRepositoryChanges(folder, baseline)).filesChanged).toEqual([])
  vi.unstubAllEnvs()
  // The same holds when the repository itself has vanished since the baseline.
  rmSync(path.join(folder, '.git'), { recursive: true })
  expect((await summarizeRepositoryChanges(folder, baseline)).filesChanged).toEqual([])
})

// Git searches upwards for a repository and would find the outer one from `inner`. Its file
// `private` must not show up in either summary.
it('says nothing of a repository around the folder', async () => {
  git('init', '-q')
  const inner = path.join(folder, 'inner')
  mkdirSync(inner)
  const baseline = await snapshotRepositoryState(inner)
  write('private', 'a')
  expect((await summarizeRepositoryChanges(inner, baseline)).filesChanged).toEqual([])
  expect((await summarizeRepositoryState(inner)).filesChanged).toEqual([])
})

it('sees a change to a file of any size without reading it all', async () => {
  git('init', '-q')
  for (const name of ['image', 'untouched']) {
    write(name, '')
    // Extends the empty file to 12 GiB without writing data, so file systems with sparse files
    // need hardly any space for it.
    truncateSync(path.join(folder, name), 12 * 1024 ** 3)
  }
  const startedAt = performance.now()
  const baseline = await snapshotRepositoryState(folder)
  const image = openSync(path.join(folder, 'image'), 'r+')
  // One byte changes at an offset of 1 GiB and the size stays at 12 GiB, so comparing sizes alone
  // would miss it.
  writeSync(image, 'x', 1024 ** 3)
  closeSync(image)
  expect((await summarizeRepositoryChanges(folder, baseline)).filesChanged).toEqual(['modified image'])
  // The limit covers both looks at two files of 12 GiB each.
  expect(performance.now() - startedAt).toBeLessThan(10_000)
  // The signal is aborted before the call, and the promise must reject with the signal's own
  // reason.
  const stopped = AbortSignal.abort(new Error('Stopped.'))
  await expect(snapshotRepositoryState(folder, stopped)).rejects.toThrow('Stopped.')
})

it('reads 500 entries of a long list', async () => {
  git('init', '-q')
  const baseline = await snapshotRepositoryState(folder)
  for (let i = 0; i < 600; i++) write(`file-${i}`, `${i}`)
  const now = await snapshotRepositoryState(folder)
  // If the state were not `read`, the expression would be false and the comparison with 500 would
  // fail.
  expect(now.state === 'read' && now.entries.size).toBe(500)
  // Two limits apply: of 600 new files the snapshot holds 500, and the summary names 200.
  expect((await summarizeRepositoryChanges(folder, baseline)).filesChanged).toHaveLength(200)
})

describe('starts no program that is named', () => {
  /** Settings, attributes and a hook that each leave a file behind when git runs them. */
  function setTraps(repository: string, started: string) {
    // Each trap leaves a file under its own name, so a failure shows which setting ran. `cat`
    // passes the content through, as a filter should.
    const trap = (name: string) => `sh -c 'touch "${started}/${name}"; cat'`
    const settings = {
      'core.fsmonitor': trap('watcher'),
      'filter.short.clean': trap('filter'),
      'filter.long.process': trap('process'),
      'filter.long.required': 'true',
      'diff.shown.command': trap('diff'),
      'diff.shown.textconv': trap('text'),
      // An object that is missing is asked for there.
      'extensions.partialClone': 'origin',
      'remote.origin.promisor': 'true',
      'remote.origin.url': `ext::touch ${started}/server`,
      'protocol.ext.allow': 'always',
    }
    for (const [name, value] of Object.entries(settings)) git('-C', repository, 'config', name, value)
    // The last matching line wins, so `long` gets the long-running filter and the other files the
    // short one. This file lies inside `.git` and is no change itself.
    writeFileSync(path.join(repository, '.git/info/attributes'), '* filter=short diff=shown\nlong filter=long\n')
    const hook = path.join(repository, '.git/hooks/post-index-change')
    writeFileSync(hook, `#!/bin/sh\ntouch '${started}/hook'\n`, { mode: 0o755 })
  }

  const commit = (...names: string[]) => {
    for (const name of names) write(name, `${name}\n`)
    git('add', '.')
    git('commit', '-qm', 'a')
  }
  // Goes through both the snapshot and the summary, so that a trap in either path is noticed.
  const look = async () => {
    const { filesChanged } = await summarizeRepositoryState(folder)
    return [await snapshotRepositoryState(folder), filesChanged] as const
  }

  let started: string
  beforeEach(() => {
    // Lies outside the repository, so a file left by a trap would not be mixed up with a change.
    started = mkdtempSync(path.join(os.tmpdir(), 'quillon-started-'))
    git('init', '-q')
  })
  afterEach(() => rmSync(started, { recursive: true }))

  it('by the repository', async () => {
    commit('edited', 'long', 'lost')
    const lost = git('rev-parse', 'HEAD:lost').toString().trim()
    // Git keeps a loose object in a folder named by the first two digits of its hash. With the
    // object gone, git may try to fetch it from the remote that the traps name.
    rmSync(path.join(folder, '.git/objects', lost.slice(0, 2), lost.slice(2)))
    // Set only after the commit, or the test's own `git add` and `git commit` would spring the
    // traps.
    setTraps(folder, started)
    for (const name of ['edited', 'long', 'lost']) write(name, 'changed')
    const [{ state }, filesChanged] = await look()
    expect([state, filesChanged]).toEqual(['read', ['modified edited', 'modified long', 'modified lost']])
    expect(readdirSync(started)).toEqual([])
  })

  it('by a repository inside it', async () => {
    mkdirSync(path.join(folder, 'part'))
    git('-C', 'part', 'init', '-q')
    write('part/inner', 'inner')
    git('-C', 'part', 'add', '.')
    git('-C', 'part', 'commit', '-qm', 'a')
    // The outer repository records `part` as a commit, not as files, so the later edit of
    // `part/inner` is not expected in the result.
    commit('edited')
    setTraps(path.join(folder, 'part'), started)
    write('part/inner', 'changed')
    write('edited', 'changed')
    expect((await look())[1]).toEqual(['modified edited'])
    expect(readdirSync(started)).toEqual([])
  })

  it('by a filter that git cannot be told to leave out', async () => {
    commit('edited')
    // Settings given as `-c name=value` are split at the first equals sign, so this filter name
    // cannot be overridden that way.
    git('config', 'filter.a=b.clean', `touch '${started}/filter'`)
    write('.git/info/attributes', '* filter=a=b\n')
    write('edited', 'changed')
    // The look gives up with `unknown` and an empty list, although `edited` has changed, rather
    // than run the filter.
    expect(await look()).toEqual([{ state: 'unknown' }, []])
    expect(readdirSync(started)).toEqual([])
  })
})

// Two-letter codes do not all mean a conflict here: `AA` reads as created and `UD` as deleted. A
// code without a word leaves the bare name, a line ending is cut off, and a blank line gives an
// empty text.
it.each([
  ['UU a', 'conflict a'],
  ['AA a', 'created a'],
  ['UD a', 'deleted a'],
  ['!! a', 'a'],
  [' M dir/a\r\n', 'modified dir/a'],
  ['  ', ''],
])('puts %j into words', (line, words) => {
  expect(formatGitStatusLine(line)).toBe(words)
})
