import type { Block } from './blocks.ts'
import type { Span } from './spans.ts'

/** The address of a link as it stands in a text, for which markdown makes the link by itself. */
function addressOf(span: Span): string | null {
  const [only] = span.type === 'link' ? span.spans : []
  if (span.type !== 'link' || span.spans.length !== 1 || only?.type !== 'text') return null
  return [only.text, `mailto:${only.text}`, `http://${only.text}`].includes(span.href) ? only.text : null
}

/** An address is the same with and without its link: nobody can keep markdown from making one. */
function withPlainAddresses(_key: string, value: unknown): unknown {
  if (!Array.isArray(value)) return value
  const spans = value as Span[]
  if (!spans.some((span) => addressOf(span) !== null)) return value
  return spans
    .map(
      (span): Span => ({ ...span, ...(addressOf(span) !== null && { type: 'text', text: addressOf(span) }) }) as Span,
    )
    .reduce<Span[]>((joined, span) => {
      const last = joined.at(-1)
      const text = span.type === 'text' && last?.type === 'text' && last.text + span.text
      return text
        ? joined.with(-1, { type: 'text', text })
        : [...joined, span.type === 'text' ? { type: 'text', text: span.text } : span]
    }, [])
}

/** A picture that stands alone in its paragraph is one of its own as soon as it is read again. */
function withoutLonePicture(block: Block): Block {
  const [only] = block.type === 'paragraph' && block.spans.length === 1 ? block.spans : []
  const isPicture = block.type === 'image' || (only?.type === 'source' && only.text.startsWith('!['))
  return isPicture ? { type: 'source', text: 'picture' } : block
}
const meaningOf = (blocks: Block[]) => JSON.stringify(blocks.map(withoutLonePicture), withPlainAddresses)
const countLinks = (blocks: Block[]) => JSON.stringify(blocks).split('"type":"link"').length

/** Whether a text that was written and read again still says what it said. */
export const saysSame = (before: Block[], after: Block[]) =>
  meaningOf(before) === meaningOf(after) && countLinks(after) >= countLinks(before)
