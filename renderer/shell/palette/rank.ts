import { sectionPriority, type PaletteEntry, type PaletteSection } from './entries.ts'
import { scoreLetters } from './fuzzy.ts'

/** How well a row answers; its name counts most. Null when nothing of it does. */
function matchScore({ label, keywords, breadcrumb, isGrave }: PaletteEntry, search: string) {
  if (isGrave && (search.length < 3 || !` ${label.toLowerCase()} ${keywords}`.includes(` ${search}`))) return null
  const name = scoreLetters(search, (label ?? '').toLowerCase())
  const words = scoreLetters(search, keywords)
  const place = breadcrumb === undefined ? null : scoreLetters(search, breadcrumb.toLowerCase())
  if (name === null && words === null && place === null) return null
  return Math.max(name ?? 0, 0.8 * (words ?? 0), 0.6 * (place ?? 0))
}

/** The rows that answer a search, the best first; without one all rows, by their section. */
export function rankEntries(entries: readonly PaletteEntry[], search: string): PaletteEntry[] {
  if (!search) return entries.toSorted((a, b) => sectionPriority(a) - sectionPriority(b))
  const found: { entry: PaletteEntry; score: number }[] = []
  for (const entry of entries) {
    const score = matchScore(entry, search)
    if (score !== null) found.push({ entry, score })
  }
  return found
    .sort((a, b) => b.score - a.score || sectionPriority(a.entry) - sectionPriority(b.entry))
    .map(({ entry }) => entry)
}

export interface PaletteGroup {
  section: PaletteSection
  entries: PaletteEntry[]
}

/** The sections in the order of their best rows. */
export function groupEntries(ranked: readonly PaletteEntry[]): PaletteGroup[] {
  const groups = new Map<PaletteSection, PaletteEntry[]>()
  for (const entry of ranked) {
    const group = groups.get(entry.section)
    if (group) group.push(entry)
    else groups.set(entry.section, [entry])
  }
  return [...groups].map(([section, entries]) => ({ section, entries }))
}
