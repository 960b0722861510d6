/*
 * Turns the block tokens that marked reads from markdown into nodes for the editor. nodesOfPart
 * picks the form by token type and hands words to inlineNodes; quotes and list items come back to
 * it through blockNodes, so blocks nest as deep as the tokens do. A token gives an array that may
 * be empty or hold several nodes, and stored-markdown.ts relies on that number to match stored
 * text with blocks. What has no node of its own is kept as raw source.
 */
import type { Token, Tokens } from 'marked'
import { SOURCE_BLOCK, textNodes, type EditorNode } from './node.ts'
import { inlineNodes } from './read-inline.ts'
import { SPLIT } from './write-blocks.ts'

const node = (type: string, content: EditorNode[], attrs?: Record<string, unknown>): EditorNode => ({
  type,
  ...(attrs && { attrs }),
  content,
})
const paragraph = (content: EditorNode[] = []) => node('paragraph', content)
const withoutEnd = (raw: string) => raw.replace(/\n+$/, '')
const sourceBlock = (raw: string): EditorNode[] => [{ type: SOURCE_BLOCK, attrs: { raw: withoutEnd(raw) } }]

function textBlock(tokens: Token[]): EditorNode[] {
  // The box is dropped here because itemOf takes its state from the item itself.
  const parts = tokens.filter(({ type }) => type !== 'checkbox')
  const [only] = parts
  // A picture becomes a block only when it stands alone: `![a](b) words` has two parts, so it
  // stays a paragraph, and inlineNodes keeps the picture as source.
  if (parts.length !== 1 || only?.type !== 'image') return [paragraph(inlineNodes(parts))]
  const { href, text, title } = only as Tokens.Image
  return [{ type: 'image', attrs: { src: href, alt: text, title } }]
}

/** Without words after it, a box counts as text for most readers; here it is a task that nobody has written yet. */
const EMPTY_TASK = /^\[([ x])\]\s*$/i

function itemOf({ task, checked, tokens }: Tokens.ListItem, isOrdered: boolean) {
  // When the first token is just `[x]`, it is cut off so that it does not show up as text, and the
  // item becomes a done task with an empty paragraph.
  const empty = isOrdered ? null : EMPTY_TASK.exec(tokens[0]?.raw ?? '')
  const content = blockNodes(empty ? tokens.slice(1) : tokens)
  const isTask = !isOrdered && (task || empty !== null)
  const isDone = checked === true || empty?.[1]?.toLowerCase() === 'x'
  // Items built here begin with a paragraph, so one that opens with code or another list gets an
  // empty one in front.
  const blocks = content[0]?.type === 'paragraph' ? content : [paragraph(), ...content]
  return isTask ? node('taskItem', blocks, { checked: isDone }) : node('listItem', blocks)
}

/** A list that mixes boxes and bullets is several in a row. */
function listNodes({ ordered, start, items }: Tokens.List): EditorNode[] {
  const lists: EditorNode[] = []
  for (const each of items) {
    const item = itemOf(each, ordered)
    const type = ordered ? 'orderedList' : item.type === 'taskItem' ? 'taskList' : 'bulletList'
    const last = lists.at(-1)
    // Only the last list can grow, which keeps the order: box, box, bullet, box gives a task list
    // of two, a bullet list and another task list.
    if (last?.type === type) last.content!.push(item)
    else lists.push(node(type, [item], ordered ? { start: Number(start) || (start === 0 ? 0 : 1) } : undefined))
  }
  return lists
}

const tableNode = ({ header, rows }: Tokens.Table) =>
  node(
    'table',
    [header, ...rows].map((row) =>
      node(
        'tableRow',
        row.map(({ tokens, align, header: isHeader }) =>
          node(isHeader ? 'tableHeader' : 'tableCell', [paragraph(inlineNodes(tokens))], { align }),
        ),
      ),
    ),
  )

function codeNode({ lang = '', text, raw }: Tokens.Code): EditorNode[] {
  // More than a language on the first line has no place in the editor.
  return /\s/.test(lang.trim())
    ? sourceBlock(raw)
    : [node('codeBlock', textNodes(text), { language: lang.trim() || null })]
}

const CONTENTS = /^<div data-type="toc"(?: data-max-level="(\d)")?><\/div>\s*$/

/**
 * The split mark leaves no block, and a table of contents without a level gets 3.
 */
function htmlNode(raw: string): EditorNode[] {
  if (raw.trim() === SPLIT) return []
  const contents = CONTENTS.exec(raw)
  return contents ? [{ type: 'tableOfContents', attrs: { maxLevel: Number(contents[1] ?? 3) } }] : sourceBlock(raw)
}

/** A part of a text as blocks of the editor. */
export function nodesOfPart(token: Token): EditorNode[] {
  switch (token.type) {
    case 'space':
    case 'def':
    case 'checkbox':
      return []
    case 'paragraph':
    case 'text':
      return textBlock((token as Tokens.Paragraph).tokens ?? [token])
    case 'heading':
      return [node('heading', inlineNodes(token.tokens), { level: (token as Tokens.Heading).depth })]
    case 'blockquote': {
      const content = blockNodes((token as Tokens.Blockquote).tokens)
      return [node('blockquote', content.length > 0 ? content : [paragraph()])]
    }
    case 'code':
      return codeNode(token as Tokens.Code)
    case 'hr':
      return [{ type: 'horizontalRule' }]
    case 'list':
      return listNodes(token as Tokens.List)
    case 'table':
      return [tableNode(token as Tokens.Table)]
    case 'html':
      return htmlNode(token.raw)
    default:
      return sourceBlock(token.raw)
  }
}

const blockNodes = (tokens: Token[]) => tokens.flatMap(nodesOfPart)
