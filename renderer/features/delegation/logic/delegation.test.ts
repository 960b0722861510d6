/*
 * Checks the logic behind the inbox: where an item's source lives, which answers it offers, which
 * drafts survive storage, when a request key is reused and which delivery is newest. Most cases
 * call plain functions with partial objects cast to the full type, so they name just the fields
 * that matter. One draft test mounts the hook instead, to follow an answer that arrives after its
 * inbox has closed.
 */
import { act, renderHook } from '@testing-library/react'
import { beforeEach, describe, expect, it } from 'vitest'
import type { DelegationDelivery, DelegationItem } from '../../../api/delegation.ts'
import { useDelegationDrafts } from '../data/drafts.ts'
import { newestVersion, verificationOf } from './deliveries.ts'
import { draftStorageKey, readDrafts, withDraft, writeDrafts } from './drafts.ts'
import { wordsOf } from './item-words.ts'
import { createRequestKeys } from './request-keys.ts'
import { delegationSourcePath } from './source-path.ts'

const MANY = Array.from({ length: 8 }, (_, at) => `Answer ${at}`)
/**
 * `parseBlockerFailure` reads this title as a failed run, which sends both blocker cases below
 * through the failure branch of `wordsOf`.
 */
const FAILED = 'Agent run ended with status: failed (no answer)'

it.each<[Partial<DelegationItem>, string]>([
  [{ kind: 'question', cardId: 'c' }, '/w/projects/p?card=c&panel=attention&attention=s%2F1'],
  [{ kind: 'blocker' }, '/w'],
  [{ kind: 'proposal' }, '/w/projects/p'],
  [{ kind: 'correction' }, '/w/delegation?tab=deliveries&delivery=s%2F1'],
  [{ kind: 'pipeline_approval' }, '/w/pipelines/s%2F1'],
  [{ kind: 'document_review' }, '/w/knowledge?document=s%2F1'],
  [
    { kind: 'project_question', runId: 'r' },
    '/w/projects/p?view=orchestration&orchestrationQuestion=s%2F1&orchestrationRun=r',
  ],
  [{ kind: 'milestone', cardId: 'c' }, '/w/projects/p?view=orchestration&orchestrationCard=c'],
])('%j is at home at %s', (item, path) => {
  // The slash in the id shows that it is encoded: paths that name it must hold `s%2F1`. Fields of
  // the case come last and win.
  expect(delegationSourcePath('/w', { sourceId: 's/1', projectId: 'p', ...item } as DelegationItem)).toBe(path)
})

it.each<[string, Partial<DelegationItem>, string[]]>([
  ['one proposed answer', { kind: 'question', title: 'Which?', choices: ['Both'] }, ['Both']],
  ['more than a card shows', { kind: 'question', title: 'Which?', choices: MANY }, MANY],
  ['what the cloud has for a failed step', { kind: 'blocker', title: FAILED, choices: ['Ask Scout'] }, ['Ask Scout']],
  ['a way on where the cloud has none', { kind: 'blocker', title: FAILED }, ['card.attention.action.retryNote']],
])('offers %s', (_, item, choices) => {
  // The translator hands back its key, so the expected retry choice is the key itself and no texts
  // need loading.
  expect(wordsOf(item as DelegationItem, (key) => key).choices).toEqual(choices)
})

describe('drafts', () => {
  const key = draftStorageKey('ada', 'acme', 'main')
  // Empties the storage only. The stores that the hook shares live on in their module, so a second
  // hook test for the same place would start with the drafts of the first.
  beforeEach(() => sessionStorage.clear())

  it('come back, but for what cannot be one', () => {
    // Both limits are just missed: a key must be shorter than 300 characters, and a text may have
    // 12,000 at most.
    writeDrafts(key, { a: 'text', ['k'.repeat(300)]: 'x', long: 'x'.repeat(12_001) })
    expect(readDrafts(key)).toEqual({ a: 'text' })
    sessionStorage.setItem(key, 'no json')
    expect(readDrafts(key)).toEqual({})
  })

  it('keep the hundred written last, and leave nothing behind when all are sent', () => {
    let drafts = {}
    // Writes k0 to k100, one too many, so k0 falls out. Writing k1 again then moves it to the end
    // and leaves k2 as the oldest.
    for (let at = 0; at < 101; at++) drafts = withDraft(drafts, `k${at}`, 'x')
    drafts = withDraft(drafts, 'k1', 'again')
    expect([Object.keys(drafts).length, Object.keys(drafts)[0], Object.keys(drafts).at(-1)]).toEqual([100, 'k2', 'k1'])
    writeDrafts(key, drafts)
    // An empty text removes the only draft, and an empty record removes the whole storage entry
    // written above.
    writeDrafts(key, withDraft({ a: 'x' }, 'a', ''))
    expect(sessionStorage.getItem(key)).toBeNull()
  })

  it('are forgotten when their answer comes after the inbox was left and opened again, and no others with them', () => {
    const open = () =>
      renderHook(() => useDelegationDrafts({ userId: 'ada', orgSlug: 'acme', wsSlug: 'main', wsBase: '/w' }))
    const left = open()
    act(() => left.result.current.set('a', 'sent'))
    // Held from the first mount, as a request still under way would hold it. It works on the
    // second because both get the same store for the same place.
    const { taken } = left.result.current
    left.unmount()
    const again = open()
    act(() => again.result.current.set('b', 'typed since'))
    act(() => taken('a', 'sent'))
    expect(again.result.current.get('a')).toBe('')
    expect(readDrafts(key)).toEqual({ b: 'typed since' })
  })
})

it('gives the same decision the same key, and another one another', () => {
  const keys = createRequestKeys()
  const first = keys.requestFor('d', 'changes_requested', 'shorter')
  // A trailing space does not make it another decision.
  expect(keys.requestFor('d', 'changes_requested', 'shorter ').requestKey).toBe(first.requestKey)
  expect(keys.requestFor('d', 'changes_requested', 'longer').requestKey).not.toBe(first.requestKey)
  expect(keys.requestFor('d', 'approved', 'longer').note).toBe('')
})

it('knows the newest version, whoever tells of it', () => {
  const delivery = (id: string, version: number, cardId = 'c') => ({ id, version, cardId }) as DelegationDelivery
  const [one, two] = [delivery('one', 1), delivery('two', 2)]
  // Version 9 belongs to another card and does not count.
  expect(newestVersion(one, [two, delivery('x', 9, 'other')])).toBe(two)
  // `latestDelivery` wins with version 3 although the list knows nothing newer than 2.
  expect(newestVersion({ ...one, latestDelivery: { id: 'three', version: 3 } }, [two]).id).toBe('three')
  expect(newestVersion(two, [one])).toBe(two)
})

it('takes checks that it does not know for none', () => {
  const skipped = { snapshot: { verification: { status: 'skipped' } } } as DelegationDelivery
  expect(verificationOf(skipped)).toBe('not_run')
})
