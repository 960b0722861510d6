import { BrowserWindow, ipcMain, type IpcMainInvokeEvent, type WebContents } from 'electron'
import type { Channel } from '../shared/bridge/channels.ts'
import type { Handlers, Page } from './handlers.ts'

const pages = new WeakMap<WebContents, Page>()

/** What a service may know of the page that asked: one object a page, with one listener for its end. */
function pageOf(contents: WebContents): Page {
  const known = pages.get(contents)
  if (known) return known
  const listeners = new Set<() => void>()
  const tellGone = () => {
    for (const listener of listeners) listener()
    listeners.clear()
  }
  // A reload and a crash keep the contents and drop everything that the page was waiting for.
  contents.on('did-navigate', tellGone)
  contents.on('render-process-gone', tellGone)
  contents.once('destroyed', tellGone)
  const page: Page = {
    get window() {
      return BrowserWindow.fromWebContents(contents)
    },
    push(channel, value) {
      if (!contents.isDestroyed()) contents.send(channel, value)
    },
    caughtUp: () => contents.executeJavaScript('0'),
    onGone(listener) {
      listeners.add(listener)
      return () => void listeners.delete(listener)
    },
  }
  pages.set(contents, page)
  return page
}

/** The one door from the page: first who asks, then (in the handler) what is asked, then the service. */
export function openDoor(isTrusted: (contents: WebContents, url: string) => boolean, handlers: Handlers) {
  for (const [channel, handler] of Object.entries(handlers)) {
    ipcMain.handle(channel, async (event: IpcMainInvokeEvent, ...input: unknown[]) => {
      const frame = event.senderFrame
      if (!frame || frame !== event.sender.mainFrame || !isTrusted(event.sender, frame.url))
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
