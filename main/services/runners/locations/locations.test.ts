/*
 * Checks where a runner's executable may come from: a path saved by hand, a file or application
 * that the user picked, and the macOS register of applications. Each test builds real files in a
 * temporary folder, while `mac` claims to be macOS so that the application branches run on other
 * systems too. The register is replaced by a fake `run`.
 */
import { mkdirSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import os from 'node:os'
import path from 'node:path'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { thisComputer, type Computer } from '../../../programs/computer.ts'
import { LocalRunnerLocationStore, readManualRunnerPath } from './location-store.ts'
import { findMacApplicationsByBundleId } from './mac-applications.ts'
import { resolveSelectedRunnerExecutable } from './selected-executable.ts'

let folder: string
let mac: Computer
beforeEach(() => {
  folder = mkdtempSync(path.join(os.tmpdir(), 'locations-'))
  // Only the platform is changed; the file checks remain those of the real computer.
  mac = { ...thisComputer, platform: 'darwin' }
})
afterEach(() => rmSync(folder, { recursive: true }))

/**
 * Creates missing parent folders and returns the full path. Files are executable unless a mode
 * such as `0o644` is given.
 */
function write(file: string, mode = 0o755, text = '') {
  const target = path.join(folder, file)
  mkdirSync(path.dirname(target), { recursive: true })
  writeFileSync(target, text, { mode })
  return target
}

it('keeps what the user located, and never breaks on a broken file', async () => {
  const file = path.join(folder, 'locations.json')
  const store = new LocalRunnerLocationStore(file)
  const codex = write('codex')
  // Both writes start together, and both must survive: an update that read the file too early
  // would lose the other's entry.
  await Promise.all([store.set('codex', codex), store.set('claude', '/gone/claude')])
  expect([await store.get('codex'), await store.get('claude')]).toEqual([codex, '/gone/claude'])
  // The store still returns the path, but the reader drops it because no such file exists.
  expect(await readManualRunnerPath(store, 'claude')).toBeUndefined()
  await store.clear('codex')
  // Clearing sets the entry to undefined, and JSON leaves such keys out.
  expect(Object.keys(JSON.parse(readFileSync(file, 'utf8')).locations)).toEqual(['claude'])
  writeFileSync(file, '{ broken')
  expect(await store.get('claude')).toBeUndefined()
  // Reading tolerates the broken file, but writing refuses, so its content is not overwritten.
  await expect(store.set('codex', codex)).rejects.toThrow()
  expect(readFileSync(file, 'utf8')).toBe('{ broken')
})

it('judges the file that was chosen, and looks inside a macOS application', async () => {
  const choose = (file: string) => resolveSelectedRunnerExecutable('codex', path.join(folder, file), mac)
  write('notes.txt', 0o644)
  // The capital letter matters: this is the application's own program, not the tool `codex`, even
  // where the file system ignores case.
  write('Empty.app/Contents/MacOS/Codex')
  expect(await choose('nothing')).toEqual({ ok: false, reason: 'not_found' })
  expect(await choose('.')).toEqual({ ok: false, reason: 'not_a_file' })
  expect(await choose('notes.txt')).toEqual({ ok: false, reason: 'not_executable' })
  expect(await choose('Empty.app')).toEqual({ ok: false, reason: 'no_cli_in_app' })

  const resources = 'ChatGPT.app/Contents/Resources'
  const usual = write(`${resources}/codex-cli/bin/codex`)
  write('ChatGPT.app/outside')
  // From `codex-cli` three steps up lead to `ChatGPT.app`, where `outside` exists and is
  // executable. Only the rule that an entry must lie in its package keeps it out.
  write(`${resources}/codex-cli/codex-package.json`, 0o644, '{"entrypoint":"../../../outside"}')
  expect(await choose('ChatGPT.app')).toEqual({ ok: true, executablePath: usual })
  const named = write(`${resources}/codex-cli/lib/main`)
  // Both files are executable now, and the entry named by the manifest comes before the usual
  // place.
  write(`${resources}/codex-cli/codex-package.json`, 0o644, '{"entrypoint":"lib/main"}')
  expect(await choose('ChatGPT.app')).toEqual({ ok: true, executablePath: named })
})

it('asks macOS for applications at most once a minute, and only by harmless identifiers', async () => {
  write('A.app')
  // Of the four entries only `A.app` survives: the number and the relative path are dropped on
  // parsing, `/gone/B.app` because it does not exist.
  const run = vi.fn(async (_file: string, _args: string[]) => ({
    stdout: JSON.stringify([path.join(folder, 'A.app'), '/gone/B.app', 7, 'relative.app']),
    stderr: '',
  }))
  // Both calls must use this one object, since lookups are remembered per computer object.
  const computer = { ...mac, run }
  const find = () => findMacApplicationsByBundleId(['com.a', `x'; evil`], computer)
  expect(await Promise.all([find(), find()])).toEqual([[path.join(folder, 'A.app')], [path.join(folder, 'A.app')]])
  expect(run).toHaveBeenCalledTimes(1)
  expect(run.mock.calls[0]![1].join()).not.toContain('evil')
})
