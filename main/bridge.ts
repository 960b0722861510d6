import { BrowserWindow, ipcMain, type IpcMainInvokeEvent, type WebContents } from 'electron'
import { IPC_CHANNELS, type Channel } from '../shared/bridge/channels.ts'
import type { Handlers, Page } from './handlers.ts'

/** What a service may know of the page that asked. */
const pageOf = (contents: WebContents): Page => ({
  window: BrowserWindow.fromWebContents(contents),
  push(channel, value) {
    if (!contents.isDestroyed()) contents.send(channel, value)
  },
  onGone(listener) {
    // A reload keeps the contents and drops everything that the page was waiting for.
    contents.once('did-navigate', listener)
    contents.once('destroyed', listener)
    return () => {
      contents.removeListener('did-navigate', listener)
      contents.removeListener('destroyed', listener)
    }
  },
})

/** The one door from the page: first who asks, then (in the handler) what is asked, then the service. */
export function openDoor(isOwnPage: (url: string) => boolean, handlers: Handlers) {
  for (const channel of Object.values(IPC_CHANNELS)) {
    const handler = handlers[channel]
    if (!handler) continue
    ipcMain.handle(channel, async (event: IpcMainInvokeEvent, ...input: unknown[]) => {
      const frame = event.senderFrame
      if (!frame || frame !== event.sender.mainFrame || !isOwnPage(frame.url))
        throw new Error('This page may not use the bridge.')
      return handler(input, pageOf(event.sender))
    })
  }
}

/** Tells every open window. */
export function pushToAll(channel: Channel, value: unknown) {
  for (const window of BrowserWindow.getAllWindows()) {
    if (!window.isDestroyed()) window.webContents.send(channel, value)
  }
}
