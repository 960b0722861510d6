import { priorityOf, type PaletteEntry, type PaletteSection } from './entries.ts'
import { fuzzyMatch } from './fuzzy.ts'

export interface RankedEntry extends PaletteEntry {
  /** The letters of the label that matched. */
  labelIndices: readonly number[]
}

const NONE: readonly number[] = []

/** How well a row answers; its name counts most. */
function scoreOf({ label, keywords, breadcrumb }: PaletteEntry, search: string) {
  const name = fuzzyMatch(search, label)
  const words = fuzzyMatch(search, keywords)
  const place = breadcrumb === undefined ? null : fuzzyMatch(search, breadcrumb)
  if (!name && !words && !place) return null
  const score = Math.max(name?.score ?? 0, 0.8 * (words?.score ?? 0), 0.6 * (place?.score ?? 0))
  return { score, labelIndices: name?.indices ?? NONE }
}

/** The rows that answer a search, the best first; without one all rows, by their section. */
export function rankEntries(entries: readonly PaletteEntry[], search: string): RankedEntry[] {
  if (!search)
    return entries.toSorted((a, b) => priorityOf(a) - priorityOf(b)).map((entry) => ({ ...entry, labelIndices: NONE }))
  const found: { entry: PaletteEntry; score: number; labelIndices: readonly number[] }[] = []
  for (const entry of entries) {
    const match = scoreOf(entry, search)
    if (match) found.push({ entry, ...match })
  }
  return found
    .toSorted((a, b) => b.score - a.score || priorityOf(a.entry) - priorityOf(b.entry))
    .map(({ entry, labelIndices }) => ({ ...entry, labelIndices }))
}

export interface PaletteGroup {
  section: PaletteSection
  entries: RankedEntry[]
}

/** The sections in the order of their best rows. */
export function groupEntries(ranked: readonly RankedEntry[]): PaletteGroup[] {
  const groups = new Map<PaletteSection, RankedEntry[]>()
  for (const entry of ranked) {
    const group = groups.get(entry.section)
    if (group) group.push(entry)
    else groups.set(entry.section, [entry])
  }
  return [...groups].map(([section, entries]) => ({ section, entries }))
}
