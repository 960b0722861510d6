/*
 * Checks how long a remembered search stays good, using real files in a temporary folder and a
 * clock that the tests move by hand. Counting the calls of `load` shows whether an answer was
 * remembered or searched for. The cases cover a changed file, an expired miss, a slow search and a
 * search that is forgotten while others wait for it.
 */
import { mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import os from 'node:os'
import path from 'node:path'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { RunnerDiscoveryCache, type RunnerDiscoveryInfo } from './discovery-cache.ts'

let folder: string
let tool: string
beforeEach(() => {
  folder = mkdtempSync(path.join(os.tmpdir(), 'discovery-'))
  tool = path.join(folder, 'codex')
  // Only `Date` is faked, so real file access and promises go on as usual. The time stands still
  // until `minutes` moves it.
  vi.useFakeTimers({ toFake: ['Date'] })
})
afterEach(() => {
  vi.useRealTimers()
  rmSync(folder, { recursive: true })
})

/**
 * Fractions work too: 0.5 moves the clock by 30 seconds.
 */
const minutes = (count: number) => vi.setSystemTime(Date.now() + count * 60_000)

it('searches again once the file changes, and tells so first', async () => {
  writeFileSync(tool, 'v1')
  const cache = new RunnerDiscoveryCache<RunnerDiscoveryInfo>()
  const load = vi.fn(async () => ({ executablePath: tool }))
  // The expectation inside the callback proves the order: when it is called, the second search has
  // not started.
  const onStale = vi.fn(() => expect(load).toHaveBeenCalledTimes(1))
  await Promise.all([cache.get(load), cache.get(load)])
  // Neither an hour nor `retryMisses` ends a find, since only its file is compared.
  minutes(60)
  cache.retryMisses()
  await cache.get(load, onStale)
  expect(load).toHaveBeenCalledTimes(1)
  // The text grows from 2 to 9 bytes, so the stamp differs even if both writes had the same
  // modification time.
  writeFileSync(tool, 'version 2')
  await cache.get(load, onStale)
  expect(onStale).toHaveBeenCalledTimes(1)
  expect(load).toHaveBeenCalledTimes(2)
})

it('believes for ten minutes that nothing is there, unless the user asks again', async () => {
  const cache = new RunnerDiscoveryCache<RunnerDiscoveryInfo>()
  const load = vi.fn(async () => ({ error: 'not found' }))
  const searches = async () => {
    await cache.get(load)
    return load.mock.calls.length
  }
  expect(await searches()).toBe(1)
  minutes(9)
  expect(await searches()).toBe(1)
  // Nine and one make exactly ten minutes, and a miss expires on reaching the limit, not after
  // passing it.
  minutes(1)
  expect(await searches()).toBe(2)
  cache.retryMisses()
  expect(await searches()).toBe(3)
})

it('answers everybody who waited for a slow search, and soon searches again', async () => {
  const cache = new RunnerDiscoveryCache<RunnerDiscoveryInfo>()
  const load = vi.fn(async () => {
    // The search itself takes a minute, longer than the 30 seconds for which a slow answer is
    // good. Its age is counted from its end, so the second caller still accepts it.
    minutes(1)
    return { error: 'no answer in time', wasSlow: true }
  })
  await Promise.all([cache.get(load), cache.get(load)])
  expect(load).toHaveBeenCalledTimes(1)
  minutes(0.5)
  await cache.get(load)
  expect(load).toHaveBeenCalledTimes(2)
})

it('gives those who waited for a forgotten search one new search together', async () => {
  const cache = new RunnerDiscoveryCache<RunnerDiscoveryInfo>()
  let endFirst = (_: RunnerDiscoveryInfo) => {}
  const first = new Promise<RunnerDiscoveryInfo>((resolve) => (endFirst = resolve))
  const load = vi.fn(async (): Promise<RunnerDiscoveryInfo> => ({ version: 'new' }))
  const starter = cache.get(() => first)
  const others = [cache.get(load), cache.get(load)]
  // Both others are waiting for the first search now. They find it replaced, so one starts `load`
  // and the other waits for that.
  cache.invalidate()
  endFirst({ version: 'old' })
  expect(await starter).toEqual({ version: 'old' })
  expect(await Promise.all(others)).toEqual([{ version: 'new' }, { version: 'new' }])
  expect(load).toHaveBeenCalledTimes(1)
})
