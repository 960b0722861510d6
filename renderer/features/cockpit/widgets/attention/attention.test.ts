/*
 * Checks the rules behind the attention widgets without rendering them: which risks and blocked
 * missions are listed, how dependencies are counted, how the inbox is built and ordered, when a
 * sprint counts as behind, and how a decision locks its row. Small builders make records with only
 * the fields a rule reads, cast to the full types. One fixed moment and one shared data set serve
 * the inbox tests, so a change to either shifts several expectations at once.
 */
import { expect, it, vi } from 'vitest'
import { deferred } from '../../../../../tests/support/deferred.ts'
import type { CockpitMission, PilotageInsight } from '../../../../api/pilotage-records.ts'
import { text } from '../../../../core/i18n.ts'
import { EMPTY_PILOTAGE_DASHBOARD } from '../../empty-dashboard.ts'
import { decideOn } from '../../kit/row-locks.ts'
import type { CockpitWidgetData } from '../../widget-data.ts'
import { listDependencies } from './dependencies.ts'
import { buildAttentionItems, kindToday, sortAttentionItems, type InboxSortMode } from './items.ts'
import { listRisks } from './risks.ts'
import { sprintPace } from './sprint.ts'

/**
 * Ages and unreadable dates are measured against this moment, so the expected orders don't depend
 * on when the tests run.
 */
const NOW = Date.parse('2026-03-04T12:00:00Z')
/**
 * The id doubles as the objective, which becomes the title of a row, so the expectations can name
 * missions by id.
 */
const mission = (id: string, changes: Partial<CockpitMission> = {}) =>
  ({ id, objective: id, status: 'blocked', openBlockersCount: 0, blockingCount: 0, ...changes }) as CockpitMission
const risk = (id: string, severity: PilotageInsight['severity'], targetId?: string) =>
  ({ id, type: 'risk', severity, title: id, description: '', targetType: 'mission', targetId }) as PilotageInsight

it('lets a risk stand for its blocked mission only where the risk itself is shown', () => {
  // Only the first two are blocked. The one that is done must not turn up, and neither must the
  // suggestion among the insights, though its severity is high.
  const missions = [mission('held', { openBlockersCount: 2 }), mission('still'), mission('moves', { status: 'done' })]
  const insights = [
    risk('of held', 'medium', 'held'),
    risk('other', 'high'),
    { ...risk('idea', 'high'), type: 'suggestion' as const },
  ]
  const titles = (...asked: [least: 'all' | 'medium' | 'high', most?: number]) =>
    listRisks({ insights, missions }, ...asked).items.map(({ title }) => title)
  // The risk of "held" is shown here, so the mission itself is left out. "still" has no risk that
  // speaks for it and is listed on its own.
  expect(titles('all')).toEqual(['other', 'of held', 'still'])
  // The medium risk falls below the asked severity, so its mission comes back in its place.
  // "still", without open blockers, doesn't reach that level.
  expect(titles('high')).toEqual(['other', 'held'])
  // The risk finds no room, so the mission must not vanish with it.
  expect(titles('all', 1)).toEqual(['other'])
  // With room for one, the blocked mission goes before both medium risks, while the total still
  // counts what found no room.
  expect(listRisks({ insights: [risk('a', 'medium'), risk('b', 'medium', 'held')], missions }, 'all', 1)).toMatchObject(
    {
      items: [{ title: 'held' }],
      total: 3,
    },
  )
})

it('counts what a mission holds up beyond those it names, and leaves out finished ones', () => {
  const ids = ['a', 'b', 'c', 'd', 'e', 'f']
  // "hub" names seven missions, but "gone" is not in the list and only five of the other six are
  // named. Its count stays 7, so more is 7 - 5 = 2. The six others hold up nothing and drop out.
  const missions = [
    mission('hub', { blockingCount: 7, blockingIds: [...ids, 'gone'] }),
    mission('done', { status: 'done', blockingCount: 9 }),
    ...ids.map((id) => mission(id)),
  ]
  const [hub, ...rest] = listDependencies(missions, 'blocking')
  expect(rest).toEqual([])
  expect(hub).toMatchObject({ count: 7, more: 2, linked: ids.slice(0, 5).map((id) => ({ id })) })
})

