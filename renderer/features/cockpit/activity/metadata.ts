/*
 * Reads the loosely typed details of an event, which may be missing or hold anything. Values come
 * out as trimmed text, with the empty string for absent, and the target id and status change are
 * built on that.
 */
import type { CockpitEvent } from '../../../api/pilotage-records.ts'

type Metadata = Readonly<Record<string, unknown>>

export const eventMetadata = ({ metadata }: Pick<CockpitEvent, 'metadata'>): Metadata =>
  typeof metadata === 'object' && metadata !== null && !Array.isArray(metadata) ? metadata : {}

/**
 * Numbers and booleans become text, so 0 gives "0" and counts as present; null, lists and objects
 * give the empty string.
 */
export function metadataString(metadata: Metadata, key: string): string {
  const value = metadata[key]
  if (typeof value === 'string') return value.trim()
  return typeof value === 'number' || typeof value === 'boolean' ? String(value) : ''
}

/**
 * Earlier keys win, and a blank value is passed over as if its key were missing.
 */
export const firstMetadataString = (metadata: Metadata, keys: readonly string[]) =>
  keys.map((key) => metadataString(metadata, key)).find(Boolean) ?? ''

const TARGET_KEYS = new Map<string, readonly string[]>([
  ['mission', ['cockpitMissionId', 'missionId']],
  ['todo', ['todoId']],
  ['decision', ['decisionId']],
  ['agent', ['agentId']],
  ['proposal', ['proposalId']],
])

/** The id of what an event is about. Older events have it among their details. */
export const resolveEventTargetId = (event: CockpitEvent) =>
  event.targetId?.trim() || firstMetadataString(eventMetadata(event), TARGET_KEYS.get(event.targetType) ?? []) || null

/** The statuses between which something moved, where both are known. */
export function statusChangeOf(event: CockpitEvent) {
  if (event.eventType !== 'mission_status_changed') return null
  const metadata = eventMetadata(event)
  const from = firstMetadataString(metadata, ['fromStatus', 'from'])
  const to = firstMetadataString(metadata, ['toStatus', 'to'])
  // One status alone is no use to a reader, so half a change counts as none.
  return from && to ? { from, to } : null
}
