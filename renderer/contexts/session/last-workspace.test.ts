import { beforeEach, expect, it, vi } from 'vitest'
import {
  clearLastOrgWorkspace,
  readLastOrgWorkspace,
  rememberLastOrgWorkspace as remember,
  resolveLastOrgWorkspace,
  shouldOpenLastWorkspace,
  syncLastOrgWorkspace,
} from './last-workspace.ts'

const saves = vi.hoisted(() => [] as { lastWsSlug: string; done(): void; fail(): void }[])
vi.mock('../../api/account.ts', () => ({
  updateUserPreferences: ({ lastWsSlug }: { lastWsSlug: string }) =>
    new Promise<void>((done, fail) => saves.push({ lastWsSlug, done, fail: () => fail(new Error('offline')) })),
}))

const NONE = { lastOrgSlug: null, lastWsSlug: null }
const settle = async (how: 'done' | 'fail' = 'done') => {
  saves.at(-1)![how]()
  await new Promise((next) => setTimeout(next))
}
const sent = () => saves.map(({ lastWsSlug }) => lastWsSlug)

beforeEach(() => {
  saves.length = 0
  clearLastOrgWorkspace()
  syncLastOrgWorkspace(NONE, 'ada')
})

it('saves one pair at a time, and of those that waited only the last', async () => {
  for (const slug of ['one', 'one', 'two', 'three']) remember('acme', slug)
  expect(sent()).toEqual(['one'])
  await settle()
  expect(sent()).toEqual(['one', 'three'])
  remember('acme', 'one')
  remember('acme', 'three')
  await settle()
  remember('acme', 'three')
  expect(sent()).toEqual(['one', 'three'])
  remember('acme', 'four')
  await settle('fail')
  remember('acme', 'four')
  expect(sent()).toEqual(['one', 'three', 'four', 'four'])
})

it('takes the account of the cloud over that of the computer, and brings the latter to the cloud', () => {
  expect(syncLastOrgWorkspace({ lastOrgSlug: 'acme', lastWsSlug: 'main' }, 'ada')).toEqual(readLastOrgWorkspace())
  expect(sent()).toEqual([])
  syncLastOrgWorkspace(NONE, 'ada')
  remember('acme', 'main')
  expect(sent()).toEqual([])
  syncLastOrgWorkspace(NONE, 'lea')
  expect([readLastOrgWorkspace(), sent()]).toEqual([null, []])
  syncLastOrgWorkspace(NONE, 'ada')
  expect(sent()).toEqual(['main'])
})

it('leads home to where the person is by now, whatever the account said when they came', () => {
  const preferences = { lastOrgSlug: 'acme', lastWsSlug: 'main' }
  syncLastOrgWorkspace(preferences, 'ada')
  remember('acme', 'lab')
  expect(resolveLastOrgWorkspace(preferences, 'ada')).toEqual({ orgSlug: 'acme', wsSlug: 'lab' })
  expect(resolveLastOrgWorkspace(preferences, 'lea')).toEqual({ orgSlug: 'acme', wsSlug: 'main' })
})

it('drops what waited to be saved when another account signs in', async () => {
  remember('acme', 'one')
  remember('acme', 'two')
  syncLastOrgWorkspace(NONE, 'lea')
  await settle()
  expect(sent()).toEqual(['one'])
  localStorage.setItem('quillon_last_org_ws', '{"orgSlug":"acme","wsSlug":"Main"}')
  expect(resolveLastOrgWorkspace(NONE, 'lea')).toBeNull()
})

it.each([
  ['/', true],
  ['/o/acme/w/main/projects/p1', false],
  ['/o/acme/w/other', true],
  ['/settings', false],
])('at the start on %s, opening the last workspace is %s', (path, opens) => {
  expect(shouldOpenLastWorkspace(path, { orgSlug: 'acme', wsSlug: 'main' })).toBe(opens)
})
