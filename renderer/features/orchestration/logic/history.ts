/*
 * Picks the events to show and finds a label and texts for each. Kinds are matched against a fixed
 * list, so an unfamiliar one still gets a general label. Payload values are unknown data and count
 * only when they are text.
 */
import type { OrchestrationEvent, OrchestrationQuestion } from '../../../api/orchestration.ts'

const ORCHESTRATION_EVENT_KINDS = [
  'started',
  'paused',
  'resumed',
  'cancelled',
  'question_created',
  'question_answered',
  'card_submitted',
  'milestone_approved',
  'milestone_rejected',
  'card_assigned',
  'card_dispatched',
  'card_reviewed',
  'assumption_recorded',
  'mission_terminal',
  'human_assignment_changed',
  'card_changed',
  'waiting_input',
  'decision_requested',
  'completed',
  'no_progress',
] as const

const SHOWN_EVENTS = 50

export const eventLabelKey = (kind: string) =>
  `orchestration.event.${ORCHESTRATION_EVENT_KINDS.find((known) => known === kind) ?? 'updated'}` as const

/** The newest first, and the one that somebody came for however old it is. */
export const shownEvents = (events: readonly OrchestrationEvent[], wantedId?: string) =>
  events.toReversed().filter(({ id }, at) => at < SHOWN_EVENTS || id === wantedId)

/**
 * Blank text counts as none, but other text comes back untrimmed.
 */
const asText = (value: unknown) => (typeof value === 'string' && value.trim() ? value : undefined)

/** What an event has to tell beside its kind. */
export function contentOf({ kind, payload }: OrchestrationEvent, questions: readonly OrchestrationQuestion[]) {
  const question = kind === 'question_answered' ? questions.find(({ id }) => id === payload['questionId']) : undefined
  // The payload's answer goes first; the question's own fills in when that is missing or blank.
  const answer = kind === 'question_answered' ? (asText(payload['answer']) ?? question?.answer) : undefined
  // A found question already gives the title, so a note is sought only without one.
  const note = question ? undefined : asText(payload['summary'] ?? payload['title'] ?? payload['details'])
  return { title: question?.title, answer, note: note === answer ? undefined : note }
}

/** Seconds would only make the list longer. */
export const EVENT_TIME = { day: 'numeric', month: 'short', hour: 'numeric', minute: '2-digit' } as const
