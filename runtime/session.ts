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

export const session = {
  defaultSession: {
    setPermissionRequestHandler() {},
    setPermissionCheckHandler(handler: Check) {
      check = handler
    },
  } satisfies Pick<Electron.Session, 'setPermissionCheckHandler' | 'setPermissionRequestHandler'>,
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
