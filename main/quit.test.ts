import { afterEach, expect, it, vi } from 'vitest'
import { quitAfter } from './quit.ts'

const wait = (ms: number) => new Promise((done) => setTimeout(done, ms))
afterEach(() => void vi.restoreAllMocks())

/** The host's part: it quits unless a listener prevents it. */
function host(steps: Parameters<typeof quitAfter>[0], limitMs?: number) {
  const seen = { quit: false, released: 0 }
  const askToQuit = () => {
    let prevented = false
    listener({ preventDefault: () => (prevented = true) })
    if (!prevented) seen.quit = true
  }
  const listener = quitAfter(steps, () => seen.released++, askToQuit, limitMs)
  return { seen, askToQuit }
}

it('cleans up once, however often somebody asks, and quits only then', async () => {
  const end = vi.fn(() => wait(30))
  const { seen, askToQuit } = host([{ name: 'Work', end }])
  askToQuit()
  askToQuit()
  expect(seen).toEqual({ quit: false, released: 0 })
  await vi.waitFor(() => expect(seen).toEqual({ quit: true, released: 1 }), 5000)
  expect(end).toHaveBeenCalledTimes(1)
})

it('names what fails and what takes too long, and quits all the same', async () => {
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {})
  const steps = [
    { name: 'The slow one', end: () => wait(5000) },
    { name: 'The broken one', end: () => Promise.reject(new Error('no space')) },
  ]
  const { seen, askToQuit } = host(steps, 50)
  askToQuit()
  await vi.waitFor(() => expect(seen.quit).toBe(true), 3000)
  const lines = warn.mock.calls.map(([line]) => String(line))
  expect(lines.some((line) => line.includes('The slow one'))).toBe(true)
  expect(lines).toContain('[desktop] Local runner cleanup during quit failed: no space')
})
