import { BrowserWindow, session, shell } from 'electron'
import { fileURLToPath } from 'node:url'
import type { DesktopBuildInfo } from '../shared/bridge/app.ts'
import { isInternalRendererUrl } from './renderer-address.ts'

const PAGE_FILE = fileURLToPath(new URL('../renderer/index.html', import.meta.url))
const BRIDGE_SCRIPT = fileURLToPath(new URL('../bridge/bridge.cjs', import.meta.url))

const TITLES = { production: 'Quillon', local: 'Quillon — Local', development: 'Quillon — Développement' }
const GRANTED = new Set(['media', 'clipboard-read', 'clipboard-sanitized-write'])
const OUTSIDE = new Set(['http:', 'https:', 'mailto:'])

export const isOwnPage = (url: string) => isInternalRendererUrl(url, { indexPath: PAGE_FILE })

function openExternalUrl(rawUrl: string) {
  if (!URL.canParse(rawUrl) || !OUTSIDE.has(new URL(rawUrl).protocol)) return
  shell
    .openExternal(rawUrl)
    .catch((error: unknown) => console.warn(`[desktop] A link could not be opened: ${String(error)}`))
}

/** Only our own page gets anything, and only what it needs. */
export function registerSessionSecurity() {
  const isGranted = (permission: string, url: string | undefined) =>
    GRANTED.has(permission) && url !== undefined && isOwnPage(url)
  session.defaultSession.setPermissionRequestHandler((_contents, permission, answer, details) =>
    answer(isGranted(permission, details.requestingUrl)),
  )
  session.defaultSession.setPermissionCheckHandler((_contents, permission, _origin, details) =>
    isGranted(permission, details.requestingUrl),
  )
}

export async function createWindow({ channel }: DesktopBuildInfo) {
  const window = new BrowserWindow({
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
    },
  })
  window.once('ready-to-show', () => window.show())
  window.webContents.setWindowOpenHandler(({ url }) => {
    openExternalUrl(url)
    return { action: 'deny' }
  })
  window.webContents.on('will-navigate', (event) => {
    if (isOwnPage(event.url)) return
    event.preventDefault()
    openExternalUrl(event.url)
  })
  await window.loadFile(PAGE_FILE)
  return window
}
