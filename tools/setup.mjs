// What a run needs before it can begin. This file runs before anything is installed: plain Node only.
import { execFileSync } from 'node:child_process'
import { accessSync, constants, existsSync, mkdirSync, readFileSync, rmSync, statSync } from 'node:fs'
import path from 'node:path'

const root = path.join(import.meta.dirname, '..')
const BROWSERS = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable']

const modified = (file) => (existsSync(file) ? statSync(file).mtimeMs : 0)
const pause = (ms) => Atomics.wait(new Int32Array(new SharedArrayBuffer(4)), 0, 0, ms)

/** One run installs; the others wait for it. A lock left by a run that was killed is taken over. */
function alone(name, work) {
  const lock = path.join(root, `.${name}.lock`)
  for (;;) {
    try {
      mkdirSync(lock)
      break
    } catch {
      if (Date.now() - modified(lock) > 10 * 60_000) rmSync(lock, { recursive: true, force: true })
      pause(200)
    }
  }
  try {
    work()
  } finally {
    rmSync(lock, { recursive: true, force: true })
  }
}

const isStale = () =>
  modified(path.join(root, 'node_modules', '.package-lock.json')) < modified(path.join(root, 'package-lock.json'))

export function ensurePackages() {
  const [major, minor] = process.versions.node.split('.').map(Number)
  if (major < 20 || (major === 20 && minor < 19)) throw new Error('Quillon needs Node 20.19 or newer.')
  if (!isStale()) return
  alone('install', () => {
    if (!isStale()) return
    console.log('[setup] Installing the packages…')
    execFileSync('npm', ['ci', '--no-audit', '--no-fund', '--loglevel=error'], {
      cwd: root,
      stdio: ['ignore', 'ignore', 'inherit'],
      shell: process.platform === 'win32',
    })
  })
}

function findOnPath(names) {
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

/** The browser that shows the window: the one of the setting, one on PATH, or Debian's own. */
export function ensureBrowser() {
  const found = process.env.QUILLON_BROWSER || findOnPath(BROWSERS)
  if (found) return found
  if (!isDebianRoot()) throw new Error('Install Chromium, or name a browser in QUILLON_BROWSER.')
  alone('browser', () => {
    if (findOnPath(BROWSERS)) return
    console.log('[setup] Installing Chromium…')
    const apt = (...args) => execFileSync('apt-get', ['-qq', ...args], { stdio: ['ignore', 'ignore', 'inherit'] })
    apt('update')
    apt('install', '-y', '--no-install-recommends', 'chromium')
  })
  return findOnPath(BROWSERS)
}
