/*
 * Turns the flat nodes of a paragraph, where each text carries its own marks, into spans nested by
 * mark. spansOf hands the nodes to group, which goes through ORDER one mark at a time and cuts
 * them into runs; past the last level leaf makes the innermost spans. On the way back up
 * takeBlanks moves blanks out of each mark, and joined merges texts that have come to lie side by
 * side.
 */
import { SOURCE_INLINE, stringOr, type EditorNode } from './node.ts'

/** Formatted text as markdown nests it: a mark holds the spans that have it. */
export type Span =
  | { type: 'text' | 'code' | 'source'; text: string }
  | { type: 'break' }
  | { type: 'link'; href: string; title: string; spans: Span[] }
  | { type: Wrapping; spans: Span[] }

const WRAPPING = ['bold', 'italic', 'strike', 'underline'] as const
export type Wrapping = (typeof WRAPPING)[number]

/**
 * From the outside in. With links first, a link of bold `a` and plain `b` stays one link; with
 * bold first it would be cut in two.
 */
const ORDER = ['link', ...WRAPPING] as const

type Mark = { type: 'link'; href: string; title: string } | { type: Wrapping }

function markOf({ marks = [] }: EditorNode, type: (typeof ORDER)[number]): Mark | undefined {
  const mark = marks.find((each) => each.type === type)
  if (!mark) return undefined
  if (type !== 'link') return { type }
  return { type, href: stringOr(mark.attrs?.['href'], ''), title: stringOr(mark.attrs?.['title'], '') }
}

/**
 * Two missing marks are the same as well, so neighbours without the mark form one run.
 */
const isSame = (a: Mark | undefined, b: Mark | undefined) =>
  a?.type === b?.type && (a?.type !== 'link' || b?.type !== 'link' || (a.href === b.href && a.title === b.title))

function leaf({ type, text = '', marks = [], attrs }: EditorNode): Span {
  if (type === 'hardBreak') return { type: 'break' }
  if (type === SOURCE_INLINE) return { type: 'source', text: stringOr(attrs?.['raw'], '') }
  return { type: marks.some((mark) => mark.type === 'code') ? 'code' : 'text', text }
}

const blankOf = (text: string, isEnd: boolean) =>
  isEnd ? text.slice(text.trimEnd().length) : text.slice(0, text.length - text.trimStart().length)

/** Blanks and line breaks at the ends of a mark stand outside it, or markdown would see no mark. */
function takeBlanks(spans: Span[], isEnd: boolean): Span[] {
  // Shortens `spans` in place until something visible is at that end. From `a ` and a break, the
  // end gives the break first and then the space, so the two are turned round before they are
  // returned; `a` is left.
  const taken: Span[] = []
  for (;;) {
    const span = spans.at(isEnd ? -1 : 0)
    const blank = span?.type === 'text' ? blankOf(span.text, isEnd) : ''
    if (!span || (span.type !== 'break' && !blank)) return isEnd ? taken.toReversed() : taken
    taken.push(span.type === 'text' ? { type: 'text', text: blank } : span)
    const isAll = span.type !== 'text' || blank === span.text
    const rest = isAll ? [] : [textAround(span.text, blank.length, isEnd)]
    spans.splice(isEnd ? -1 : 0, 1, ...rest)
  }
}
/**
 * `blank` must be above 0, as `slice(0, -0)` would leave nothing; takeBlanks comes here only with
 * a blank it has found.
 */
const textAround = (text: string, blank: number, isEnd: boolean): Span => ({
  type: 'text',
  text: isEnd ? text.slice(0, -blank) : text.slice(blank),
})

function group(nodes: EditorNode[], level = 0): Span[] {
  const type = ORDER[level]
  if (!type) return nodes.map(leaf)
  const spans: Span[] = []
  for (let start = 0; start < nodes.length;) {
    const mark = markOf(nodes[start]!, type)
    let end = start + 1
    while (end < nodes.length && isSame(mark, markOf(nodes[end]!, type))) end++
    const inner = group(nodes.slice(start, end), level + 1)
    start = end
    if (!mark) {
      spans.push(...inner)
      continue
    }
    // Both calls shorten `inner`, so a bold that holds only spaces ends up empty and is dropped,
    // while its spaces stay.
    const before = takeBlanks(inner, false)
    const after = takeBlanks(inner, true)
    spans.push(...before, ...(inner.length > 0 ? [{ ...mark, spans: joined(inner) }] : []), ...after)
  }
  return spans
}

/** Without the spaces at one of its ends. Those that do not break stay: they are typed on purpose. */
function trimmed(text: string, isEnd: boolean) {
  let at = isEnd ? text.length : 0
  while (/^[ \t\n]$/.test(text[isEnd ? at - 1 : at] ?? '')) at += isEnd ? -1 : 1
  return isEnd ? text.slice(0, at) : text.slice(at)
}

/** Texts side by side are one, and blanks at the ends of a line mean nothing. */
function joined(spans: Span[]): Span[] {
  const result: Span[] = []
  for (const span of spans) {
    const last = result.at(-1)
    if (span.type === 'text' && last?.type === 'text')
      result.splice(-1, 1, { type: 'text', text: last.text + span.text })
    else result.push(span)
  }
  return result
    .map((span, at) => {
      if (span.type !== 'text') return span
      const start = result[at - 1]?.type === 'break' ? trimmed(span.text, false) : span.text
      return { ...span, text: result[at + 1]?.type === 'break' ? trimmed(start, true) : start }
    })
    .filter((span) => span.type !== 'text' || span.text !== '')
}

/** The formatted text of a paragraph, without the blanks and breaks around it. */
export function spansOf(nodes: EditorNode[]): Span[] {
  // Breaks put at both ends make joined trim the outer blanks as at any other break. For ` a ` the
  // list becomes break, `a`, break, and the slice from 1 to 2 leaves `a`; with nothing but breaks
  // `end` is 0.
  const edge: Span = { type: 'break' }
  const spans = joined([edge, ...group(nodes), edge])
  const isBreak = (span: Span) => span.type === 'break'
  const end = spans.findLastIndex((span) => !isBreak(span)) + 1
  return end === 0
    ? []
    : spans.slice(
        spans.findIndex((span) => !isBreak(span)),
        end,
      )
}
