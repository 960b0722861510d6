/*
 * Reads and writes the mindmap part of a scope's settings, where cards that were moved by hand
 * have their places. The reading side takes the stored value as unknown and checks its version and
 * each point; the writing side copies what else is there and stamps the current version.
 */
import type { ScopeView } from '../../../../api/scopes.ts'
import type { Point, Positions } from './layout.ts'

type Settings = ScopeView['settings']

/** Positions of older layouts mean something else. */
const LAYOUT_VERSION = 5

const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value)
const isPoint = (value: unknown): value is Point =>
  isRecord(value) && Number.isFinite(value['x']) && Number.isFinite(value['y'])

/** Where people have put cards themselves. */
export function readMindmapPositions(settings: Settings | undefined): Positions {
  const mindmap: unknown = settings?.mindmap
  if (!isRecord(mindmap) || mindmap['layoutVersion'] !== LAYOUT_VERSION) return new Map()
  const positions = mindmap['positions']
  return new Map(
    Object.entries(isRecord(positions) ? positions : {}).filter((entry): entry is [string, Point] => isPoint(entry[1])),
  )
}

/** Everything else in the settings stays as others have left it. */
export function withMindmapPositions(settings: Settings | undefined, positions: Positions): Settings {
  const before: unknown = settings?.mindmap
  // The two own keys come last so that they win over stored ones; spreading false adds nothing.
  const mindmap = {
    ...(isRecord(before) && before),
    layoutVersion: LAYOUT_VERSION,
    positions: Object.fromEntries(positions),
  }
  return { ...settings, mindmap }
}
