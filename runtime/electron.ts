/**
 * The part of Electron's API that the program uses, on Node and the machine's Chromium. It stands in for Electron
 * where its binary is missing, for development and tests; it never ships.
 */
import type * as Electron from 'electron'
import { EventEmitter } from 'node:events'
import path from 'node:path'
import { app as ownApp } from './app.ts'
import { hasDisplay } from './browser.ts'
import { dialog as ownDialog, Notification as OwnNotification, shell as ownShell } from './desktop.ts'
import { ipcMain as ownIpcMain } from './ipc.ts'
import { session as ownSession } from './session.ts'
import { safeStorage as ownSafeStorage } from './storage.ts'
import { Window } from './window.ts'

// Read by libraries that look for Electron around them.
Object.assign(process, { resourcesPath: path.join(ownApp.getAppPath(), 'resources') })

if (!hasDisplay) console.log('[runtime] No display: the window is invisible.')

export const app = ownApp as unknown as Electron.App
export const BrowserWindow = Window as unknown as typeof Electron.BrowserWindow
export const dialog = ownDialog as Electron.Dialog
export const ipcMain = ownIpcMain as Electron.IpcMain
export const Notification = OwnNotification as unknown as typeof Electron.Notification
export const safeStorage = ownSafeStorage as Electron.SafeStorage
export const session = ownSession as unknown as typeof Electron.session
export const shell = ownShell as Electron.Shell

export const autoUpdater = new EventEmitter()
export const Menu = { setApplicationMenu() {} } as unknown as typeof Electron.Menu
export const net = {}