const card = (taskId: string, kind: string, dueDate: string) => ({ taskId, kind, dueDate, title: taskId })
const data = {
  dashboard: {
    ...EMPTY_PILOTAGE_DASHBOARD,
    missions: [
      mission('young', { updatedAt: '2026-03-03T00:00:00Z' }),
      mission('old', { updatedAt: '2026-02-01T00:00:00Z' }),
      mission('undated', { updatedAt: 'soon' }),
    ],
    todos: [{ id: 'todo', status: 'blocked', label: 'todo', missionId: 'in the trash', createdAt: '' }],
  },
  portfolio: {
    projects: [],
    attentionCards: [
      card('late', 'overdue', '2026-03-01'),
      card('soon', 'due_soon', '2026-03-05'),
      card('important', 'high_priority', ''),
    ],
  },
  documents: [{ id: 'document', title: 'document', reviewStatus: 'changes_requested', effectiveRole: 'viewer' }],
} as unknown as CockpitWidgetData

it.each<[InboxSortMode, string[]]>([
  ['urgency', ['old', 'late', 'young', 'undated', 'document', 'todo', 'soon']],
  ['due', ['late', 'soon', 'old', 'young', 'undated', 'document', 'todo']],
  ['type', ['old', 'young', 'undated', 'late', 'document', 'todo', 'soon']],
])('lists what waits by %s', (mode, titles) => {
  const items = sortAttentionItems(buildAttentionItems(data, {}, NOW, text), mode)
  expect(items.map(({ title }) => title)).toEqual(titles)
})

it('calls a card late once its day has passed where the reader is', () => {
  // Built from local parts, so the test holds in any time zone. Month 11 is December.
  const at = (hour: number, day = 30) => new Date(2026, 11, day, hour).getTime()
  const due = { kind: 'overdue', dueDate: '2026-12-30' } as const
  // At 18:00 on the due day the card is still due soon. Midnight of the 31st is the first moment
  // at which it is late.
  expect([kindToday(due, at(18)), kindToday(due, at(0, 31))]).toEqual(['due_soon', 'overdue'])
})

it('offers to open and to approve only what can be', () => {
  const [openMission, onApproveDocument] = [vi.fn(), vi.fn()]
  const items = buildAttentionItems(data, { openMission, onApproveDocument }, NOW, text)
  const itemOf = (name: string) => items.find(({ title }) => title === name)!
  itemOf('old').onOpen!()
  expect(openMission).toHaveBeenCalledWith('old')
  expect(itemOf('todo').onOpen).toBeUndefined()
  expect(itemOf('document').document!.onApprove).toBeUndefined()
})

it('tells a sprint that is behind from one that has nothing to deliver', () => {
  const sprint = { id: 's', name: '', dayNumber: 9, totalDays: 10 }
  // On day 9 of 10, 70 of 100 cards is behind and 76 is not. Zero of zero must give 0 percent and
  // not NaN. The finished mission still counts towards delivery but is not listed.
  const pace = (doneCards: number, totalCards: number) =>
    sprintPace(sprint, [mission('m', { sprintId: 's', status: 'done', progress: { doneCards, totalCards } })])
  expect(pace(70, 100)).toMatchObject({ deliveredPct: 70, isBehind: true, missions: [] })
  expect(pace(76, 100).isBehind).toBe(false)
  expect(pace(0, 0)).toMatchObject({ deliveredPct: 0, isBehind: false })
})

it('sends one decision on a row until its data changes, and frees it when that fails', async () => {
  const row = { id: 'decision' }
  const answer = deferred<void>()
  const send = vi.fn(() => answer.promise)
  const first = decideOn(row, 'accept', send)
  // A copy with the same id is held as well while the first answer is pending, so this call sends
  // nothing. Another id is free to go at once.
  await decideOn({ ...row }, 'reject', send)
  const sendOther = vi.fn(async () => {})
  await decideOn({ id: 'other' }, 'accept', sendOther)
  expect(sendOther).toHaveBeenCalledTimes(1)
  answer.resolve()
  await first
  // The first answer has arrived, but the row is still the same object, so it stays locked and the
  // count remains at one.
  await decideOn(row, 'reject', send)
  expect(send).toHaveBeenCalledTimes(1)
  const changed = { ...row }
  // decideOn must resolve even though the sending fails, or this await would fail the test. The
  // failure frees the row, and the next call gets through as the second one.
  await decideOn(changed, 'reject', () => Promise.reject(new Error('refused')))
  await decideOn(changed, 'reject', send)
  expect(send).toHaveBeenCalledTimes(2)
})
