/*
 * Puts an event into one line of text. It first tries to build the sentence from the type and the
 * details, and falls back on the summary stored with the event when they don't suffice. The
 * builder signals that with null, so a branch that lacks a value gives up instead of showing a
 * sentence with a gap. When the statuses are drawn beside the line, both ways leave them out.
 */
import type { CockpitEvent } from '../../../api/pilotage-records.ts'
import { text, textFor } from '../../../core/i18n.ts'
import type { TextKey } from '../../../core/texts.ts'
import { getToolDisplayName } from '../../../ui/approval/tool-name.ts'
import { eventMetadata, firstMetadataString, metadataString, statusChangeOf } from './metadata.ts'

/**
 * In order of preference: an objective is taken before a label, a title or a name.
 */
const EVENT_NAME_METADATA_KEYS = ['objective', 'label', 'title', 'name']

/** What is said of something by its name. */
const NAMED = new Set(
  `sprint_created sprint_updated sprint_started sprint_completed sprint_deleted priority_created priority_updated
  priority_deleted mission_created mission_updated mission_status_changed mission_trashed mission_restored mission_purged
  mission_deleted todo_created todo_updated todo_completed todo_deleted decision_created decision_updated
  decision_validated decision_deleted mission_document_created mission_document_updated assignee_added assignee_removed
  agent_launched standing_order_created standing_order_deleted standing_order_triggered standing_order_skipped
  standing_order_failed`.split(/\s+/),
)
/**
 * These sentences need no name, so they work even when the event has no details.
 */
const NAMELESS = new Set(
  `agent_mission_completed agent_mission_cancelled agent_mission_failed agent_mission_blocked agent_mission_impossible
  agent_mission_needs_input agent_mission_partial dependency_removed`.split(/\s+/),
)

/** Older agents wrote these without accents. */
const STORED_SUMMARY_ACCENTS = new Map([
  ['Agent a termine la mission', 'Agent a terminé la mission'],
  ['Agent a annule la mission', 'Agent a annulé la mission'],
  ['Agent a echoue sur la mission', 'Agent a échoué sur la mission'],
  ["Agent a atteint la limite d'etapes sur la mission", "Agent a atteint la limite d'étapes sur la mission"],
  ['Agent a identifie un blocage sur la mission', 'Agent a identifié un blocage sur la mission'],
  ['Agent attend une reponse humaine sur la mission', 'Agent attend une réponse humaine sur la mission'],
  ["Agent a conclu que la mission est impossible en l'etat", "Agent a conclu que la mission est impossible en l'état"],
])

/**
 * The fallback for in_progress is "in progress".
 */
export const cockpitStatusLabel = (status: string) => textFor(`cockpit.status.${status}`, status?.replaceAll('_', ' '))

/**
 * Each run of dots, colons, underscores and hyphens becomes one underscore to form the key:
 * files.read-all looks under files_read_all.
 */
export const toolProposalLabel = (toolId: string) =>
  textFor(`team.create.toolLabels.${toolId.replaceAll(/[.:_-]+/g, '_')}`, getToolDisplayName(toolId))

/**
 * The cast switches off the check of the key, so a type added to the sets above also needs its
 * text under cockpit.eventSummary.
 */
const say = (type: string, values?: Record<string, string>) => text(`cockpit.eventSummary.${type}` as TextKey, values)

/** What happened, in the reader's language; null where an event says too little for that. */
function typedEventSummary(event: CockpitEvent, isBesideStatuses: boolean): string | null {
  const { eventType: type } = event
  const metadata = eventMetadata(event)
  const read = (key: string) => metadataString(metadata, key)
  if (type?.startsWith('batch_')) {
    // Without an action among the details, the rest of the type serves: batch_status_change gives
    // status_change, told as "status change".
    const action = read('action') || type.slice('batch_'.length)
    const entityType = read('entityType')
    return action && entityType ? say('batch', { action: action.replaceAll('_', ' '), entityType }) : null
  }
  if (NAMELESS.has(type)) {
    // The runtime status splits two of these types further: waiting for an approval is told apart
    // from other input, and a spent budget from other partial results.
    const state = read('runtimeStatus')
    if (type === 'agent_mission_needs_input' && state === 'awaiting_approval')
      return say('agent_mission_needs_approval')
    return say(type === 'agent_mission_partial' && state === 'budget_exhausted' ? 'agent_mission_budget' : type)
  }
  if (NAMED.has(type)) {
    const name = firstMetadataString(metadata, EVENT_NAME_METADATA_KEYS)
    // Without a name the stored summary speaks instead.
    if (!name) return null
    if (type === 'mission_status_changed') {
      const change = statusChangeOf(event)
      // If either status is unknown, the move is told as a plain update, since the full sentence
      // needs both.
      if (!change) return say('mission_updated', { name })
      if (isBesideStatuses) return say('mission_moved', { name })
      return say(type, { name, from: cockpitStatusLabel(change.from), to: cockpitStatusLabel(change.to) })
    }
    if (type !== 'standing_order_failed') return say(type, { name })
    // The reason is a code among the details; the general error text is the fallback for it.
    const reason = textFor(
      `cockpit.standingOrders.failure.${read('reason')}`,
      text('cockpit.standingOrders.failure.error'),
    )
    return say(type, { name, reason })
  }
  const agent = read('agentName')
  // Stays empty without a proposal type, which makes both proposal cases below give null.
  const tool = read('proposalType') && toolProposalLabel(read('proposalType'))
  switch (type) {
    case 'dependency_added': {
      const [blocking, blocked] = [read('blockingObjective'), read('blockedObjective')]
      return blocking && blocked ? say(type, { blocking, blocked }) : null
    }
    case 'agent_status_changed':
      return agent && read('status') ? say(type, { name: agent, status: cockpitStatusLabel(read('status')) }) : null
    case 'agent_autonomy_changed': {
      const mode = read('autonomyMode')
      return agent && mode ? say(type, { name: agent, mode: textFor(`agent.autonomy.${mode}`, mode) }) : null
    }
    case 'proposal_created':
      return tool ? say(type, { tool }) : null
    case 'proposal_reviewed': {
      const outcome = read('outcome')
      // Only these two outcomes have a sentence; another one leaves the event to its stored
      // summary.
      return tool && (outcome === 'approved' || outcome === 'rejected') ? say(`proposal_${outcome}`, { tool }) : null
    }
    default:
      return null
  }
}

/**
 * Needs a colon before the statuses, so "Look at a → b" stays as it is. The g flag is required,
 * because replaceAll throws on a pattern without it.
 */
const ARROW = /\s*:\s*\w[\w ]*→\s*\w[\w ]*/g
/** "Release" of "Release: in_progress → done". */
export const stripStatusArrow = (summary: string) => summary.replaceAll(ARROW, '').trim()

/** One line on what happened. The statuses between which something moved are left out where they stand beside it. */
export function eventSummaryText(event: CockpitEvent, isBesideStatuses = false): string {
  const typed = typedEventSummary(event, isBesideStatuses)
  if (typed) return typed
  const stored = event.summary?.trim() ?? ''
  // The stored sentence may name the statuses itself, so they are cut here too, to keep them from
  // showing twice.
  if (isBesideStatuses) return stripStatusArrow(stored)
  // Runs of spaces shrink to one for the lookup only. The whole sentence must match; otherwise the
  // stored text is returned with its inner spacing as it was, or empty if there is none.
  return STORED_SUMMARY_ACCENTS.get(stored.replaceAll(/\s+/g, ' ')) ?? stored
}
