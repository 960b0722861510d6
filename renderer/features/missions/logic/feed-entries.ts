import type { CardActivityItem } from '../../../api/card-activity.ts'
import type { CardComment } from '../../../api/card-comments.ts'
import type { MissionRun } from '../../../api/missions.ts'
import { firstActivityBlock, isSimilarActivityText, normalizeActivityText, similarTo } from './activity-text.ts'
import { buildMissionFeedItems, isRunnerNoteItem, type MissionFeedItem } from './feed-items.ts'
import { buildMissionTimelineRow } from './feed-rows.ts'
import { messageOf } from './progress-events.ts'

const timeOf = (stamp: string) => Date.parse(stamp) || 0

/** Comments, and what waits for somebody, have entries of their own. */
const HIDDEN_CARD_EVENT_TYPES = [
  'comment_added',
  'task_attention_created',
  'task_attention_resolved',
  'task_attention_dismissed',
]
export const isFeedActivity = ({ kind, payload }: CardActivityItem) =>
  kind !== 'comment' && !(kind === 'card_event' && HIDDEN_CARD_EVENT_TYPES.includes(String(payload['type'])))

/** A quiet row that says what a quiet row before it says is left out. */
export function dropQuietRepeats(items: readonly MissionFeedItem[]): MissionFeedItem[] {
  const told: string[] = []
  return items.filter((item) => {
    // There may be thousands of them, and they are never quiet.
    if (isRunnerNoteItem(item)) return true
    const { quiet, detail } = buildMissionTimelineRow(item)
    if (!quiet || !detail) return true
    if (told.some((other) => isSimilarActivityText(other, detail))) return false
    told.push(detail)
    return true
  })
}

const detailOf = (item: MissionFeedItem) =>
  item.kind === 'mission' && isRunnerNoteItem(item) ? messageOf(item.event) : buildMissionTimelineRow(item).detail

/** A run has told already what waits for somebody. */
export function attentionDuplicatesMission({ payload }: CardActivityItem, details: readonly string[]): boolean {
  const said = [payload['title'], payload['details']].filter((words) => typeof words === 'string')
  return said.map(similarTo).some((isSame) => details.some(isSame))
}

/** The workflow that a run has handed its work to. */
export const latestPipelineRunId = (run: MissionRun | null | undefined): string | null =>
  (run?.progress?.findLast(({ data }) => normalizeActivityText(data['pipelineRunId']))?.data['pipelineRunId'] as
    | string
    | undefined) ?? null

export type CardFeedGroup =
  | { kind: 'comment'; id: string; comment: CardComment }
  | { kind: 'history'; id: string; activity: CardActivityItem }
  | { kind: 'mission_group'; id: string; items: MissionFeedItem[] }

type CardFeedEntry =
  | { kind: 'comment'; id: string; time: number; comment: CardComment }
  | { kind: 'history'; id: string; time: number; activity: CardActivityItem }
  | { kind: 'mission'; id: string; time: number; item: MissionFeedItem }

/** The words with which a run ended, when its agent has posted them as a comment. */
function reportOf(run: MissionRun, comments: readonly CardComment[]) {
  const end = run.progress?.findLast(({ event }) => event === 'complete')
  const summary = end ? firstActivityBlock(end.data, ['summary']) : ''
  if (!end || !summary) return undefined
  const begin = timeOf(run.createdAt)
  return comments.findLast(
    ({ authorId, content, createdAt }) =>
      authorId === run.agentUserId && timeOf(createdAt) >= begin && isSimilarActivityText(content, summary),
  )
}

