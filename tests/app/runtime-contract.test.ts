/*
 * Runs one small Electron-style program under the project's own runtime, and under Electron too
 * where that is installed, and demands the same result from both. The setup bundles the program's
 * three parts into a temporary folder and puts scripted desktop commands beside them. Each run
 * writes what it observed to a JSON file, which is compared with a single expected object. The
 * scripts also log their calls, so the arguments handed to the desktop can be checked.
 */
import { execFileSync } from 'node:child_process'
import { existsSync, mkdtempSync, readFileSync, symlinkSync, writeFileSync } from 'node:fs'
import os from 'node:os'
import path from 'node:path'
import { rolldown } from 'rolldown'
import { afterAll, beforeAll, expect, inject, it } from 'vitest'
import { removeFolder } from '../support/remove-folder.ts'

const SOURCES = path.join(import.meta.dirname, '..', 'support', 'contract')
const folder = mkdtempSync(path.join(os.tmpdir(), 'quillon-contract-'))
afterAll(() => removeFolder(folder))

/** The desktop's own small programs, scripted: each notes how it was called. */
const script = (name: string, answer: string) =>
  writeFileSync(path.join(folder, name), `#!/bin/sh\necho "$0 $*" >> "${folder}/calls"\n${answer}\n`, { mode: 0o755 })

beforeAll(async () => {
  // Imports of electron and of node: modules are left unbundled, so that whichever runtime starts
  // the program supplies its own.
  const bundle = async (input: string, file: string, format: 'esm' | 'cjs' | 'iife') => {
    const made = await rolldown({
      input: path.join(SOURCES, input),
      external: ['electron', /^node:/],
      logLevel: 'silent',
    })
    await made.write({ file: path.join(folder, file), format })
  }
  // Three formats for three ways of loading: the main part as an ES module, the preload as
  // CommonJS, and the page as a self-contained function because a plain script tag loads it.
  await Promise.all([
    bundle('main.ts', 'main.js', 'esm'),
    bundle('preload.ts', 'preload.cjs', 'cjs'),
    bundle('page.ts', 'page.js', 'iife'),
  ])
  writeFileSync(
    path.join(folder, 'page.html'),
    '<!doctype html><meta charset="utf-8"><body><script src="page.js"></script>',
  )
  writeFileSync(
    path.join(folder, 'package.json'),
    '{"name":"contract","version":"1.0.0","type":"module","main":"main.js"}',
  )
  symlinkSync(path.join(inject('build'), 'node_modules'), path.join(folder, 'node_modules'))
  writeFileSync(path.join(folder, 'secret.txt'), 'secret')
  // The scripted answers come back in the expected result: zenity prints the folder that the
  // dialog returns as its choice, and notify-send prints the action that counts as a click.
  script('zenity', `echo "${folder}"`)
  script('notify-send', 'echo default')
  script('xdg-open', 'true')
})

const electronFolder = path.join(import.meta.dirname, '..', '..', 'node_modules', 'electron')
const pathFile = path.join(electronFolder, 'path.txt')
/**
 * Without path.txt there is no Electron binary to start. The value is then undefined and only the
 * first runtime is tested.
 */
const electron = existsSync(pathFile) ? path.join(electronFolder, 'dist', readFileSync(pathFile, 'utf8')) : undefined

/**
 * Commands are functions, so inject and the paths are read when a test runs and not while the
 * table is built.
 */
const runtimes: [string, () => [string, string[]]][] = [
  [
    'our own runtime',
    () => [
      process.execPath,
      ['--import', path.join(inject('build'), 'runtime', 'register.js'), path.join(folder, 'main.js')],
    ],
  ],
]
if (electron) runtimes.push(['Electron', () => [electron, ['--no-sandbox', folder]]])

it.each(runtimes)('%s does what the program relies on', (name, command) => {
  // Named after the runtime, so one run cannot pass on the result of another.
  const result = path.join(folder, `${name}.json`)
  const [program, args] = command()
  // Blocks until the program ends, and throws if it exits with an error or takes longer than 40
  // seconds. The folder comes first in PATH, so the scripted commands are found before the real
  // ones; HOME and the configuration folder keep the person's own settings out of it.
  execFileSync(program, args, {
    env: {
      ...process.env,
      HOME: folder,
      XDG_CONFIG_HOME: path.join(folder, 'config'),
      PATH: `${folder}:${process.env['PATH']}`,
      RESULT_FILE: result,
    },
    stdio: ['ignore', 'ignore', 'inherit'],
    timeout: 40_000,
  })
  expect(JSON.parse(readFileSync(result, 'utf8'))).toEqual({
    'ready-to-show': 'yes',
    page: {
      size: [900, 500],
      echo: { list: [1, null], text: 'é\u2028"' },
      'echoed bytes': [0, 128, 255],
      'absent stays absent': true,
      refusal: "Error invoking remote method 'refuse': TypeError: Not this one.",
      'from the main frame': true,
      pushed: [[1, 2, 255], 'é'],
      microphone: 'granted',
      geolocation: 'denied',
      'a frame has no bridge': 'undefined',
      'host is out of reach': ['undefined', 'undefined'],
      'a refused file': ['refused', 'refused'],
      automated: false,
    },
    opened: ['https://quillon.example/new'],
    prevented: ['https://quillon.example/away'],
    'still on its page': true,
    'permissions asked for': ['page.html'],
    'reload is a navigation': 'yes',
    'secret is readable': false,
    'secret comes back': 'sésame',
    folder: { canceled: false, filePaths: [folder] },
    notification: 'clicked',
    closed: ['yes', 'yes'],
    'quit can wait': true,
  })
  // Both runtimes append to this one log, so it holds the calls of each run so far.
  const calls = readFileSync(path.join(folder, 'calls'), 'utf8')
  expect(calls).toMatch(/zenity --file-selection --title=Choose --directory/)
  expect(calls).toMatch(/xdg-open https:\/\/quillon\.example\//)
})
