/*
 * Opens the program's main window and decides what its page may do. createWindow stores the new
 * window in mainWindow before loading anything, because permission checks, focusing and the closed
 * handler all read that variable. A permission passes only if its name is in GRANTED and the
 * request comes from the program's own page in that window. Navigation and new windows are held
 * back too, and links of an accepted kind go to the system instead. registerSessionSecurity works
 * on the default session, apart from any window.
 */
import { app, BrowserWindow, session, shell, type BrowserWindowConstructorOptions, type WebContents } from 'electron'
import { existsSync } from 'node:fs'
import path from 'node:path'
import { fileURLToPath } from 'node:url'
import type { DesktopBuildInfo } from '../shared/bridge/app.ts'
import { bringForward } from './bring-forward.ts'
import { registerDevelopmentWindowShortcuts } from './development.ts'
import { registerRendererDiagnostics } from './diagnostics.ts'
import { isInternalRendererUrl, isPageFile } from './renderer-address.ts'
import { registerZoomKeys } from './zoom.ts'

/**
 * Both paths are resolved from the place of this module, so the working directory the program was
 * started from doesn't matter.
 */
const PAGE_FILE = fileURLToPath(new URL('../renderer/index.html', import.meta.url))
const BRIDGE_SCRIPT = fileURLToPath(new URL('../bridge/bridge.cjs', import.meta.url))

/** Where a development server offers the page. An installed program shows nothing but its own file. */
export const devUrl = app.isPackaged ? undefined : process.env['QUILLON_DEV_SERVER_URL']?.trim() || undefined

const TITLES = { production: 'Quillon', local: 'Quillon — Local', development: 'Quillon — Développement' }
/**
 * A permission missing from this set is refused, even to the program's own page.
 */
const GRANTED = new Set(['media', 'clipboard-read', 'clipboard-sanitized-write'])
const OUTSIDE = new Set(['http:', 'https:', 'mailto:'])
const MATERIALS = ['mica', 'acrylic', 'tabbed'] as const

let mainWindow: BrowserWindow | undefined

/**
 * Without a development server the devUrl key is left out altogether, not passed as undefined, so
 * only the page file is named as ours.
 */
const isOwnPage = (url: string) => isInternalRendererUrl(url, { indexPath: PAGE_FILE, ...(devUrl ? { devUrl } : {}) })

/** Whether a page may ask for anything: our own one, in the main window. */
export const isTrustedPage = (contents: WebContents | null, url: string | undefined) =>
  contents !== null && contents === mainWindow?.webContents && url !== undefined && isOwnPage(url)

function openExternalUrl(rawUrl: string) {
  if (!URL.canParse(rawUrl) || !OUTSIDE.has(new URL(rawUrl).protocol)) return
  shell
    .openExternal(rawUrl)
    .catch((error: unknown) => console.warn(`[desktop] A link could not be opened: ${String(error)}`))
}

export function registerSessionSecurity() {
  const isGranted = (contents: WebContents | null, permission: string, url: string | undefined) =>
    GRANTED.has(permission) && isTrustedPage(contents, url)
  // Electron asks in two ways: this handler answers a request through a callback, the next one
  // returns a yes or no at once. Both use isGranted, so they can't disagree. A missing requesting
  // address counts as a refusal.
  session.defaultSession.setPermissionRequestHandler((contents, permission, answer, details) =>
    answer(isGranted(contents, permission, details.requestingUrl)),
  )
  session.defaultSession.setPermissionCheckHandler((contents, permission, _origin, details) =>
    isGranted(contents, permission, details.requestingUrl),
  )
  // Electron keeps one listener for this event on a session, so another registration elsewhere
  // would replace this one. The folder of the page file is the measure for which files may load.
  session.defaultSession.webRequest.onBeforeRequest({ urls: ['file://*'] }, ({ url }, answer) =>
    answer({ cancel: !isPageFile(url, path.dirname(PAGE_FILE)) }),
  )
}

/** The window never leaves the program's page: what leads elsewhere opens outside. */
function registerWindowSecurity({ webContents }: BrowserWindow) {
  webContents.setWindowOpenHandler(({ url }) => {
    openExternalUrl(url)
    // The answer is always "deny": even the program's own address gets no second window.
    return { action: 'deny' }
  })
  // Electron raises this when the page or its user navigates, not for loadURL or loadFile, so the
  // first load in createWindow doesn't pass through here.
  webContents.on('will-navigate', (event) => {
    if (isOwnPage(event.url)) return
    event.preventDefault()
    openExternalUrl(event.url)
  })
}

export function iconPath(name = process.platform === 'win32' ? 'icon.ico' : 'icon.png'): string | undefined {
  const file = path.join(app.getAppPath(), 'assets', name)
  // Gives undefined when the file isn't there, so appearance can leave the icon out.
  return existsSync(file) ? file : undefined
}

function appearance(): BrowserWindowConstructorOptions {
  const icon = iconPath()
  const wanted = process.env['QUILLON_WINDOWS_BACKGROUND_MATERIAL']
  // Elsewhere than on Windows this is false, and for an unknown name undefined; both leave the
  // option out below. The match is exact: "mica" is taken, "Mica" isn't.
  const backgroundMaterial = process.platform === 'win32' && MATERIALS.find((material) => material === wanted)
  return { ...(icon ? { icon } : {}), ...(backgroundMaterial ? { backgroundMaterial } : {}) }
}

export async function createWindow({ channel }: DesktopBuildInfo) {
  const window = new BrowserWindow({
    ...appearance(),
    width: 1180,
    height: 760,
    minWidth: 980,
    minHeight: 640,
    frame: false,
    show: false,
    // The page's own floor, so that the first paint shows no flash.
    backgroundColor: '#0a0e14',
    title: TITLES[channel],
    webPreferences: {
      preload: BRIDGE_SCRIPT,
      contextIsolation: true,
      nodeIntegration: false,
      sandbox: true,
      webSecurity: true,
      spellcheck: false,
      // Chromium's viewer of PDF files is one: deliveries of agents show in it.
      plugins: true,
    },
  })
  mainWindow = window
  window.once('closed', () => {
    // A newer window may already have taken the variable, and the late closing of an older one
    // must not clear it.
    if (mainWindow === window) mainWindow = undefined
  })
  // Registered before the load is awaited, since the event can come while the page is still
  // loading.
  window.once('ready-to-show', () => window.show())
  registerWindowSecurity(window)
  registerZoomKeys(window)
  if (!app.isPackaged || process.env['QUILLON_DESKTOP_DEBUG'] === '1') registerRendererDiagnostics(window)
  if (devUrl) registerDevelopmentWindowShortcuts(window)
  try {
    await (devUrl ? window.loadURL(devUrl) : window.loadFile(PAGE_FILE))
  } catch (error) {
    // Closing a window ends its loading: that is no failure.
    if (!window.isDestroyed()) throw error
    // The window is gone here, so going on to the developer tools would touch a destroyed object.
    return
  }
  if (devUrl && process.env['QUILLON_OPEN_DEVTOOLS'] === '1') window.webContents.openDevTools({ mode: 'detach' })
}

export function focusMainWindow() {
  if (mainWindow) bringForward(mainWindow)
}
