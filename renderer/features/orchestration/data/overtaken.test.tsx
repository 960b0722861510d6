/*
 * Checks that unsent words reach the clipboard when a colleague was faster, and that words which
 * were sent do not. Each test puts drafts into the session storage, plays a series of run states
 * through the hook with watch, and then compares the copied texts. Timers are faked and the
 * clipboard module is replaced, so the copied texts can be read from the mock's calls.
 */
import { act, renderHook } from '@testing-library/react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import type { OrchestrationRun } from '../../../api/orchestration.ts'
import { NotificationProvider } from '../../../contexts/notifications.tsx'
import { useOvertakenMandate } from '../preparation/mandate.ts'
import { useOvertakenForms } from './useOvertakenWords.ts'

/**
 * Hoisted because vi.mock is moved above the imports, and its factory needs this object by then.
 */
const clipboard = vi.hoisted(() => ({ copyToClipboard: vi.fn(async (_: string) => {}) }))
vi.mock('../../../ui/behaviour/clipboard.ts', () => clipboard)

/**
 * The cast lets a test give only the fields that matter to it.
 */
const run = (fields: object) =>
  ({ id: 'r', status: 'running', objective: '', acceptanceCriteria: [], questions: [], cards: [], ...fields }) as never
const rescued = () => clipboard.copyToClipboard.mock.calls.map(([words]) => words)

beforeEach(() => {
  vi.useFakeTimers()
  sessionStorage.clear()
})
afterEach(() => {
  vi.useRealTimers()
  vi.clearAllMocks()
})

/** Shows one state of a run after the other, each for a while. */
async function watch(use: (shown: OrchestrationRun | null) => void, ...states: (OrchestrationRun | null)[]) {
  // The first state is drawn here and once more by the loop, which must not count as a change.
  const view = renderHook(use, { wrapper: NotificationProvider, initialProps: states[0]! })
  for (const state of states) {
    view.rerender(state!)
    // A second for each state lets delayed work and its promises finish inside act before the next
    // state comes.
    await act(() => vi.advanceTimersByTimeAsync(1000))
  }
  // Unmounting lets a later watch start with a fresh hook that remembers no earlier run.
  view.unmount()
}

it('gives back what somebody wrote for a card that a colleague has decided on, and not what was sent', async () => {
  const review = { stage: 'review', humanMilestone: true }
  const mine = { stage: 'assigned', assigneeUserId: 'ada' }
  const use = (shown: OrchestrationRun | null) =>
    useOvertakenForms(shown!, { userId: 'ada', canManage: true, canContribute: true })
  // The last letter of the key ends the words, so 'summary:r:b' holds "Words for b", the very
  // reviewSummary that card b has later.
  for (const draft of ['reason:r:a', 'summary:r:b', 'summary:r:c'])
    sessionStorage.setItem(`quillon.draft.orchestration-${draft}`, JSON.stringify(`Words for ${draft.at(-1)}`))
  await watch(
    use,
    run({
      cards: [
        { cardId: 'a', ...review },
        { cardId: 'b', ...mine },
        { cardId: 'c', ...mine },
      ],
    }),
    run({
      cards: [
        { cardId: 'a', stage: 'accepted' },
        { cardId: 'b', stage: 'review', reviewSummary: 'Words for b' },
        { cardId: 'c', ...mine, isBlocked: true },
      ],
    }),
  )
  // Card a was decided on, so its reason is given back. Card b carries the words of its draft,
  // which were therefore sent. Card c is still assigned to ada, and its draft stays although the
  // card is blocked.
  expect(rescued()).toEqual(['Words for a'])
  expect(Object.keys(sessionStorage)).toEqual(['quillon.draft.orchestration-summary:r:c'])
})

it('gives back a mandate when a colleague has started a run first, and not that of one’s own', async () => {
  const write = (criteria: string) =>
    sessionStorage.setItem('quillon:orchestration-mandate:p:', JSON.stringify({ objective: 'Ship it', criteria }))
  const use = (shown: OrchestrationRun | null) => useOvertakenMandate('p', shown, !shown)
  const started = run({ objective: 'Ship it', acceptanceCriteria: ['It works', 'It is fast'] })
  // The empty line and the blank at the end must make no difference to the two criteria of the
  // started run.
  write('It works\n\nIt is fast ')
  await watch(use, null, started)
  expect(rescued()).toEqual([])
  write('It is beautiful')
  await watch(use, null, started)
  // Only the criteria differ this time, yet objective and criteria are given back together.
  expect(rescued()).toEqual(['Ship it\n\nIt is beautiful'])
})
