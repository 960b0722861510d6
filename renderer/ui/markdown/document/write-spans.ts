import { escaped, type Care } from './escape.ts'
import type { Span, Wrapping } from './spans.ts'

const SIGNS: Record<Wrapping, string | null> = { bold: '**', italic: '*', strike: '~~', underline: null }
/** Said as HTML where the signs would not count, such as at a quote mark in the middle of a word. */
export const TAGS: Record<Wrapping, string> = { bold: 'strong', italic: 'em', strike: 'del', underline: 'u' }

export interface Place {
  care: Care
  /** A cell or a heading: its text stands on one line. */
  isLine?: boolean
  isCell?: boolean
}

function codeOf(text: string, { isCell }: Place) {
  // No cell can hold this as code: its end would be read as the cell's.
  if (isCell && text.includes(String.raw`\|`)) return escaped(text, 2, false)
  const runs = new Set(Array.from(text.matchAll(/`+/g), ([run]) => run.length))
  let length = 1
  while (runs.has(length)) length++
  const fence = '`'.repeat(length)
  const needsSpace = /^`|`$/.test(text) || (/^ .* $/s.test(text) && text.trim() !== '')
  return needsSpace ? `${fence} ${text} ${fence}` : fence + text + fence
}

/** An address that markdown makes a link by itself. */
const isBare = (text: string, href: string) => text === href && /^https?:\/\/[^\s<>]+$/i.test(text)

function linkOf(span: Extract<Span, { type: 'link' }>, place: Place) {
  const { href, title, spans } = span
  const [only] = spans
  const words = spans.length === 1 && only?.type === 'text' ? only.text : ''
  if (isBare(words, href)) return place.care === 0 ? href : `<${href}>`
  const written = writeSpans(spans, place)
  // In the words of a link, escaped brackets can still name a defined address.
  const label =
    place.care === 2 ? written.replaceAll(String.raw`\[`, '&#91;').replaceAll(String.raw`\]`, '&#93;') : written
  const address = /[\s()<>\\]|^$/.test(href)
    ? `<${href.replace(/[<>\\]/g, String.raw`\$&`).replace(/\s/g, '%20')}>`
    : href
  return `[${label}](${address}${title ? ` "${title.replace(/["\\]/g, String.raw`\$&`)}"` : ''})`
}

const firstOf = (text: string) => /^./su.exec(text)?.[0] ?? ''
const lastOf = (text: string) => firstOf(text.slice(/[\uDC00-\uDFFF]$/.test(text) ? -2 : -1))
const isBlank = (sign: string) => !sign || /\s/.test(sign)
const isMark = (sign: string) => /[\p{P}\p{S}]/u.test(sign)
/** Whether signs between these two count as beginning (or, seen from the other side, as ending) a mark. */
const counts = (outside: string, inside: string) =>
  !isBlank(inside) && (!isMark(inside) || isBlank(outside) || isMark(outside))

function leafOf(span: Span, before: Span | undefined, after: Span | undefined, place: Place): string {
  switch (span.type) {
    case 'text':
      return escaped(span.text, place.care, !before || before.type === 'break')
    case 'code':
      return codeOf(span.text.replaceAll('\n', ' '), place)
    case 'source':
      return span.text
    case 'break':
      // Of two in a row the second would end the paragraph.
      return place.isLine || after?.type === 'break' ? '<br>' : '\n'
    case 'link':
      return linkOf(span, place)
    default:
      return writeSpans(span.spans, place)
  }
}

export function writeSpans(spans: Span[], place: Place): string {
  const inner = spans.map((span, at) => leafOf(span, spans[at - 1], spans[at + 1], place))
  let result = ''
  for (const [at, span] of spans.entries()) {
    const text = inner[at]!
    if (!(span.type in TAGS)) {
      result += text
      continue
    }
    const type = span.type as Wrapping
    const sign = SIGNS[type]
    const next = spans[at + 1]
    const after = next && next.type in TAGS ? '*' : firstOf(inner[at + 1] ?? '')
    const before = lastOf(result)
    const isRead =
      sign && place.care < 2 && before !== sign[0] && counts(before, firstOf(text)) && counts(after, lastOf(text))
    result += isRead ? sign + text + sign : `<${TAGS[type]}>${text}</${TAGS[type]}>`
  }
  return result
}
