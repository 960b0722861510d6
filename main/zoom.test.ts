/*
 * Drives registerZoomKeys with a bare event emitter that keeps the zoom level in a variable. The
 * level carries over from one press to the next, so the order of the expectations matters.
 */
import type { BrowserWindow } from 'electron'
import { EventEmitter } from 'node:events'
import { expect, it } from 'vitest'
import { registerZoomKeys } from './zoom.ts'

it('enlarges the text by the keys of a browser, as far as one can still work with it', () => {
  let level = 0
  const webContents = Object.assign(new EventEmitter(), {
    getZoomLevel: () => level,
    setZoomLevel: (next: number) => void (level = next),
  })
  registerZoomKeys({ webContents } as unknown as Pick<BrowserWindow, 'webContents'>)
  const press = (key: string, more = {}) => {
    const command = process.platform === 'darwin' ? { meta: true } : { control: true }
    webContents.emit('before-input-event', { preventDefault() {} }, { type: 'keyDown', key, ...command, ...more })
    return level
  }
  expect([press('+'), press('='), press('-'), press('0')]).toEqual([0.5, 1, 0.5, 0])
  expect([press('+'), press('à', { code: 'Digit0' })]).toEqual([0.5, 0])
  expect([press('+', { alt: true }), press('+', { type: 'keyUp' })]).toEqual([0, 0])
  // Starting from 0, twelve presses of 0.5 reach 6, and the remaining eight leave it there.
  expect(Array.from({ length: 20 }, () => press('+')).at(-1)).toBe(6)
})