/** One conversation of what people said, what happened, and what the agent does: oldest first. */
export function buildCardFeed(
  comments: readonly CardComment[],
  run: MissionRun | null | undefined,
  history: readonly CardActivityItem[],
): CardFeedGroup[] {
  const report = run ? reportOf(run, comments) : undefined
  const items = dropQuietRepeats(buildMissionFeedItems(run)).map((item) =>
    // The comment says it.
    report && item.kind === 'mission' && item.event.event === 'complete'
      ? { ...item, event: { ...item.event, data: { ...item.event.data, summary: '' } } }
      : item,
  )
  const details = history.some(({ kind }) => kind === 'attention') ? items.map(detailOf).filter(Boolean) : []
  const pipelineRunId = latestPipelineRunId(run)
  const isTold = (activity: CardActivityItem) =>
    (run && activity.id === `mission:${run.id}`) ||
    (activity.kind === 'pipeline_run' && pipelineRunId && activity.payload['pipelineRunId'] === pipelineRunId) ||
    (activity.kind === 'attention' && attentionDuplicatesMission(activity, details))

  const lastItemAt = items.at(-1)?.time ?? 0
  const entries: CardFeedEntry[] = [
    ...comments.map((comment): CardFeedEntry => {
      const time = timeOf(comment.createdAt)
      // Both may carry the same moment.
      return {
        kind: 'comment',
        id: `comment:${comment.id}`,
        comment,
        time: comment === report ? Math.max(time, lastItemAt + 0.001) : time,
      }
    }),
    ...items.map((item): CardFeedEntry => ({ kind: 'mission', id: item.id, time: item.time, item })),
    ...history
      .filter((activity) => !isTold(activity))
      .map((activity): CardFeedEntry => ({
        kind: 'history',
        id: activity.id,
        time: timeOf(activity.occurredAt),
        activity,
      })),
  ]
  // The items of a run are in order already; a sort keeps them so.
  entries.sort((a, b) => a.time - b.time || (a.kind === b.kind && a.kind === 'mission' ? 0 : a.id < b.id ? -1 : 1))

  const groups: CardFeedGroup[] = []
  for (const entry of entries) {
    const last = groups.at(-1)
    if (entry.kind !== 'mission') groups.push(entry)
    else if (last?.kind === 'mission_group') last.items.push(entry.item)
    else groups.push({ kind: 'mission_group', id: `mission-group:${entry.id}`, items: [entry.item] })
  }
  return groups
}

export interface GuidanceState {
  /** `unread`: the mission was over before anybody looked. */
  status: 'sent' | 'consumed' | 'unread'
  /** Its agent reads it at the next stop. */
  readsAtStops: boolean
}

/** A runner on somebody's computer carries the run out: it reads what people say when it stops. */
export const readsAtStops = (run: MissionRun | null | undefined) =>
  run?.progress?.some(({ event }) => /^(?:local|codex)_/.test(event)) ?? false

const hasEnded = ({ status }: MissionRun) => ['completed', 'failed', 'cancelled', 'budget_exhausted'].includes(status)

/** What became of the comments that were meant for the agent, by their id. */
export function humanGuidanceStates(run: MissionRun | null | undefined): Map<string, GuidanceState> {
  const states = new Map<string, GuidanceState>()
  const progress = run?.progress ?? []
  const idOf = (data: Record<string, unknown>, field: string) => (typeof data[field] === 'string' ? data[field] : '')
  const consumed = new Set(
    progress.filter(({ event }) => event === 'human_guidance_consumed').map(({ data }) => idOf(data, 'guidanceId')),
  )
  const atStops = readsAtStops(run)
  const unheard = run && hasEnded(run) ? 'unread' : 'sent'
  for (const { event, data } of progress) {
    const [guidanceId, commentId] = [idOf(data, 'guidanceId'), idOf(data, 'commentId')]
    if (event !== 'human_guidance' || !guidanceId || !commentId) continue
    states.set(commentId, { status: consumed.has(guidanceId) ? 'consumed' : unheard, readsAtStops: atStops })
  }
  return states
}

/** Whether the workflow that has a run's work waits for a person. */
export function waitsForInput(run: MissionRun | null | undefined): boolean {
  if (!run || ['completed', 'failed', 'cancelled'].includes(run.status)) return false
  const pipelineRunId = latestPipelineRunId(run)
  const last = run.progress?.findLast(({ event, data }) => {
    if (!['pipeline_waiting_input', 'pipeline_resumed', 'complete', 'error', 'cancelled'].includes(event)) return false
    const id = normalizeActivityText(data['pipelineRunId'])
    return !id || !pipelineRunId || id === pipelineRunId
  })
  return last?.event === 'pipeline_waiting_input'
}
