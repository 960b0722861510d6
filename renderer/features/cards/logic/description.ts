/** The sections that people and assistants divide a description into. French ones are known without their accents. */
const DESCRIPTION_SECTION_HEADINGS = [
  'goal',
  'objective',
  'objectives',
  'context',
  'scope',
  'v1 scope',
  'acceptance criteria',
  'notes',
  'risks',
  'deliverables',
  'but',
  'objectif',
  'objectifs',
  'contexte',
  'perimetre',
  "criteres d'acceptation",
  'livrables',
  'risques',
]
const SECTIONS = DESCRIPTION_SECTION_HEADINGS.join('|')
const SECTION_HEADING = new RegExp(String.raw`\s?(?<!\S)#{1,6}\s+(${SECTIONS})(?:\s*:\s*|\s+)`, 'gi')
const HEADING_LINE = /^ {0,3}#{1,6}\s+(.+)$/gm
const STARTS_WITH_SECTION = new RegExp(String.raw`^#{1,6}\s+(?:${SECTIONS})\b`, 'i')
const SECTION_LINE = new RegExp(String.raw`^ {0,3}#{1,6}\s+(?:${SECTIONS})\b`, 'gim')
const FURTHER_HEADING = /\s#{1,6}\s/
const INLINE_HEADING = /(^|\s)(#{2,6})(\s+)(?=\p{L})/u

const withoutGaps = (text: string) => text.replace(/\n{3,}/g, '\n\n').trim()

/** A description whose headings are lines in bold, for places that are too small for headings. */
export function normalizeCardDescription(description: string): string {
  const text = withoutGaps(
    description.replace(/\r\n?/g, '\n').replaceAll('\t', ' ').replace(/ {2,}/g, ' ').replace(/ +$/gm, ''),
  )
  const withSections = text.replace(SECTION_HEADING, (_, heading: string, at: number) =>
    at === 0 ? `**${heading}**\n\n` : `\n\n**${heading}**\n\n`,
  )
  return withoutGaps(withSections.replace(HEADING_LINE, (_, heading: string) => `**${heading.trim()}**`))
}

/** The same for descriptions that are divided into known sections; any other stays as it was written. */
export function normalizeIfStructured(description: string): string {
  const text = description.trim()
  if (!STARTS_WITH_SECTION.test(text)) return description
  const isStructured = /[\r\n]/.test(text) ? (text.match(SECTION_LINE)?.length ?? 0) >= 2 : FURTHER_HEADING.test(text)
  return isStructured ? normalizeCardDescription(description) : description
}

/** Where the sentence after an inline heading begins: at the first capital among its second to ninth words. */
function headingEnd(text: string): number | undefined {
  const words = [...text.matchAll(/\S+/g)].slice(1, 9)
  return words.find(([word]) => /^\p{Lu}/u.test(word))?.index
}

/** Gives the headings that stand within a single line their own lines. */
export function splitInlineHeadings(text: string): string {
  if (/[\r\n]/.test(text) || !INLINE_HEADING.test(text)) return text
  let [before, rest] = ['', text]
  for (let found = INLINE_HEADING.exec(rest); found; found = INLINE_HEADING.exec(rest)) {
    const [marker, , signs] = found
    const start = found.index + marker.length
    const after = rest.slice(start)
    const end = headingEnd(after)
    if (end === undefined) before += rest.slice(0, start)
    else {
      const lead = rest.slice(0, found.index).trimEnd()
      before += `${lead && `${lead}\n\n`}${signs} ${after.slice(0, end).trimEnd()}\n\n`
    }
    rest = after.slice(end ?? 0)
  }
  return (before + rest).trim()
}
