import type * as Electron from 'electron'
import type { SecretStorage } from './services/stores/encrypted-json-store.ts'
import type { Notifier } from './services/delegation/notification-service.ts'

/** The host's parts as the services know them: plain interfaces that a test can stand in for. */

export function secretStorage(safeStorage: Electron.SafeStorage): SecretStorage {
  return {
    // Linux without a keyring encrypts with a password that everybody knows.
    canEncrypt: async () =>
      (await safeStorage.isAsyncEncryptionAvailable()) &&
      (process.platform !== 'linux' || safeStorage.getSelectedStorageBackend() !== 'basic_text'),
    encrypt: (text) => safeStorage.encryptStringAsync(text),
    decrypt: async (bytes) => (await safeStorage.decryptStringAsync(bytes)).result,
  }
}

interface Confirmation {
  message: string
  detail: string
  decline: string
  agree: string
}

/** The native dialogs, the only way in which a folder or an executable gets into the program. */
export interface Dialogs {
  /** The chosen path; nothing when the user changed their mind. */
  choose(options: Electron.OpenDialogOptions, window?: Electron.BrowserWindow | null): Promise<string | undefined>
  /** Whether the user agrees to something that costs them something. Enter and Escape decline. */
  confirm(question: Confirmation): Promise<boolean>
}

export const nativeDialogs = (dialog: Electron.Dialog): Dialogs => ({
  async choose(options, window) {
    const { canceled, filePaths } = await (window
      ? dialog.showOpenDialog(window, options)
      : dialog.showOpenDialog(options))
    return canceled ? undefined : filePaths[0]
  },
  async confirm({ message, detail, decline, agree }) {
    const buttons = [decline, agree]
    const options = { type: 'warning', message, detail, buttons, defaultId: 0, cancelId: 0, noLink: true } as const
    return (await dialog.showMessageBox(options)).response === 1
  },
})

export function nativeNotifier(Notification: typeof Electron.Notification): Notifier {
  /** One that nothing refers to is collected, and its click with it. */
  const live = new Set<Electron.Notification>()
  return {
    isSupported: () => Notification.isSupported(),
    show: (texts, onClick) =>
      new Promise((done) => {
        const notification = new Notification(texts)
        const forget = () => live.delete(notification)
        live.add(notification)
        notification.once('show', () => done(true))
        notification.once('failed', () => {
          forget()
          done(false)
        })
        notification.once('close', forget)
        notification.once('click', () => {
          forget()
          onClick()
        })
        notification.show()
      }),
  }
}
