/** The sections of a report are known by their titles, in both languages and without accents. */

const withoutAccents = (text: string) => text.normalize('NFD').replace(/\p{M}/gu, '')

/**
 * Gives the form in which titles are compared: 'Fichiers modifiés (3) :' becomes 'fichiers
 * modifies 3'. NFD splits accents from their letters so that they can be dropped, and other marks
 * turn into spaces rather than vanish, which keeps words apart.
 */
export const normalizeReportTitle = (title: string) =>
  withoutAccents(title)
    .toLowerCase()
    .replace(/[:：]\s*$/, '')
    .replace(/[^\p{L}\p{N}\s]/gu, ' ')
    .replace(/\s+/g, ' ')
    .trim()

/**
 * Keeps punctuation, unlike normalizeReportTitle, because the patterns that read folded text rely
 * on signs such as apostrophes and colons.
 */
export const foldReportText = (text: string) => withoutAccents(text).toLowerCase().replace(/\s+/g, ' ')

/** Words alone, without the marks of a heading, a list, bold text or code. */
export const cleanReportLine = (line: string) =>
  line
    .replace(/^#{1,6}\s+/, '')
    .replace(/^\s*[-*]\s+/, '')
    .replace(/\*\*(.+?)\*\*/g, '$1')
    .replace(/`([^`]+)`/g, '$1')
    .replace(/\s+/g, ' ')
    .trim()

/**
 * Titles in these lists must be written as normalizeReportTitle returns them, in lower case and
 * without accents, or they never match.
 */
const CHANGES_TITLES = [
  'changements',
  'changes',
  'modifications',
  'modifications cles',
  'key changes',
  'key modifications',
]
const CHANGED_FILES_TITLES = ['fichiers modifies', 'changed files', 'modified files']
const VERIFICATION_TITLES = ['verification', 'verifications']
const REMAINING_BLOCKER_TITLES = ['bloquant restant', 'bloquants restants', 'remaining blocker', 'remaining blockers']
/**
 * 'bloquant restant' begins with 'bloquant ', so it passes as a result title too;
 * makeReportSection lets the remaining blocker win.
 */
const RESULT_TITLES = ['resultat', 'result', 'results', 'outcome', 'bloqueurs', 'blockers', 'blocker', 'bloquant']
const DIFF = ['diff resume', 'diff summary']

const isOneOf = (titles: readonly string[]) => (title: string) => {
  const normal = normalizeReportTitle(title)
  // The space after a known title demands a whole word: 'Changes in parser' matches 'changes',
  // 'Changeset' does not.
  return titles.some((known) => normal === known || normal.startsWith(`${known} `))
}
export const isCountedTitle = isOneOf([...CHANGES_TITLES, ...CHANGED_FILES_TITLES])
export const isVerificationTitle = isOneOf(VERIFICATION_TITLES)
export const isRemainingBlockerTitle = isOneOf(REMAINING_BLOCKER_TITLES)
export const isResultTitle = isOneOf(RESULT_TITLES)
const isSectionTitle = isOneOf([
  ...CHANGES_TITLES,
  ...CHANGED_FILES_TITLES,
  ...VERIFICATION_TITLES,
  ...REMAINING_BLOCKER_TITLES,
  ...RESULT_TITLES,
  ...DIFF,
])

/** "Mission completed via Quillon" says nothing about the work. */
export const isMissionBoilerplateTitle = (title: string) =>
  /^mission\b.*\bvia (?:quillon|mcp)\b/.test(normalizeReportTitle(title))

export const isKnownTitle = (title: string) => isSectionTitle(title) || isMissionBoilerplateTitle(title)

export const isLocalMissionLine = (line: string) =>
  /\b(?:a execute la mission locale|executed the local mission)\b/.test(foldReportText(cleanReportLine(line)))

interface Heading {
  title: string
  /** What stands behind the title on its line. */
  rest: string
}

/**
 * Tries the strict forms first. A line that is wholly a heading or wholly bold counts whatever its
 * title, but a title with text or a colon behind it must be known, so ordinary sentences stay
 * text. 'Verification: 2 tests failed' gives that title and the rest '2 tests failed'.
 */
export function parseReportHeading(line: string): Heading | undefined {
  const marked = /^#{1,3}\s+(.*\S)\s*$/.exec(line)
  if (marked) {
    // Drops closing hashes: '### Changed files ###' gives 'Changed files'.
    const title = marked[1]!.replace(/[#\s]+$/, '').trim()
    if (title) return { title, rest: '' }
  }
  // The lookahead stops at the first closing asterisks, so '**a** and **b**' is not taken for one
  // title.
  const bold = /^\*\*((?:(?!\*\*).)+)\*\*\s*$/.exec(line)
  const whole = bold?.[1]?.trim()
  if (whole) return { title: whole, rest: '' }
  const led = /^\*\*((?:(?!\*\*).)+)\*\*\s*[:：]?\s+(\S.*)$/.exec(line)
  if (led && isKnownTitle(led[1]!)) return { title: led[1]!.trim(), rest: led[2]!.trim() }
  const named = /^(?:\*\*((?:(?!\*\*).)+)\*\*|([^:：*]{2,80}))\s*[:：]\s*(.*)$/.exec(line.trim())
  const title = (named?.[1] ?? named?.[2] ?? '').trim()
  return named && title && isKnownTitle(title) ? { title, rest: named[3]!.trim() } : undefined
}
