import type * as Electron from 'electron'
import { browser } from './browser.ts'

type Check = Parameters<Electron.Session['setPermissionCheckHandler']>[0]

/** The permissions that the program rules on, by Electron's name and the browser's. */
const PERMISSIONS = [
  ['media', 'microphone'],
  ['media', 'camera'],
  ['clipboard-read', 'clipboard-read'],
  ['clipboard-sanitized-write', 'clipboard-write'],
  ['geolocation', 'geolocation'],
  ['notifications', 'notifications'],
  ['midi', 'midi'],
] as const

let check: Check = null

type BeforeRequest = (details: { url: string }, answer: (response: { cancel?: boolean }) => void) => void

/** What the program has its say on before it is loaded, as patterns that Electron and the browser share. */
export const requestRule = { urls: [] as string[], listener: undefined as BeforeRequest | undefined }

export function isRefused(url: string) {
  const isMeant = requestRule.urls.some((pattern) => url.startsWith(pattern.replace(/\*$/, '')))
  return new Promise<boolean>((done) => {
    if (isMeant && requestRule.listener) requestRule.listener({ url }, ({ cancel = false }) => done(cancel))
    else done(false)
  })
}

export const session = {
  defaultSession: {
    setPermissionRequestHandler() {},
    setPermissionCheckHandler(handler: Check) {
      check = handler
    },
    webRequest: {
      onBeforeRequest({ urls }: Electron.WebRequestFilter, listener: BeforeRequest) {
        Object.assign(requestRule, { urls, listener })
      },
    },
  },
}

/** The browser asks nobody: the program's rule is read once for the page that a window loads. */
export async function applyPermissions(contents: unknown, requestingUrl: string) {
  if (!check) return
  const { send } = await browser()
  const details = { isMainFrame: true, requestingUrl }
  for (const [permission, name] of PERMISSIONS) {
    const granted = check(contents as Electron.WebContents, permission, requestingUrl, details)
    await send('Browser.setPermission', { permission: { name }, setting: granted ? 'granted' : 'denied' }).catch(
      () => {},
    )
  }
}
