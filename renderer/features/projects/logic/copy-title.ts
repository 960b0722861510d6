const LONGEST_TITLE = 500

/** The title of a card's copy, cut so that the mark at its end stays. */
export function buildCopyTitle(title: string, untitled: string, copyMark: string): string {
  const suffix = ` (${copyMark})`
  return (title?.trim() || untitled).slice(0, Math.max(0, LONGEST_TITLE - suffix.length)) + suffix
}
