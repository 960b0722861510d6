/*
 * Checks how createWindow answers when its page fails to load, with Electron replaced by a small
 * played window.
 */
import { EventEmitter } from 'node:events'
import { expect, it, vi } from 'vitest'

let closedMeanwhile = false
vi.mock('electron', () => ({
  app: { isPackaged: true, getAppPath: () => '/app' },
  BrowserWindow: class extends EventEmitter {
    /**
     * createWindow listens on these contents too, so they need events of their own.
     */
    readonly webContents = Object.assign(new EventEmitter(), { setWindowOpenHandler() {} })
    /**
     * Reads the flag at each call, so the test can close the window between two attempts.
     */
    isDestroyed = () => closedMeanwhile
    loadFile = () => Promise.reject(new Error('ERR_FAILED (-2)'))
  },
}))
/**
 * Imported here, after `closedMeanwhile` and the mock are in place.
 */
const { createWindow } = await import('./window.ts')

it('takes a page that cannot be loaded for an error, but not a window that was closed meanwhile', async () => {
  const open = () => createWindow({ channel: 'production', version: '1', appId: 'a' })
  await expect(open()).rejects.toThrow('ERR_FAILED')
  closedMeanwhile = true
  await expect(open()).resolves.toBeUndefined()
})
