// What a run needs before it can begin. This file runs before anything is installed: plain Node only.
import { spawn } from 'node:child_process'
import { accessSync, constants, existsSync, lstatSync, readFileSync, rmSync, statSync, writeFileSync } from 'node:fs'
import path from 'node:path'
import { setTimeout } from 'node:timers/promises'
import { fileURLToPath } from 'node:url'
import util from 'node:util'

// Readable for a Node that is too old, which is told so below.
export const root = fileURLToPath(new URL('..', import.meta.url))
const BROWSERS = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable']

const modified = (file) => (existsSync(file) ? statSync(file).mtimeMs : 0)

export function isAlive(pid) {
  try {
    process.kill(Number(pid), 0)
    return true
  } catch (error) {
    return error.code === 'EPERM'
  }
}

/** The lock names the run and the program that installs for it, which may outlive the run. */
function take(lock) {
  try {
    writeFileSync(lock, String(process.pid), { flag: 'wx' })
    return true
  } catch {
    try {
      if (!readFileSync(lock, 'utf8').split(' ').some(isAlive)) rmSync(lock)
    } catch {
      // given back meanwhile
    }
    return false
  }
}

const run = (lock, [command, ...args]) =>
  new Promise((done, fail) => {
    const shell = process.platform === 'win32'
    const child = spawn(command, args, { cwd: root, stdio: ['ignore', 'ignore', 'inherit'], shell })
    const stop = () => child.kill()
    process.once('exit', stop)
    if (child.pid) writeFileSync(lock, `${process.pid} ${child.pid}`)
    child.on('error', fail)
    child.on('close', (code) => {
      process.off('exit', stop)
      if (code === 0) done()
      else fail(new Error(`"${command} ${args.join(' ')}" failed.`))
    })
  })

/** One run installs, the others wait for it. */
async function install(what, isMissing, ...commands) {
  const lock = path.join(root, `.${what}.lock`)
  while (isMissing()) {
    if (!take(lock)) {
      await setTimeout(200)
      continue
    }
    try {
      if (!isMissing()) return
      console.log(`[setup] Installing the ${what}…`)
      for (const command of commands) await run(lock, command)
      return
    } finally {
      rmSync(lock, { force: true })
    }
  }
}

/** Linked packages are another checkout's: installing here would empty them there. */
const arePackagesLinked = () =>
  lstatSync(path.join(root, 'node_modules'), { throwIfNoEntry: false })?.isSymbolicLink() ?? false

const wantedPackages = () => readFileSync(path.join(root, 'package-lock.json'), 'utf8')
const PACKAGES = path.join(root, 'node_modules')
/** What was installed here last: dates also change with a branch, and with a copy. */
const INSTALLED = path.join(PACKAGES, '.installed-lock.json')

const arePackagesStale = () => {
  if (arePackagesLinked()) return false
  if (existsSync(INSTALLED)) return readFileSync(INSTALLED, 'utf8') !== wantedPackages()
  return modified(path.join(PACKAGES, '.package-lock.json')) < modified(path.join(root, 'package-lock.json'))
}

export async function ensurePackages() {
  const [major, minor] = process.versions.node.split('.').map(Number)
  if (major < 20 || (major === 20 && minor < 19)) throw new Error('Quillon needs Node 20.19 or newer.')
  await install('packages', arePackagesStale, ['npm', 'ci', '--no-audit', '--no-fund', '--loglevel=error'])
  if (!existsSync(INSTALLED) && !arePackagesLinked()) writeFileSync(INSTALLED, wantedPackages())
}

export function findOnPath(names) {
  for (const name of names) {
    for (const folder of (process.env.PATH ?? '').split(path.delimiter)) {
      const file = path.join(folder, name)
      try {
        accessSync(file, constants.X_OK)
        return file
      } catch {
        // not here
      }
    }
  }
  return undefined
}

const isDebianRoot = () => {
  try {
    return process.getuid?.() === 0 && /^ID(_LIKE)?=.*debian/m.test(readFileSync('/etc/os-release', 'utf8'))
  } catch {
    return false
  }
}

const ownSettings = () => {
  const file = path.join(root, '.env')
  return existsSync(file) ? util.parseEnv(readFileSync(file, 'utf8')) : {}
}

const chosenBrowser = () => process.env.QUILLON_BROWSER || ownSettings().QUILLON_BROWSER

const installBrowser = (find, name) =>
  install(
    'browser',
    () => !find(),
    ['apt-get', '-qq', 'update'],
    ['apt-get', '-qq', 'install', '-y', '--no-install-recommends', name],
  )

/** The browser that shows the window: the one of the setting, one on PATH, or Debian's own. */
export async function ensureBrowser() {
  const find = () => chosenBrowser() || findOnPath(BROWSERS)
  if (!find() && !isDebianRoot()) throw new Error('Install Chromium, or name a browser in QUILLON_BROWSER.')
  await installBrowser(find, 'chromium')
  return find()
}

/** The browser for tests: without a window it needs half the processor time. One of them shows a PDF in the whole one. */
export async function testBrowser() {
  const whole = await ensureBrowser()
  const find = () => chosenBrowser() || findOnPath(['chromium-headless-shell'])
  // Not every relative of Debian has it.
  if (isDebianRoot()) await installBrowser(find, 'chromium-headless-shell').catch(() => {})
  return find() || whole
}
