/*
 * Keeps one handler for each channel in a map that `ipcMain` fills and contents.ts reads when a
 * page calls.
 */
import type * as Electron from 'electron'

export type IpcHandler = (event: unknown, ...values: unknown[]) => unknown
export const ipcHandlers = new Map<string, IpcHandler>()

export const ipcMain: Pick<Electron.IpcMain, 'handle' | 'removeHandler'> = {
  handle(channel, handler) {
    if (ipcHandlers.has(channel)) throw new Error(`Attempted to register a second handler for '${channel}'`)
    ipcHandlers.set(channel, handler as IpcHandler)
  },
  removeHandler(channel) {
    ipcHandlers.delete(channel)
  },
}
