/*
 * Bridges the page to ipcRenderer and keeps the first push, even one before the page asks.
 */
import { contextBridge, ipcRenderer } from 'electron'

const pushed = new Promise((done) => ipcRenderer.on('push', (_event, ...values: unknown[]) => done(values)))

contextBridge.exposeInMainWorld('host', {
  invoke: (channel: string, value?: unknown) => ipcRenderer.invoke(channel, value),
  pushed: () => pushed,
})
