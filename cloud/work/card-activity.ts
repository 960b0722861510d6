/*
 * Puts together the history of a card from four sources: its events, attentions, missions and
 * pipeline runs. `activityOf` brings them into one shape, sorts them by time and cuts out a page;
 * `missionActionState` is worked out beside it from the same missions, whatever page is asked for.
 */
import type { CardActivityItem, CardActivityPage } from '../../renderer/api/card-activity.ts'
import { accounts } from '../server/accounts.ts'
import { attentions, events } from '../projects/card-talk.ts'
import { attentionOf, type CardRow } from '../projects/cards.ts'
import type { Cloud } from '../server/cloud.ts'
import { missions, type MissionRow } from '../agents/missions.ts'
import { pipelineRuns, type PipelineRunRow } from '../pipelines/pipeline-runs.ts'
import { newestBy, rowsAfter } from '../server/input.ts'

/**
 * The prefix in `id` keeps items of different kinds apart in the merged list, where the cursor has
 * to name exactly one. A mission is placed by its last update, so it moves up when it changes,
 * whereas a pipeline run stays at its start.
 */
const missionItem = ({ id, summaryText, toolExecutions, updatedAt }: MissionRow): CardActivityItem => {
  // Tools are counted by a part of their id, so an id that contained two of the words would count
  // for both.
  const count = (word: string) => toolExecutions.filter(({ toolId }) => toolId.includes(word)).length
  const [commandCount, filesReadCount, filesChangedCount] = [count('terminal'), count('read'), count('write')]
  return {
    id: `mission:${id}`,
    kind: 'mission',
    occurredAt: updatedAt,
    payload: {
      summaryText,
      technicalSummary: { compactLabel: 'counts', commandCount, filesReadCount, filesChangedCount },
    },
  }
}

const pipelineItem = ({ id, name, status, currentStep, steps, startedAt }: PipelineRunRow): CardActivityItem => ({
  id: `pipeline:${id}`,
  kind: 'pipeline_run',
  occurredAt: startedAt,
  payload: { pipelineRunId: id, pipelineName: name, status, currentStep, stepLabels: steps.map(({ label }) => label) },
})

/** What can be done next about the work of agents on a card. */
function missionActionState(cloud: Cloud, card: CardRow, runs: MissionRow[]): CardActivityPage['missionActionState'] {
  // Takes the last row as the latest run, which relies on the missions being kept oldest first.
  const last = runs.at(-1)
  if (last?.status === 'queued' || last?.status === 'running') return 'live'
  const { pendingApprovalCount, openAttentionCount } = attentionOf(cloud, card.id)
  // A workflow's agent need not be the card's own.
  if (pendingApprovalCount) return 'blocked'
  // Only an assigned agent can be started from the card. Without one the answer is `none`, even if
  // there were missions or an attention is still open.
  if (!card.assigneeIds.some((id) => accounts(cloud).get(id)?.isAgent)) return 'none'
  if (openAttentionCount) return 'blocked'
  if (!last) return 'run'
  // The resolved attention must name the last run: an answer given to an earlier one doesn't lead
  // to `resolve_then_replay`.
  const isAnswered = attentions(cloud).find(
    ({ cardId, status, lastMissionRunId }) =>
      cardId === card.id && status === 'resolved' && lastMissionRunId === last.id,
  )
  if (isAnswered) return 'resolve_then_replay'
  return last.resolutionStatus === 'partial' ? 'continue' : 'replay'
}

/** What happened on a card, newest first; the cursor names the last item that was read. */
export function activityOf(cloud: Cloud, card: CardRow, cursor: string | undefined, limit: number): CardActivityPage {
  // Replies to comments are left out of both the list and the action state, so a running reply
  // doesn't make the card `live`.
  const runs = missions(cloud).filter(({ card: of, kind }) => of?.id === card.id && kind !== 'comment_reply')
  const items: CardActivityItem[] = [
    ...events(cloud)
      .filter(({ cardId }) => cardId === card.id)
      .map(({ id, type, actorId, createdAt }): CardActivityItem => ({
        id: `event:${id}`,
        kind: 'card_event',
        occurredAt: createdAt,
        payload: { type, actorName: accounts(cloud).get(actorId)?.name },
      })),
    ...attentions(cloud)
      .filter(({ cardId }) => cardId === card.id)
      .map(({ id, createdAt, status, title, details, resolutionText }): CardActivityItem => ({
        id: `attention:${id}`,
        kind: 'attention',
        occurredAt: createdAt,
        payload: { status, title, details, resolutionText },
      })),
    ...runs.map(missionItem),
    ...pipelineRuns(cloud)
      .filter(({ cardId, isTestRun }) => cardId === card.id && !isTestRun)
      .map(pipelineItem),
  ].toSorted(newestBy('occurredAt'))
  // Paging comes after merging and sorting, since a page may mix all the kinds and the cursor
  // counts on their common order.
  const { page, nextCursor } = rowsAfter(items, cursor, limit)
  return { items: page, nextCursor, missionActionState: missionActionState(cloud, card, runs) }
}
