/*
 * Checks the pure logic of a run with small made-up data: who has which duty, which choices hold,
 * where links lead and which events are shown. The builders fill in plain defaults, so a test
 * names only what matters to it. Selections are copied rather than changed, which lets one serve
 * several checks.
 */
import { describe, expect, it } from 'vitest'
import type {
  OrchestrationPreparation,
  OrchestrationRun,
  OrchestrationRunCard,
  OrchestrationTeamMember,
} from '../../../api/orchestration.ts'
import { concurrencyProblem, stepConcurrency } from './concurrency.ts'
import { findTarget, readDeepLink } from './deep-link.ts'
import { contentOf, eventLabelKey, shownEvents } from './history.ts'
import { EMPTY_ORCHESTRATION_SELECTION, keepInStep, lockProblem, withTeam } from './selection.ts'
import { layOut } from './work.ts'

const card = (cardId: string, fields: Partial<OrchestrationRunCard> = {}): OrchestrationRunCard => ({
  cardId,
  title: cardId,
  stage: 'pending',
  isBlocked: false,
  assignmentLocked: false,
  humanMilestone: false,
  humanMilestoneApproved: false,
  blockers: [],
  acceptanceCriteria: [],
  ...fields,
})
const run = (fields: Partial<OrchestrationRun> = {}): OrchestrationRun => ({
  id: 'r',
  projectId: 'p',
  revision: 1,
  createdAt: '2026-01-01',
  status: 'running',
  objective: '',
  acceptanceCriteria: [],
  concurrency: 1,
  orchestratorUserId: 'pilot',
  teamUserIds: [],
  cards: [],
  questions: [],
  events: [],
  ...fields,
})

describe('the work of a run', () => {
  // Each card stands for one way through dutyOn and groupOf. The milestone is blocked and still a
  // duty, since only handing in work asks about isBlocked; odd has a stage that groupOf doesn't
  // know, so it appears nowhere.
  const cards = [
    card('mine', { stage: 'assigned', assigneeUserId: 'me' }),
    card('mine-blocked', { stage: 'assigned', assigneeUserId: 'me', isBlocked: true }),
    card('milestone', { stage: 'review', humanMilestone: true, isBlocked: true }),
    card('approved', { stage: 'review', humanMilestone: true, humanMilestoneApproved: true }),
    card('agent', { stage: 'running', assigneeUserId: 'agent' }),
    card('later'),
    card('done', { stage: 'accepted' }),
    card('odd', { stage: 'from a newer cloud' as never }),
  ]
  const shown = (
    person: { canManage: boolean; canContribute: boolean },
    status: OrchestrationRun['status'] = 'running',
  ) => {
    const { duties, groups, acceptedCount } = layOut(run({ cards, status }), { userId: 'me', ...person })
    const ids = (some: OrchestrationRunCard[]) => some.map(({ cardId }) => cardId).join(' ')
    // Groups become keys, so a group without cards is missing and toEqual would notice an extra
    // one.
    return {
      duties: ids(duties),
      acceptedCount,
      ...Object.fromEntries(groups.map((one) => [one.group, ids(one.cards)])),
    }
  }

  it('puts first what this person can do, and nothing when the run is over', () => {
    expect(shown({ canManage: true, canContribute: true })).toEqual({
      duties: 'mine milestone',
      activeWork: 'agent',
      reviewWork: 'approved',
      nextWork: 'mine-blocked later',
      acceptedWork: 'done',
      acceptedCount: 1,
    })
    // Without rights the same two cards fall back into their groups, ahead of agent and approved
    // because the order of the run is kept.
    expect(shown({ canManage: false, canContribute: false })).toMatchObject({
      duties: '',
      activeWork: 'mine agent',
      reviewWork: 'milestone approved',
    })
    expect(shown({ canManage: true, canContribute: true }, 'cancelled').duties).toBe('')
  })
})

