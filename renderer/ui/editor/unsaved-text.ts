/** A text that was typed and is not stored yet, with the stored text that it started from. */
export interface UnsavedText {
  text: string
  base: string
}

const nameOf = (key: string) => `quillon.draft.${key}`

/** Outlives a reload of the window. */
export function keepUnsavedText(key: string, unsaved: UnsavedText | null) {
  try {
    if (unsaved) sessionStorage.setItem(nameOf(key), JSON.stringify(unsaved))
    else sessionStorage.removeItem(nameOf(key))
  } catch {
    // Full or switched off: the text lives as long as the page.
  }
}

/** What was left unsaved under this key, for the screen that now shows its record again. */
export function readUnsavedText(key: string): UnsavedText | null {
  try {
    const { text, base } = JSON.parse(sessionStorage.getItem(nameOf(key)) ?? '{}') as Partial<UnsavedText>
    return typeof text === 'string' && typeof base === 'string' ? { text, base } : null
  } catch {
    return null
  }
}
