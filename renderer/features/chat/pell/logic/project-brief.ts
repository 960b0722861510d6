/**
 * Finds a project's name and description in free text by patterns alone. `extractProjectFromBrief`
 * first puts the brief on one line, `findName` tries its clues from the clearest to the vaguest,
 * and `deriveProjectDescription` then removes the naming phrase with that very name. Both use the
 * same naming phrases, so a new one serves both.
 */
const PELL_PROJECT_NAME_MAX = 80
const PELL_PROJECT_DESCRIPTION_MAX = 2000

/** What people write before the name of a project. */
const PELL_NAMING_PATTERNS = [
  String.raw`il\s+s['’]appellera\s+`,
  String.raw`il\s+s['’]appelle\s+`,
  String.raw`(?:le\s+projet\s+)?s['’]appellera\s+`,
  String.raw`(?:it\s+will\s+be\s+)?called\s+`,
  String.raw`(?:it\s+is\s+)?named\s+`,
  String.raw`nom(?:\s+du\s+projet)?\s*[:–—-]\s*`,
]
const [OPENING, CLOSING] = ['["«“]', '["»”]']
/**
 * `\b` knows only ASCII letters and would see the word `la` in `laïque`. This needs the `u` flag
 * wherever it is used.
 */
const WORD_END = String.raw`(?![\p{L}\p{N}_])`

const CLAUSE_END = new RegExp(String.raw`\s*[,;]|\s+(?:et|and|qui|that|which)${WORD_END}`, 'iu')
const ARTICLE = new RegExp(`^(?:il|le|la|les|un|une|des|the|a|an|this|ce|cet|cette)${WORD_END}`, 'iu')
const QUOTED = new RegExp(`${OPENING}([^"»”]{2,${PELL_PROJECT_NAME_MAX}})${CLOSING}`)
/**
 * Two or more capitalised words in a row: `Customer Portal` fits, `Nova` alone doesn't.
 */
const CAPITALS = /\b[A-Z][A-Za-z0-9]+(?:\s+[A-Z][A-Za-z0-9]+)+\b/g
const MOST_WORDS = 5

const collapse = (text: string) => text.replaceAll(/\s+/g, ' ').trim()
const cut = (text: string, most: number) => collapse(text).slice(0, most).trim()
const stripQuotes = (text: string) =>
  text
    .replace(/^["«“]+/, '')
    .replace(/["»”]+$/, '')
    .trim()
const firstClause = (text: string) => stripQuotes(collapse(text.split(CLAUSE_END, 1)[0] ?? ''))
/**
 * What begins with an article, like `le projet X`, describes rather than names.
 */
const isName = (text: string) => text.length >= 2 && text.length <= PELL_PROJECT_NAME_MAX && !ARTICLE.test(text)

function findName(brief: string): string | undefined {
  // The order of the phrases decides, not their place in the brief. A phrase followed by no fit
  // name passes on to the next.
  for (const phrase of PELL_NAMING_PATTERNS) {
    const found = new RegExp(phrase, 'i').exec(brief)
    const name = found && firstClause(brief.slice(found.index + found[0].length))
    if (name && isName(name)) return name
  }
  const quoted = collapse(QUOTED.exec(brief)?.[1] ?? '')
  if (isName(quoted)) return quoted
  // The longest run wins; of equal ones, the first.
  const [longest] = (brief.match(CAPITALS) ?? []).filter(isName).toSorted((one, other) => other.length - one.length)
  if (longest) return longest
  const title = firstClause(brief.split(/\s*[:–—-]\s*/, 1)[0] ?? '')
  return isName(title) && title.split(' ').length <= MOST_WORDS ? title : undefined
}

/** What a brief says of a project, without the words that only name it. */
function deriveProjectDescription(brief: string, name: string): string {
  const whole = collapse(brief)
  // The name is escaped, or the `+` and brackets of `C++ (test)` would act as pattern signs.
  const named = String.raw`${OPENING}?\s*${name.replaceAll(/[$()*+.?[\\\]^{|}]/g, String.raw`\$&`)}\s*${CLOSING}?\s*`
  let text = whole
  for (const phrase of PELL_NAMING_PATTERNS)
    text = text.replace(new RegExp(String.raw`^${phrase}${named},?\s*`, 'i'), '')
  text = text
    .replace(new RegExp(String.raw`^${named}[,:–—-]\s*`, 'i'), '')
    .replace(/^(?:et|and|qui)\s+/i, '')
    .replaceAll(/(?<![\p{L}\p{N}_])ia(?![\p{L}\p{N}_])/giu, 'IA')
  const said = collapse(text)
  // `Called Nova` leaves nothing once the name is gone, so the brief itself is the description.
  if (!said) return cut(whole, PELL_PROJECT_DESCRIPTION_MAX)
  const sentence = said.charAt(0).toUpperCase() + said.slice(1)
  return cut(/[.!?…]$/.test(sentence) ? sentence : `${sentence}.`, PELL_PROJECT_DESCRIPTION_MAX)
}

/** Finds a name and a description in what somebody wrote about a project, in French or English. */
export function extractProjectFromBrief(brief: string, fallbackName: string) {
  const whole = collapse(brief)
  const name = cut(findName(whole) ?? fallbackName, PELL_PROJECT_NAME_MAX)
  return { name, description: deriveProjectDescription(whole, name) }
}