describe('the choices for a run', () => {
  const member = (userId: string, fields: Partial<OrchestrationTeamMember> = {}): OrchestrationTeamMember => ({
    userId,
    name: userId,
    isAgent: false,
    available: true,
    skills: [],
    ...fields,
  })
  // asleep stands before scout, so taking the first candidate instead of the first available one
  // would show.
  const preparation: OrchestrationPreparation = {
    team: [
      member('ada'),
      member('lea'),
      member('asleep', { isAgent: true, available: false }),
      member('scout', { isAgent: true }),
      member('tool', { isAgent: true, canOrchestrate: false }),
    ],
    cards: [
      { cardId: 'both', title: '', assigneeUserIds: ['ada', 'lea'] },
      { cardId: 'scouts', title: '', assigneeUserIds: ['scout'] },
      { cardId: 'nobodys', title: '', assigneeUserIds: [] },
    ],
    activeRun: null,
  }
  const first = keepInStep(EMPTY_ORCHESTRATION_SELECTION, preparation)

  it('begins with everybody and an agent that is there, and keeps a chosen one that is not', () => {
    expect(first).toMatchObject({ pilot: 'scout', team: ['ada', 'lea', 'asleep', 'scout', 'tool'] })
    expect(keepInStep({ ...first, pilot: 'asleep' }, preparation).pilot).toBe('asleep')
    // tool can't orchestrate, so the choice falls back to scout; with no agent at all, as in the
    // next check, the pilot is empty.
    expect(keepInStep({ ...first, pilot: 'tool' }, preparation).pilot).toBe('scout')
    expect(keepInStep(first, { ...preparation, team: [member('ada')] })).toMatchObject({ pilot: '', team: ['ada'] })
  })

  it('keeps only the locks that can hold, and says how many a change has cost', () => {
    expect(preparation.cards.map((one) => lockProblem(one, first))).toEqual([undefined, 'Pilot', 'Unassigned'])
    const locked = { ...first, locked: ['both'], milestones: ['both', 'gone'] }
    // ada leaves, so the card loses an assignee and its lock: one before, none after.
    const without = withTeam(locked, { team: ['lea', 'scout'] }, preparation.cards)
    expect(without).toMatchObject({ removedLocks: 1, selection: { locked: [], team: ['lea', 'scout'] } })
    // Bringing ada back doesn't restore the lock, and the count is that of this change alone: 0 -
    // 0.
    expect(withTeam(without.selection, { team: ['lea', 'scout', 'ada'] }, preparation.cards).removedLocks).toBe(0)
    const scouts = { ...first, pilot: 'asleep', locked: ['scouts'] }
    // A new pilot can break a lock too: scout's card can be locked only while somebody else is the
    // pilot.
    expect(withTeam(scouts, { pilot: 'scout' }, preparation.cards)).toMatchObject({ removedLocks: 1 })
    // slice(1) takes ada out of the project itself, so the card loses its lock but stays a
    // milestone, while 'gone', which is no card, is dropped.
    const left = { ...preparation, team: preparation.team.slice(1) }
    expect(keepInStep(locked, left)).toMatchObject({ locked: [], milestones: ['both'] })
  })

  // The columns are typed, problem, one less and one more, with a limit of 5. For abc the steps
  // begin at 2 and 0, so both give 1; 2.7 is floored to 2, giving 1 and 3; 9 steps to 8 and 10,
  // and both are cut to 5.
  it.each([
    ['', 'invalid', '1', '1'],
    ['0', 'invalid', '1', '1'],
    ['2.7', 'invalid', '1', '3'],
    ['abc', 'invalid', '1', '1'],
    [' 4 ', undefined, '3', '5'],
    ['9', 'limit', '5', '5'],
  ])('reads %j cards at the same time', (typed, problem, less, more) => {
    expect(concurrencyProblem(typed, 5)).toBe(problem)
    expect([stepConcurrency(typed, -1, 5), stepConcurrency(typed, 1, 5)]).toEqual([less, more])
  })
})

describe('links into a run', () => {
  const answered = { id: 'e9', kind: 'question_answered', createdAt: '', payload: { questionId: 'q2' } }
  const question = { title: 'Why?', details: '', proposedAnswers: [] }
  // The event of the answer is the oldest of 61, and the later ones have no questionId, so only e9
  // can belong to q2.
  const shown = run({
    cards: [card('c1')],
    questions: [
      { id: 'q1', status: 'open', ...question },
      { id: 'q2', status: 'resolved', answer: 'Because', ...question },
      { id: 'q3', status: 'resolved', ...question },
    ],
    events: [answered, ...Array.from({ length: 60 }, (_, at) => ({ ...answered, id: `later-${at}`, payload: {} }))],
  })
  const follow = (query: string) => {
    // The ! holds because each query below names a card or a question.
    const target = findTarget(readDeepLink(new URLSearchParams(query), 'p')!, shown)
    return target && `${target.kind} ${target.id}`
  }

  it.each([
    ['orchestrationCard=c1&orchestrationRun=r', 'card c1'],
    ['orchestrationCard=c1&orchestrationRun=older', null],
    ['orchestrationCard=gone', null],
    ['orchestrationQuestion=q1&orchestrationCard=c1', 'question q1'],
    ['orchestrationQuestion=gone&orchestrationCard=c1', null],
    ['orchestrationQuestion=q2', 'decision e9'],
    ['orchestrationQuestion=q3', null],
  ])('%s leads to %s', (query, found) => expect(follow(query)).toBe(found))

  it('shows the newest fifty events and the one that somebody came for, with the answer that was given', () => {
    const ids = shownEvents(shown.events, 'e9').map(({ id }) => id)
    // later-59 to later-10 make fifty; e9 is at position 60 and stays only because it is wanted.
    expect([ids.length, ids[0], ids.at(-1)]).toEqual([51, 'later-59', 'e9'])
    // The payload has no answer text, so Because comes from the question.
    expect(contentOf(answered, shown.questions)).toEqual({ title: 'Why?', answer: 'Because' })
    const odd = { ...answered, kind: 'new', payload: { title: 'Something' } }
    expect([eventLabelKey(odd.kind), contentOf(odd, []).note]).toEqual(['orchestration.event.updated', 'Something'])
  })
})
