import { EventEmitter } from 'node:events'
import { beforeEach, expect, it, vi } from 'vitest'
import type { Handler } from './handlers.ts'

const registered = new Map<string, (event: unknown, ...input: unknown[]) => Promise<unknown>>()
vi.mock('electron', () => ({
  BrowserWindow: { fromWebContents: () => null },
  ipcMain: { handle: (channel: string, handler: never) => registered.set(channel, handler) },
}))
const { openDoor } = await import('./bridge.ts')

const OWN = 'file:///app/index.html'
const service = vi.fn<Handler>(async () => 'answer')
const mainFrame = { url: OWN }

beforeEach(() => {
  registered.clear()
  service.mockClear()
  openDoor((_contents, url) => url === OWN, { 'session.get': service })
})
const ask = (senderFrame: unknown, main = mainFrame) =>
  registered.get('session.get')!({ sender: Object.assign(new EventEmitter(), { mainFrame: main }), senderFrame })

it('answers the main frame of our own page and nobody else', async () => {
  await expect(ask(mainFrame)).resolves.toBe('answer')
  // Forgets the permitted call above, which would otherwise spoil the last check.
  service.mockClear()
  const foreign = { url: 'file:///app/other.html' }
  // The second has the right address but isn't the main frame object; the third is the main frame,
  // but at a foreign address.
  const strangers: [unknown, { url: string }?][] = [
    [null],
    [{ url: OWN }], // an inner frame that shows our page
    [foreign, foreign],
  ]
  for (const stranger of strangers) await expect(ask(...stranger)).rejects.toThrow('This page may not use the bridge.')
  expect(service).not.toHaveBeenCalled()
})

it('tells whoever works for a page once that page has gone, however it went', async () => {
  const sender = Object.assign(new EventEmitter(), { mainFrame })
  await registered.get('session.get')!({ sender, senderFrame: mainFrame })
  const [, page] = service.mock.lastCall!
  for (const end of ['did-navigate', 'render-process-gone', 'destroyed']) {
    const listener = vi.fn()
    page.onGone(listener)
    sender.emit(end)
    // The second time shows that a listener isn't called again for the same end.
    sender.emit(end)
    expect(listener, end).toHaveBeenCalledTimes(1)
  }
})
