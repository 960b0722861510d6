import { app, safeStorage, shell } from 'electron'
import path from 'node:path'
import type { DesktopBuildInfo } from '../shared/bridge/app.ts'
import type { Handlers } from './handlers.ts'
import { BrowserLoginService } from './services/cloud/browser-login.ts'
import { CloudConnectionService } from './services/cloud/connection-service.ts'
import { cloudHandlers } from './services/cloud/handlers.ts'
import { CloudHttpClient } from './services/cloud/http-client.ts'
import type { StoredCloudSession } from './services/cloud/records.ts'
import { relayHandlers } from './services/relay/handlers.ts'
import { resolveDefaultDesktopApiUrl } from './services/settings/api-url.ts'
import { DesktopSettingsStore } from './services/settings/settings-store.ts'
import { EncryptedJsonStore, type SecretStorage } from './services/stores/encrypted-json-store.ts'

const secrets: SecretStorage = {
  // Linux without a keyring encrypts with a password that everybody knows.
  canEncrypt: async () =>
    (await safeStorage.isAsyncEncryptionAvailable()) &&
    (process.platform !== 'linux' || safeStorage.getSelectedStorageBackend() !== 'basic_text'),
  encrypt: (text) => safeStorage.encryptStringAsync(text),
  decrypt: async (bytes) => (await safeStorage.decryptStringAsync(bytes)).result,
}

const windowHandlers: Handlers = {
  'window.minimize': (_, { window }) => window?.minimize(),
  'window.close': (_, { window }) => window?.close(),
  'window.isMaximized': (_, { window }) => window?.isMaximized() ?? false,
  'window.toggleMaximize'(_, { window }) {
    if (!window) return false
    const maximize = !window.isMaximized()
    if (maximize) window.maximize()
    else window.unmaximize()
    return maximize
  },
}

/** Creates every service once, in the order in which they need each other. */
export function compose(buildInfo: DesktopBuildInfo): Handlers {
  const file = (name: string) => path.join(app.getPath('userData'), name)
  const client = new CloudHttpClient()
  const sessions = new EncryptedJsonStore<StoredCloudSession>(file('cloud-session.v1.json'), secrets)
  const settings = new DesktopSettingsStore(file('settings.json'), resolveDefaultDesktopApiUrl(buildInfo.channel))
  const browserLogin = new BrowserLoginService((url) => shell.openExternal(url))
  const cloud = new CloudConnectionService(sessions, settings, client, browserLogin, app.getLocale())
  return { 'app.buildInfo': () => buildInfo, ...cloudHandlers(cloud), ...relayHandlers(cloud), ...windowHandlers }
}
