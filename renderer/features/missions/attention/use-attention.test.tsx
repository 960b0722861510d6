/*
 * Runs the real useCardAttention hook against a small in-memory cloud, replacing the API modules,
 * the permissions and the card detail. Tests set up the cloud object, decide through the hook, and
 * then look at the calls to cloud.run, at the stored attentions or at the notifications. Since the
 * hook starts a run from a timer, a test that expects none has to wait a moment before it checks.
 */
import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { act, renderHook, waitFor } from '@testing-library/react'
import type { ReactNode } from 'react'
import { beforeEach, expect, it, vi } from 'vitest'
import type { CardAttention } from '../../../api/card-activity.ts'
import { NotificationProvider, useNotifications } from '../../../contexts/notifications.tsx'
import { text } from '../../../core/i18n.ts'
import { useCardAttention } from './use-attention.ts'

/**
 * Hoisted because vi.mock factories are moved above the imports and would otherwise reach for
 * cloud before it exists.
 */
const cloud = vi.hoisted(() => ({
  attentions: [] as CardAttention[],
  run: vi.fn<(options: object) => Promise<void>>(async () => {}),
  status: null as 'running' | null,
  proposals: [] as { id: string; cardId: string; missionRunId: string; status: string }[],
}))
vi.mock('../../../api/missions.ts', () => ({
  // A copy, so that the query cache never shares objects with the cloud and sees a change only by
  // loading again.
  listProposals: async () => structuredClone(cloud.proposals),
  // The id picks the outcome: "impossible" fails, "begun" is still being carried out, and "lost"
  // is approved in the cloud although the caller gets a network error. Other ids simply succeed.
  approveProposal: async (_org: string, _ws: string, id: string) => {
    const status = id === 'impossible' ? 'failed' : id === 'begun' ? 'executing' : 'approved'
    cloud.proposals = cloud.proposals.map((asked) => (asked.id === id ? { ...asked, status } : asked))
    if (status !== 'approved') throw Object.assign(new Error(`It is ${status}.`), { status: 409 })
    if (id === 'lost') throw new TypeError('Failed to fetch')
    return { success: true }
  },
  // Acts as if a colleague had approved first: nothing is pending any more, and the rejection
  // comes back as a conflict.
  rejectProposal: async () => {
    cloud.proposals = []
    throw Object.assign(new Error('It is approved.'), { status: 409 })
  },
}))
vi.mock('../../../api/card-activity.ts', () => ({
  listCardAttentions: async () => structuredClone(cloud.attentions),
  updateCardAttention: async (
    _org: string,
    _ws: string,
    _project: string,
    _card: string,
    id: string,
    change: object,
  ) => {
    const changed = { ...cloud.attentions.find((item) => item.id === id)!, ...change }
    cloud.attentions = cloud.attentions.map((item) => (item.id === id ? changed : item))
    return changed
  },
}))
vi.mock('../../../contexts/permissions.ts', () => ({
  // Without proposals the person may not decide on any, so the tests about attentions also cover
  // the hook with its proposal query disabled.
  usePermissions: () => ({ can: () => cloud.proposals.length > 0 }),
}))
vi.mock('../../cards/public.ts', () => ({
  useCardDetail: () => ({
    card: { id: 'card' },
    project: { orgSlug: 'acme', wsSlug: 'studio', projectId: 'web' },
    documents: { byLevel: null, isLoading: false, error: null },
    mission: { run: cloud.run, status: cloud.status },
  }),
}))

const item = (id: string): CardAttention => ({
  id,
  kind: 'question',
  title: id,
  details: '',
  proposedAnswers: [],
  status: 'open',
  resolutionText: null,
  lastMissionRunId: 'run',
  originMissionRunId: null,
  createdAt: '',
})
/**
 * Each rendered hook gets its own query client, so nothing cached passes from one test to the
 * next.
 */
const wrapper = ({ children }: { children: ReactNode }) => (
  <QueryClientProvider client={new QueryClient()}>
    <NotificationProvider>{children}</NotificationProvider>
  </QueryClientProvider>
)
/**
 * Waits for the two attentions that beforeEach puts in place; a test that changes their number has
 * to render the hook itself.
 */
async function open() {
  const { result } = renderHook(() => useCardAttention(), { wrapper })
  await waitFor(() => expect(result.current.open).toHaveLength(2))
  return result
}

beforeEach(() => {
  cloud.attentions = [item('first'), item('second')]
  cloud.status = null
  cloud.proposals = []
  cloud.run.mockClear()
})

