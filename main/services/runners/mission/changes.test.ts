import { execFileSync } from 'node:child_process'
import { chmodSync, mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import os from 'node:os'
import path from 'node:path'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import {
  formatGitStatusLine,
  snapshotRepositoryState,
  summarizeRepositoryChanges,
  summarizeRepositoryState,
} from './changes.ts'

let folder: string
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
  for (const name of ['edited', 'untouched', 'reverted']) write(name, 'before the run')
  for (const name of ['notes', 'draft', 'left']) write(name, 'before the run')

  const baseline = await snapshotRepositoryState(folder)
  write('edited', 'by the agent')
  git('checkout', 'reverted')
  git('mv', 'old', 'new')
  rmSync(path.join(folder, 'removed'))
  write('notes', 'by the agent')
  rmSync(path.join(folder, 'draft'))
  mkdirSync(path.join(folder, 'à part'))
  write('à part/été.txt', 'new')

  const { filesChanged, diffSummary } = await summarizeRepositoryChanges(folder, baseline)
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
  expect((await summarizeRepositoryChanges(folder, outside)).filesChanged).toEqual(['created a'])
  const baseline = await snapshotRepositoryState(folder)
  // A git that is killed has not said that the files are gone.
  write('git', '#!/bin/sh\nkill -9 $$\n')
  chmodSync(path.join(folder, 'git'), 0o755)
  vi.stubEnv('PATH', `${folder}:${process.env['PATH']}`)
  expect((await summarizeRepositoryChanges(folder, baseline)).filesChanged).toEqual([])
  vi.unstubAllEnvs()
  rmSync(path.join(folder, '.git'), { recursive: true })
  expect((await summarizeRepositoryChanges(folder, baseline)).filesChanged).toEqual([])
})

it('starts no program that the repository names, and reads 500 entries of a long list', async () => {
  git('init', '-q')
  write('watch', `#!/bin/sh\ntouch '${folder}/started'\n`)
  chmodSync(path.join(folder, 'watch'), 0o755)
  git('config', 'core.fsmonitor', path.join(folder, 'watch'))
  const baseline = await snapshotRepositoryState(folder)
  for (let i = 0; i < 600; i++) write(`file-${i}`, `${i}`)
  const now = await snapshotRepositoryState(folder)
  expect(now.state === 'read' && now.entries.size).toBe(500)
  expect(now.state === 'read' && now.entries.has('started')).toBe(false)
  expect((await summarizeRepositoryChanges(folder, baseline)).filesChanged).toHaveLength(200)
})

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
