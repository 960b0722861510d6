const SIGNS = [
  /^ {0,3}(?:[-*+]|\d+\.)\s+\S/m,
  /^#{1,6}\s+\S/m,
  /`[^`]+`/,
  /\*\*[^*]+\*\*/,
  /__[^_]+__/,
  /\[[^\]]+\]\([^)]+\)/,
]

/** Agents write markdown when they need it, and plain words otherwise. */
export const looksLikeMarkdown = (text: string) => SIGNS.some((sign) => sign.test(text))