it('has the agent go on once for two quick answers, and names both', async () => {
  const state = await open()
  const [first, second] = state.current.open
  // Both decisions start before either has finished, so only the second to end may start the run.
  // The trailing space in 'Yes ' shows that answers are stored trimmed.
  await act(() => Promise.all([state.current.resolve(first!, 'Yes '), state.current.resolve(second!, 'No')]))
  await waitFor(() => expect(cloud.run).toHaveBeenCalled())
  expect(cloud.run.mock.calls).toEqual([[{ retryOfMissionRunId: 'run', resolvedAttentionIds: ['first', 'second'] }]])
  expect(cloud.attentions.map(({ resolutionText }) => resolutionText)).toEqual(['Yes', 'No'])
})

// Goes through three reasons not to start in one sequence: the second question is still open, then
// a dismissal brings no answer to pass on, and then an answer arrives while a run goes on.
it('starts nobody while a question is open, after it was only dismissed, or beside a run', async () => {
  const state = await open()
  await act(() => state.current.resolve(state.current.open[0]!, 'Yes'))
  await waitFor(() => expect(state.current.open).toHaveLength(1))
  await act(() => state.current.dismiss(state.current.open[0]!))
  await waitFor(() => expect(state.current.open).toHaveLength(0))
  cloud.status = 'running'
  await act(() => state.current.reopen(state.current.closed[0]!))
  await act(() => state.current.resolve(state.current.open[0]!, 'Yes'))
  // The check for a next run sits in a zero-delay timer, so an assertion made at once would pass
  // even if a run were about to start.
  await act(() => new Promise((done) => setTimeout(done, 20)))
  expect(cloud.run).not.toHaveBeenCalled()
})

it.each(['new', 'lost'])('has the agent go on once its last tool is approved, whatever was before: %s', async (id) => {
  const asked = { cardId: 'card', missionRunId: 'run' }
  cloud.attentions = []
  cloud.proposals = [
    { ...asked, id: 'old', status: 'rejected' },
    { ...asked, id, status: 'pending' },
  ]
  // Only the pending proposal shows up, as the rejected "old" one is filtered out on loading. The
  // expected call has no resolvedAttentionIds because no attention was answered.
  const { result } = renderHook(() => useCardAttention(), { wrapper })
  await waitFor(() => expect(result.current.proposals.map((one) => one.id)).toEqual([id]))
  await act(() => result.current.answer(result.current.proposals[0]!, 'approve'))
  await waitFor(() => expect(cloud.run.mock.calls).toEqual([[{ retryOfMissionRunId: 'run' }]]))
})

it('leaves it to the colleague who has approved first to have the agent go on', async () => {
  cloud.attentions = []
  cloud.proposals = [{ id: 'begun', cardId: 'card', missionRunId: 'run', status: 'pending' }]
  const { result } = renderHook(() => ({ ...useCardAttention(), ...useNotifications() }), { wrapper })
  await waitFor(() => expect(result.current.proposals).toHaveLength(1))
  // Not awaited yet: the proposal is still executing, so the answer has to stay undecided, without
  // any notification, until the cloud says approved.
  const answered = act(() => result.current.answer(result.current.proposals[0]!, 'approve'))
  await new Promise((done) => setTimeout(done, 50))
  expect(result.current.notifications).toEqual([])
  cloud.proposals = cloud.proposals.map((asked) => ({ ...asked, status: 'approved' }))
  await answered
  await act(() => new Promise((done) => setTimeout(done, 20)))
  expect(result.current.notifications.map(({ message }) => message)).toEqual([text('card.attention.proposalApproved')])
  expect(cloud.run).not.toHaveBeenCalled()
})

it.each([
  ['who answers second that it is settled', 'new', 'reject', 'card.attention.settled'],
  ['who approves what cannot be done any more that it was not', 'impossible', 'approve', 'api.agents.proposalNotDone'],
] as const)('tells %s', async (_, id, answer, told) => {
  cloud.attentions = []
  cloud.proposals = [{ id, cardId: 'card', missionRunId: 'run', status: 'pending' }]
  const { result } = renderHook(() => ({ ...useCardAttention(), ...useNotifications() }), { wrapper })
  await waitFor(() => expect(result.current.proposals).toHaveLength(1))
  // The hook tells the person and still rejects, so the caller knows that the answer wasn't taken.
  // The single notification also proves that no success message follows.
  await act(() => expect(result.current.answer(result.current.proposals[0]!, answer)).rejects.toThrow())
  expect(result.current.notifications.map(({ message }) => message)).toEqual([text(told)])
})
