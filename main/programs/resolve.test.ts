/*
 * Checks how a tool's name becomes something that starts without a command shell. Look-ups run
 * against `computerOf`, an object built from a record of files and a record of printed outputs, so
 * Linux and Windows cases need no such system underneath. A test passes overrides where the plain
 * record is not enough, such as a `run` that counts its calls. The script and sign-in tests start
 * real processes instead, and are skipped on Windows.
 */
import { mkdir, mkdtemp, rm, writeFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import path from 'node:path'
import { expect, it } from 'vitest'
import { thisComputer, type Computer } from './computer.ts'
import { defaultLocalLoginProcessRunner, resolveLocalCommand } from './resolve.ts'

/** A computer made of a few files, and of what its look-up commands print. */
function computerOf(files: Record<string, string>, printed: Record<string, string>, more: Partial<Computer> = {}) {
  const exists = async (file: string) => file in files
  const computer: Computer = {
    platform: 'linux',
    env: { PATH: '/usr/bin', SHELL: '/bin/zsh' },
    homeDir: '/home/ada',
    exists,
    isFile: exists,
    isExecutable: exists,
    // Cuts each path to the name directly below the folder: for `/home/ada/.nvm/versions/node` the
    // two nvm files give `v9.1.0` and `v22.1.0`.
    list: async (folder) =>
      Object.keys(files)
        .filter((file) => file.startsWith(`${folder}/`))
        .map((file) => file.slice(folder.length + 1).split('/')[0]!),
    readText: async (file) => files[file],
    // Goes by prefix, so that folders resolve too: `/opt/codex` makes `/opt` real, while `/gone`
    // gives undefined.
    realPath: async (file) => (Object.keys(files).some((known) => known.startsWith(file)) ? file : undefined),
    run: async (file) => {
      // A program without a prepared output fails like one that is not installed.
      if (!(file in printed)) throw new Error('not found')
      return { stdout: printed[file]!, stderr: '' }
    },
    ...more,
  }
  return computer
}

const find = (computer: Computer) => resolveLocalCommand([{ command: 'codex' }], computer)

it('searches the folders of the login shell, which is started once for many commands', async () => {
  const nvm = {
    '/home/ada/.nvm/versions/node/v9.1.0/bin/codex': '',
    '/home/ada/.nvm/versions/node/v22.1.0/bin/codex': '',
  }
  // Version 22 has to beat 9 by number; compared as text, `v9.1.0` would come out higher.
  const newest = { executablePath: '/home/ada/.nvm/versions/node/v22.1.0/bin/codex' }
  // None of these answers ends in a line of usable folders. `/opt/codex` exists all the same, so
  // taking `/opt` from the second answer would change the result and fail the test.
  for (const answer of ['Welcome back!', '/opt\nBye', '/gone:opt', ''])
    expect(await find(computerOf({ ...nvm, '/opt/codex': '' }, { '/bin/zsh': answer }))).toMatchObject(newest)

  let starts = 0
  const run = async (file: string) => {
    if (file !== '/bin/zsh') throw new Error('not found')
    starts++
    return { stdout: 'Welcome back!\n/usr/bin:/opt\n', stderr: '' }
  }
  const computer = computerOf({ ...nvm, '/opt/codex': '' }, {}, { run })
  // Both look-ups begin before the shell has answered, so they have to share a start that is still
  // under way, not just a finished answer.
  const [found] = await Promise.all([find(computer), resolveLocalCommand([{ command: 'goose' }], computer)])
  expect([found?.executablePath, starts]).toEqual(['/opt/codex', 1])
})

it.skipIf(process.platform === 'win32')('starts a script whose interpreter only the login shell knows', async () => {
  const folder = await mkdtemp(path.join(tmpdir(), 'resolve-'))
  const write = async (name: string, text: string) => {
    const file = path.join(folder, name)
    await mkdir(path.dirname(file), { recursive: true })
    await writeFile(file, text, { mode: 0o755 })
    return file
  }
  // Stands in for the login shell: whatever it is asked, it prints a search path with `tools`, the
  // one folder that holds `own-node`.
  const shell = await write('shell', `#!/bin/sh\necho "${folder}/tools:/bin"\n`)
  await write('tools/own-node', '#!/bin/sh\necho "runs $1"\n')
  await write('bin/codex', '#!/usr/bin/env own-node\n')
  const env: NodeJS.ProcessEnv = { PATH: `${folder}/bin:/usr/bin:/bin`, SHELL: shell }
  // A separate environment object, since the look-up writes the completed path into it;
  // `process.env` stays as it was.
  const computer = { ...thisComputer, env }
  const found = await find(computer)
  expect(await computer.run(found!.executablePath, [], { timeoutMs: 5_000, env })).toMatchObject({
    stdout: `runs ${folder}/bin/codex\n`,
  })
  // The folder that was new lands before `/bin`, as in the shell's answer, and the folders already
  // there keep their order.
  expect(env['PATH']).toBe(`${folder}/bin:/usr/bin:${folder}/tools:/bin`)
  await rm(folder, { recursive: true })
})

it('takes neither a folder of that name nor what lies in the working folder', async () => {
  const files = { '/src/codex': '', 'tools/codex': '', '/usr/local/bin/codex': '' }
  // `/src/codex` exists but cannot be executed, as with a folder of that name. The relative
  // `tools` comes up twice, in PATH and in the answer of `which`, and must be passed over both
  // times.
  const isExecutable = async (file: string) => file in files && file !== '/src/codex'
  const env = { PATH: '/src:tools' }
  const found = await find(computerOf(files, { which: 'tools/codex\n' }, { env, isExecutable }))
  expect(found?.executablePath).toBe('/usr/local/bin/codex')
})

const NPM = 'C:\\npm'
const SHIM = '@ECHO off\r\n"%_prog%"  "%dp0%\\lib\\cli.js" %*\r\n'
const windows = (files: Record<string, string>, where = `${NPM}\\codex\r\n${NPM}\\codex.cmd\r\n`) =>
  computerOf(files, { 'where.exe': where }, { platform: 'win32', env: { PATH: 'C:\\tools' } })

it("starts Node on a package manager's script instead of its launcher", async () => {
  const files = { [`${NPM}\\codex.cmd`]: SHIM, [`${NPM}\\lib\\cli.js`]: '', 'C:\\tools\\node.exe': '' }
  expect(await find(windows(files))).toEqual({
    command: 'codex',
    executablePath: 'C:\\tools\\node.exe',
    argsPrefix: [`${NPM}\\lib\\cli.js`],
  })
  // A native program wins even though `where.exe` names the launcher first, and it needs no script
  // before its arguments.
  const native = `${NPM}\\codex.cmd\r\nD:\\codex.exe`
  expect(await find(windows(files, native))).toMatchObject({ executablePath: 'D:\\codex.exe', argsPrefix: [] })
})

it.each([
  ['leaves its folder', SHIM.replace('lib\\cli.js', '..\\evil.js')],
  ['is no script', SHIM.replace('cli.js', 'cli.bat')],
  ['does anything else', '@ECHO off\r\nstart calc.exe'],
  ['is too long', SHIM + ' '.repeat(64 * 1024)],
])('refuses a launcher whose entry %s', async (_, launcher) => {
  // The scripts that the altered launchers point to do exist, `C:\evil.js` included, so a refusal
  // cannot come from a missing file.
  const scripts = { [`${NPM}\\lib\\cli.js`]: '', [`${NPM}\\lib\\cli.bat`]: '', 'C:\\evil.js': '' }
  const files = { ...scripts, [`${NPM}\\codex.cmd`]: launcher, 'C:\\tools\\node.exe': '' }
  expect(await find(windows(files))).toBeUndefined()
})

it.skipIf(process.platform === 'win32')('says when a sign-in that was to open gave up at once', async () => {
  const open = (command: string) => defaultLocalLoginProcessRunner('/bin/sh', ['-c', command])
  // Both end with code 0 within the three seconds that the runner watches, which counts as opened;
  // `exit 3` below ends just as early but with an error.
  await Promise.all([open('exit 0'), open('sleep 2')])
  await expect(open('exit 3')).rejects.toThrow('“sh -c exit 3” ended at once. Run it in a terminal instead.')
  await expect(defaultLocalLoginProcessRunner('/gone/tool', [])).rejects.toThrow('ENOENT')
})
