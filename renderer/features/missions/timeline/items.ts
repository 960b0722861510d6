/*
 * Turns the raw events of a mission into the entries that the timeline draws, in one pass over the
 * events that remain once mirrored ones are gone. Runner chatter and diagnostics are gathered
 * first, so that each group can become one summary at the place of its first event. Step starts
 * are joined with their ends through `pairSteps`. What is left becomes a phase or a terminal
 * entry.
 */
import type { MissionEvent } from '../../../api/missions.ts'
import type { EventData } from '../logic/activity-text.ts'
import {
  collectUniqueDiagnostics,
  isRunnerChatterEvent,
  isRunnerDiagnosticEvent,
  pairSteps,
  withoutMirroredEvents,
} from '../logic/progress-events.ts'

export type TimelineItem =
  | { type: 'phase' | 'terminal'; event: string; data: EventData }
  | { type: 'step'; event: 'step' | 'step_running'; data: EventData; completed?: { success: boolean; error: string } }

const MESSAGE_LENGTH = 220

/** What a run tells, in its order. Chatter and complaints of its tool are each one entry where they began. */
export function buildTimelineItems(all: readonly MissionEvent[]): TimelineItem[] {
  const events = withoutMirroredEvents(all)
  const chatter = events.filter(isRunnerChatterEvent)
  const diagnostics = events.filter(isRunnerDiagnosticEvent)
  // Membership goes by object identity, so the set must be built from the same event objects that
  // the loop walks through.
  const aside = new Set([...chatter, ...diagnostics])
  const ends = pairSteps(events)
  const items: TimelineItem[] = []
  for (const entry of events) {
    const { event, data } = entry
    // With no chatter `chatter[0]` is undefined and never equals an entry, so no empty summary
    // appears. The same holds for diagnostics.
    if (entry === chatter[0])
      items.push({ type: 'phase', event: 'codex_internal_activity', data: { count: chatter.length } })
    if (entry === diagnostics[0]) {
      const messages = collectUniqueDiagnostics(diagnostics, MESSAGE_LENGTH)
      const counts = { count: diagnostics.length, uniqueCount: messages.length }
      items.push({ type: 'phase', event: 'codex_diagnostics', data: { ...counts, messages } })
    }
    // This must come after the two summaries, since the first event of each group is itself in
    // `aside`. A completion is told by its start, so one without a start leaves no entry.
    if (aside.has(entry) || event === 'step_completed') continue
    if (event === 'step_started') {
      const end = ends.get(entry)
      const error = end?.data['error']
      // A step without an end stays `step_running`. An error that is not a string becomes an empty
      // one.
      const completed = end && { success: Boolean(end.data['success']), error: typeof error === 'string' ? error : '' }
      items.push(
        completed ? { type: 'step', event: 'step', data, completed } : { type: 'step', event: 'step_running', data },
      )
    } else if (event === 'complete' || event === 'error') {
      const last = items.at(-1)
      // Only a `complete` directly after an equal `complete` is dropped. Equality is that of the
      // JSON text, so the order of keys matters; errors are kept even when repeated.
      const isRepeat =
        event === 'complete' && last?.event === event && JSON.stringify(last.data) === JSON.stringify(data)
      if (!isRepeat) items.push({ type: 'terminal', event, data })
    } else items.push({ type: 'phase', event, data })
  }
  return items
}

export const isNoteItem = ({ event }: TimelineItem) => event === 'codex_event' || event === 'local_runner_event'
