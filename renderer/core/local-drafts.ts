const areaOf = (area: 'session' | 'local') => (area === 'session' ? sessionStorage : localStorage)

/**
 * A small value that outlives a reload of the window (`session`) or a restart (`local`); null when there is none that
 * `isValid` knows, such as one of an older version.
 */
export function readLocalDraft<Value>(
  area: 'session' | 'local',
  key: string,
  isValid: (value: unknown) => value is Value,
): Value | null {
  try {
    const value: unknown = JSON.parse(areaOf(area).getItem(key) ?? 'null')
    return isValid(value) ? value : null
  } catch {
    return null
  }
}

/** Null takes it away. Answers whether it is kept: without room it lives as long as the page. */
export function writeLocalDraft(area: 'session' | 'local', key: string, value: unknown): boolean {
  try {
    if (value === null) areaOf(area).removeItem(key)
    else areaOf(area).setItem(key, JSON.stringify(value))
    return true
  } catch {
    return false
  }
}
