import { app, safeStorage } from 'electron'
import path from 'node:path'
import type { DesktopBuildInfo } from '../shared/bridge/app.ts'
import type { Handlers } from './handlers.ts'
import { CloudSession, type StoredCloudSession } from './services/session/cloud-session.ts'
import { sessionHandlers } from './services/session/handlers.ts'
import { EncryptedJsonStore, type SecretStorage } from './services/stores/encrypted-json-store.ts'
import { JsonFileStore } from './services/stores/json-file-store.ts'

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
  const session = new CloudSession(
    new EncryptedJsonStore<StoredCloudSession>(file('cloud-session.v1.json'), secrets),
    new JsonFileStore(file('settings.json'), { apiUrl: 'http://localhost:3002' }),
    app.getLocale(),
  )
  return { 'app.buildInfo': () => buildInfo, ...sessionHandlers(session), ...windowHandlers }
}
