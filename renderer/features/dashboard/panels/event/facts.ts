import type { CockpitEvent } from '../../../../api/pilotage-records.ts'
import { text, textFor } from '../../../../core/i18n.ts'
import type { Hue } from '../../../../ui/format/hues.ts'
import { eventMetadata, eventSummaryText, firstMetadataString, metadataString } from '../../../cockpit/public.ts'

/** The first that an event's type begins with. */
const EVENT_CATEGORY_PREFIXES = [
  'mission_document',
  'standing_order',
  'agent_mission',
  'todo',
  'decision',
  'mission',
  'agent',
  'sprint',
  'proposal',
  'dependency',
  'batch',
]

export function eventCategoryLabel(eventType: string): string {
  const prefix = EVENT_CATEGORY_PREFIXES.find((one) => eventType?.startsWith(`${one}_`)) ?? 'other'
  const category = prefix === 'agent_mission' ? 'mission' : prefix
  return textFor(`cockpit.event.category.${category}`, category.replaceAll('_', ' '))
}

/** How an event is to be taken. The feed colours them by what they are about. */
const EVENT_TONES: Partial<Record<string, Hue>> = {
  mission_created: 'blue',
  mission_status_changed: 'amber',
  mission_blocked: 'rose',
  assignee_added: 'blue',
  decision_validated: 'emerald',
  proposal_created: 'amber',
  proposal_reviewed: 'amber',
  agent_started: 'blue',
  agent_launched: 'blue',
  agent_completed: 'emerald',
  agent_mission_completed: 'emerald',
  agent_failed: 'rose',
  agent_mission_failed: 'rose',
}
export const eventTone = (eventType: string): Hue => EVENT_TONES[eventType] ?? 'slate'

/** Who did what: the feed's summaries go on from the name. */
export const eventSentence = (event: CockpitEvent) =>
  `${event.actorName?.trim() || text('cockpit.activity.system')} ${eventSummaryText(event)}`

export const isProposalEvent = ({ eventType }: CockpitEvent) =>
  eventType === 'proposal_created' || eventType === 'proposal_reviewed'

export const proposalIdOf = (event: CockpitEvent) =>
  event.targetId?.trim() || metadataString(eventMetadata(event), 'proposalId')

/** What the tool gets, as the event keeps it: an object where it can be read as one. */
export function parseInputPreview(preview: string): unknown {
  const words = preview.trim()
  if (!words) return undefined
  try {
    const parsed: unknown = JSON.parse(words)
    return typeof parsed === 'object' && parsed !== null && !Array.isArray(parsed) ? parsed : words
  } catch {
    return words
  }
}

/** Where the card and the project of an event are to be found. Whoever wrote the event chose these ids. */
export function placesOf(event: CockpitEvent, wsBase: string) {
  const metadata = eventMetadata(event)
  const [projectId, cardId] = ['projectId', 'cardId'].map((key) => encodeURIComponent(metadataString(metadata, key)))
  const project = projectId ? `${wsBase}/projects/${projectId}` : null
  return {
    project,
    card: project && cardId ? `${project}?card=${cardId}&panel=attention` : null,
    cardTitle: firstMetadataString(metadata, ['cardTitle', 'title']),
    missionId: firstMetadataString(metadata, ['cockpitMissionId', 'missionId']),
  }
}
