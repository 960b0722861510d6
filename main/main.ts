import { app, BrowserWindow, Menu } from 'electron'
import { readFileSync } from 'node:fs'
import path from 'node:path'
import { openDoor } from './bridge.ts'
import { resolveDesktopBuildInfo, resolveDesktopUserDataPath, type BuildMetadata } from './build-info.ts'
import { compose } from './compose.ts'
import { createWindow, isOwnPage, registerSessionSecurity } from './window.ts'

function readBuildMetadata(): BuildMetadata {
  try {
    return JSON.parse(readFileSync(path.join(app.getAppPath(), 'package.json'), 'utf8')) as BuildMetadata
  } catch (error) {
    console.warn(`[desktop] Unable to read build metadata: ${(error as Error).message}`)
    return {}
  }
}

const buildInfo = resolveDesktopBuildInfo(app, readBuildMetadata())
app.setPath('userData', resolveDesktopUserDataPath(buildInfo.channel, app.getPath('appData'), app.getPath('userData')))

function focusWindow() {
  const [window] = BrowserWindow.getAllWindows()
  if (!window) return
  if (window.isMinimized()) window.restore()
  window.show()
  window.focus()
}

async function start() {
  await app.whenReady()
  Menu.setApplicationMenu(null)
  registerSessionSecurity()
  openDoor(isOwnPage, compose(buildInfo))
  await createWindow(buildInfo)
  console.log(`[desktop] The window is up, ${Math.round(performance.now())} ms after the start.`)
}

// The lock belongs to the data folder, so that folder is chosen first.
if (app.requestSingleInstanceLock()) {
  app.on('second-instance', focusWindow)
  app.on('window-all-closed', () => {
    if (process.platform !== 'darwin') app.quit()
  })
  start().catch((error: unknown) => {
    console.error('[desktop] The program could not start.', error)
    app.exit(1)
  })
} else {
  console.log('[desktop] Quillon is running already: its window comes to the front.')
  app.exit(0)
}
