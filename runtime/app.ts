/*
 * Stands in for Electron's `app`: name, version and folders come from package.json and the
 * environment, and quitting passes through events that listeners may prevent. The windows hand in
 * their part with `onQuit`; until then the defaults object to nothing and end nothing. `quit` asks
 * first and ends gently, `exit` asks nobody. A changed `userData` has to be set before the lock is
 * taken or the browser starts, because both read it at that moment.
 */
import type * as Electron from 'electron'
import { EventEmitter } from 'node:events'
import { readFileSync } from 'node:fs'
import os from 'node:os'
import path from 'node:path'
import { takeLock } from './lock.ts'

// The compiled runtime stands in a folder of the compiled program.
const root = path.join(import.meta.dirname, '..')
const manifest = JSON.parse(readFileSync(path.join(root, 'package.json'), 'utf8')) as { name: string; version: string }

const appData = process.env['XDG_CONFIG_HOME'] || path.join(os.homedir(), '.config')
const folders: Record<string, string> = {
  appData,
  home: os.homedir(),
  temp: os.tmpdir(),
  userData: path.join(appData, manifest.name),
}

type Offered = Pick<
  Electron.App,
  | 'disableHardwareAcceleration'
  | 'exit'
  | 'getAppPath'
  | 'getLocale'
  | 'getName'
  | 'getPath'
  | 'getVersion'
  | 'isPackaged'
  | 'isReady'
  | 'quit'
  | 'requestSingleInstanceLock'
  | 'setAppUserModelId'
  | 'setPath'
  | 'whenReady'
>

class App extends EventEmitter implements Offered {
  readonly isPackaged = false
  hardwareAcceleration = true
  private quitting = false
  private closeWindows: () => boolean = () => true
  private endBrowser: (isNow: boolean) => Promise<void> = async () => {}

  /** The windows' side of quitting; they know the browser, this file does not. */
  onQuit(closeWindows: () => boolean, endBrowser: (isNow: boolean) => Promise<void>) {
    this.closeWindows = closeWindows
    this.endBrowser = endBrowser
  }

  disableHardwareAcceleration() {
    this.hardwareAcceleration = false
  }
  getAppPath() {
    return root
  }
  getLocale() {
    // `de_DE.UTF-8` becomes `de-DE`: the encoding is cut off and the underscore replaced, the form
    // that browser.ts passes on as `--lang`.
    return (process.env['LC_ALL'] || process.env['LANG'] || 'en').split(/[.@]/)[0]!.replace('_', '-')
  }
  getName() {
    return manifest.name
  }
  getPath(name: string) {
    const folder = folders[name]
    if (!folder) throw new Error(`Failed to get '${name}' path`)
    return folder
  }
  getVersion() {
    return manifest.version
  }
  isReady() {
    return true
  }
  setAppUserModelId() {}
  setPath(name: string, folder: string) {
    folders[name] = folder
  }
  whenReady() {
    return new Promise<void>((done) => setImmediate(done))
  }
  requestSingleInstanceLock() {
    return takeLock(this.getPath('userData'), () => this.emit('second-instance', {}, [], '', undefined))
  }

  quit() {
    if (this.quitting) return
    if (isPrevented(this, 'before-quit')) return
    if (!this.closeWindows() || isPrevented(this, 'will-quit')) return
    // Set only once nobody has objected, so a prevented quit can be tried again.
    this.quitting = true
    this.emit('quit', {}, 0)
    void this.endBrowser(false).finally(() => process.exit(0))
  }
  exit(code = 0) {
    // `process.exit` waits for no promise, so with `true` the browser has to be killed before any
    // `await`, as `endBrowser` in browser.ts does.
    void this.endBrowser(true)
    process.exit(code)
  }
}

/** Tells of something that a listener may prevent. */
export function isPrevented(emitter: EventEmitter, name: string) {
  let prevented = false
  // `emit` calls its listeners at once, so the answer stands when it returns; a later
  // `preventDefault` has no effect.
  emitter.emit(name, { preventDefault: () => (prevented = true) })
  return prevented
}

export const app = new App()
for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP'] as const) process.on(signal, () => app.quit())
