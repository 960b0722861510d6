import type { App, BrowserWindow } from 'electron'
import { existsSync, watch } from 'node:fs'
import path from 'node:path'

/** By this code a supervisor outside the program knows that it is to be started again. */
const DEVELOPMENT_RELAUNCH_EXIT_CODE = 75
const BURST_MS = 180
const BUSY_MS = 1000

/** Without a menu these keys would do nothing. */
export function registerDevelopmentWindowShortcuts({ webContents }: BrowserWindow) {
  webContents.on('before-input-event', (event, { type, key, control, meta, alt, shift }) => {
    if (type !== 'keyDown' || !(process.platform === 'darwin' ? meta : control)) return
    if (key.toLowerCase() === 'r' && !alt) {
      if (shift) webContents.reloadIgnoringCache()
      else webContents.reload()
    } else if (key.toLowerCase() === 'i' && alt) webContents.toggleDevTools()
    else return
    event.preventDefault()
  })
}

interface Reload {
  app: App
  folders: string[]
  /** A refresh of the program never ends an agent that is working. */
  isBusy(): boolean
  cleanUp(): Promise<void>
}

/** Starts the program again once its compiled main process has changed. */
export function registerDevelopmentMainReload({ app, folders, isBusy, cleanUp }: Reload) {
  let timer: NodeJS.Timeout | undefined
  let isRelaunching = false
  const relaunch = () => {
    if (isBusy()) return schedule(BUSY_MS)
    isRelaunching = true
    void cleanUp().then(() => app.exit(DEVELOPMENT_RELAUNCH_EXIT_CODE))
  }
  const schedule = (ms: number) => {
    clearTimeout(timer)
    if (!isRelaunching) timer = setTimeout(relaunch, ms)
  }
  const watchers = folders.filter(existsSync).map((folder) =>
    watch(folder, { recursive: process.platform === 'darwin' }, (_event, file) => {
      if (file && ['.js', '.cjs'].includes(path.extname(file))) schedule(BURST_MS)
    }),
  )
  app.once('before-quit', () => {
    for (const watcher of watchers) watcher.close()
    clearTimeout(timer)
  })
}
