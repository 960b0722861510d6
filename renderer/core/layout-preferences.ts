import { CLIENT_STORAGE_REGISTRY, storageEntryMatches, type ClientStorageEntry } from './kept-keys.ts'

/** How much of a person's own arrangement this computer keeps, by the part of the program that it is about. */
export interface LayoutPreferenceReport {
  schemaVersion: 1
  total: number
  groups: { id: string; count: number }[]
}

const listeners = new Set<() => void>()

/** For what shows an arrangement: it goes back to the usual one too, or it would write the old one down again. */
export function onLayoutReset(listener: () => void) {
  listeners.add(listener)
  return () => void listeners.delete(listener)
}

const entries: readonly ClientStorageEntry[] = CLIENT_STORAGE_REGISTRY
const resettableLayoutEntries = entries.filter(
  ({ area, category, resettableByLayoutReset }) =>
    area === 'localStorage' && category === 'layout' && resettableByLayoutReset,
)

/** None where the browser keeps nothing. */
function listStorageKeys(): string[] {
  try {
    return Array.from({ length: localStorage.length }, (_, at) => localStorage.key(at)).filter((key) => key !== null)
  } catch {
    return []
  }
}

export function countLayoutPreferences(): LayoutPreferenceReport {
  const keys = listStorageKeys()
  const groups = resettableLayoutEntries
    .map((entry) => ({ id: entry.id, count: keys.filter((key) => storageEntryMatches(entry, key)).length }))
    .filter(({ count }) => count > 0)
  return { schemaVersion: 1, total: groups.reduce((sum, { count }) => sum + count, 0), groups }
}

/** Puts the arrangement back to the usual one, and tells what there was. */
export function resetLayoutPreferences(): LayoutPreferenceReport {
  const report = countLayoutPreferences()
  for (const key of listStorageKeys())
    if (resettableLayoutEntries.some((entry) => storageEntryMatches(entry, key))) localStorage.removeItem(key)
  for (const listener of listeners) listener()
  return report
}
