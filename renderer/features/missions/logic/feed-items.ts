import type { MissionEvent, MissionRun } from '../../../api/missions.ts'
import { firstActivityBlock, MESSAGE_FIELDS, similarTo } from './activity-text.ts'
import {
  collapseRepeatedEvents,
  collectUniqueDiagnostics,
  isCommentReplyMission,
  isRunnerChatterEvent,
  isRunnerDiagnosticEvent,
  isRunnerNote,
  messageOf,
  pairSteps,
  timeOfEvent,
  withoutMirroredEvents,
} from './progress-events.ts'
import { isLiveMission } from './run-status.ts'

interface Base {
  id: string
  /** Among the events that say something. */
  index: number
  time: number
  createdAt: string | undefined
}
/** What the conversation of a card tells of a run. */
export type MissionFeedItem = Base &
  (
    | {
        kind: 'mission'
        event: MissionEvent
        /** Of a step. */
        completed?: MissionEvent
        /** The run goes on. */
        isLive: boolean
        /** It stands still until somebody approves what it wants to do. */
        isWaiting?: true
      }
    | { kind: 'mission_diagnostics'; messages: string[]; count: number }
    | { kind: 'mission_internal'; count: number }
  )

const timeOf = (stamp: string | undefined) => Date.parse(stamp ?? '') || 0

/**
 * Events keep their order within the same moment. A thousandth each: a whole one would put the last of a long run after
 * the report that follows it.
 */
export const missionEventSortTime = (event: MissionEvent, fallback: number, index: number) =>
  (timeOfEvent(event) || fallback) + index / 1000

const SILENT = new Set(['human_guidance', 'human_guidance_consumed', 'comment_reply', 'step_completed'])
const hasResultLine = (said: unknown) => typeof said === 'string' && said.includes('QUILLON_RESULT')
const SHOWN_MESSAGES = 8

/** The last words of a runner are its report, which is told by itself. */
function reportTest(events: readonly MissionEvent[]) {
  const end = events.findLast(({ event }) => event === 'complete')
  const summary = end ? firstActivityBlock(end.data, ['summary']) : ''
  const isSummary = similarTo(summary)
  return (event: MissionEvent) => {
    if (!isRunnerNote(event)) return false
    if (MESSAGE_FIELDS.some((field) => hasResultLine(event.data[field]))) return true
    // A long one was cut.
    return isSummary(messageOf(event).replace(/\.{3}$/, ''))
  }
}

/** Not every end says how well it went; the run knows. */
const withResolution = (event: MissionEvent, { resolutionStatus }: MissionRun): MissionEvent =>
  event.data['resolutionStatus'] ? event : { ...event, data: { ...event.data, resolutionStatus } }

export function buildMissionFeedItems(run: MissionRun | null | undefined): MissionFeedItem[] {
  if (!run || isCommentReplyMission(run)) return []
  const begin = timeOf(run.createdAt) || timeOf(run.updatedAt)
  const events = withoutMirroredEvents(collapseRepeatedEvents(run.progress ?? []))
  const isReport = reportTest(events)
  const ends = pairSteps(events)
  const state = {
    isLive: isLiveMission(run.status),
    ...(run.status === 'awaiting_approval' && { isWaiting: true as const }),
  }
  const items: MissionFeedItem[] = []
  const chatter = events.filter(isRunnerChatterEvent)
  const diagnostics = events.filter(isRunnerDiagnosticEvent)
  const aside = new Set([...chatter, ...diagnostics])

  for (let index = 0; index < events.length; index++) {
    const event = events[index]!
    const base = (mark = ''): Base => ({
      id: `mission:${run.id}:${mark}${index}`,
      index,
      time: missionEventSortTime(event, begin, index),
      createdAt: event.createdAt,
    })
    if (event === chatter[0]) items.push({ ...base('internal:'), kind: 'mission_internal', count: chatter.length })
    if (event === diagnostics[0]) {
      const messages = collectUniqueDiagnostics(diagnostics).slice(0, SHOWN_MESSAGES)
      items.push({ ...base('diagnostics:'), kind: 'mission_diagnostics', messages, count: diagnostics.length })
    }
    if (aside.has(event) || SILENT.has(event.event) || isReport(event)) continue
    const completed = ends.get(event)
    const told = event.event === 'complete' ? withResolution(event, run) : event
    items.push({ ...base(), kind: 'mission', event: told, ...state, ...(completed && { completed }) })
  }
  return items
}

export const isRunnerNoteItem = (item: MissionFeedItem) => item.kind === 'mission' && isRunnerNote(item.event)
