/*
 * Turns the stored tree of the rich-text editor into a plainer tree of blocks that can be written
 * as markdown. `blocksOf` chooses by the type of a node and calls itself for what stands in
 * quotes, list items and cells, while `spansOf` makes the text within a line. Stored attributes
 * are unknown values, so their type is checked before use. A node may give several blocks or none,
 * which is why callers flatten the results.
 */
import { SOURCE_BLOCK, stringOr, type EditorNode } from './node.ts'
import { spansOf, type Span } from './spans.ts'

/** What a document says, without what markdown has no sign for. */
export type Block =
  | { type: 'paragraph'; spans: Span[] }
  | { type: 'heading'; depth: number; spans: Span[] }
  | { type: 'quote'; blocks: Block[] }
  | { type: 'code'; language: string; text: string }
  | { type: 'rule' }
  | List
  | { type: 'table'; align: string[]; rows: Span[][][] }
  | { type: 'image'; src: string; alt: string; title: string }
  | { type: 'source'; text: string }

/**
 * `start` is 1 for all but ordered lists, and `isDone` is false for all but tasks.
 */
export interface List {
  type: 'list'
  kind: 'bullet' | 'ordered' | 'task'
  start: number
  items: { isDone: boolean; blocks: Block[] }[]
}

const childrenOf = ({ content }: EditorNode) => content ?? []
/**
 * `blocksOf` names the same three types in its switch and relies on finding them here; a new kind
 * of list needs both.
 */
export const LISTS: Record<string, List['kind']> = { bulletList: 'bullet', orderedList: 'ordered', taskList: 'task' }

/**
 * Nothing is put between the parts: paragraphs "a" and "b" give "ab", and a hard break without
 * text gives nothing.
 */
export const plainText = (node: EditorNode): string => node.text ?? childrenOf(node).map(plainText).join('')

/** Clean of what would end the first line of a block of code. */
const languageOf = (value: unknown) => stringOr(value, '').replace(/[\s`].*$/s, '')

const INLINE = new Set(['text', 'hardBreak', 'sourceInline'])

/** The lines of a cell, whatever stands in it: a cell of markdown is one line. */
function cellSpans(node: EditorNode): Span[] {
  const lines = blocksOf(node).map((block): Span[] => {
    if (block.type === 'paragraph' || block.type === 'heading') return block.spans
    if (block.type === 'source' && !block.text.includes('\n')) return [block]
    return spansOf([{ type: 'text', text: plainText(node).replaceAll('\n', ' ') }])
  })
  const filled = lines.filter((line) => line.length > 0)
  // Paragraphs "a", "" and "b" become "a", a break and "b": empty lines were dropped above, so no
  // two breaks meet here.
  return filled.flatMap((line, at) => (at > 0 ? [{ type: 'break' as const }, ...line] : line))
}

/**
 * A whole number from 1 to 100: 2.7 gives 2, 250 gives 100, and 0 or a string gives 1. The upper
 * end keeps a stored span from blowing up the table.
 */
const count = (value: unknown) => (typeof value === 'number' && value > 1 ? Math.min(Math.trunc(value), 100) : 1)

/** Merged cells show their text in the first one; the others stay empty. */
function tableOf(table: EditorNode): Block {
  // All rows exist from the start, so that a cell can reserve places in the rows below it.
  const rows: Span[][][] = childrenOf(table).map(() => [])
  const align: string[] = []
  for (const [y, row] of childrenOf(table).entries()) {
    let x = 0
    for (const cell of childrenOf(row)) {
      // An empty array is truthy, so reserved places count as taken. If A spans two rows and B
      // stands beside it, the second row begins with a reserved place, and its first cell C lands
      // in column 1, under B.
      while (rows[y]![x]) x++
      const { colspan, rowspan, align: side } = cell.attrs ?? {}
      if (y === 0) align[x] = stringOr(side, '')
      const [width, height] = [count(colspan), count(rowspan)]
      for (let down = 0; down < height; down++)
        for (let right = 0; right < width; right++) if (rows[y + down]) rows[y + down]![x + right] = []
      rows[y]![x] = cellSpans(cell)
    }
  }
  // The 0 is for a table without rows, where the maximum would be -Infinity. Shorter rows are then
  // filled up with empty cells.
  const width = Math.max(...rows.map((row) => row.length), 0)
  const full = rows.map((row) => Array.from({ length: width }, (_, x) => row[x] ?? []))
  return { type: 'table', align: Array.from({ length: width }, (_, x) => align[x] ?? ''), rows: full }
}

const listOf = (node: EditorNode, kind: List['kind']): List => ({
  type: 'list',
  kind,
  start: kind === 'ordered' && typeof node.attrs?.['start'] === 'number' ? node.attrs['start'] : 1,
  items: childrenOf(node).map((item) => ({
    isDone: kind === 'task' && item.attrs?.['checked'] === true,
    blocks: childrenOf(item).flatMap(blocksOf),
  })),
})

/** A node as blocks of markdown; an empty paragraph is none. */
export function blocksOf(node: EditorNode): Block[] {
  const { type, attrs = {} } = node
  switch (type) {
    case 'heading': {
      // From 1 to 6, as markdown has no other headings: 9 becomes 6, and a missing level 1.
      const level = typeof attrs['level'] === 'number' ? Math.min(6, Math.max(1, Math.trunc(attrs['level']))) : 1
      return [{ type: 'heading', depth: level, spans: spansOf(childrenOf(node)) }]
    }
    case 'bulletList':
    case 'orderedList':
    case 'taskList':
      return [listOf(node, LISTS[type]!)]
    case 'blockquote':
      return [{ type: 'quote', blocks: childrenOf(node).flatMap(blocksOf) }]
    case 'codeBlock':
      return [{ type: 'code', language: languageOf(attrs['language']), text: plainText(node) }]
    case 'horizontalRule':
      return [{ type: 'rule' }]
    case 'table':
      return childrenOf(node).length > 0 ? [tableOf(node)] : []
    case 'image': {
      const [src, alt, title] = ['src', 'alt', 'title'].map((name) => stringOr(attrs[name], ''))
      return src ? [{ type: 'image', src, alt: alt!, title: title! }] : []
    }
    case 'tableOfContents':
      return [
        {
          type: 'source',
          text: `<div data-type="toc" data-max-level="${attrs['maxLevel'] === undefined ? 3 : count(attrs['maxLevel'])}"></div>`,
        },
      ]
    case SOURCE_BLOCK:
      return [{ type: 'source', text: stringOr(attrs['raw'], '') }]
    default: {
      const children = childrenOf(node)
      // Takes paragraphs, cells and unknown types alike. A child with content of its own, such as
      // a paragraph in a cell, makes the node a mere wrapper, whose children take its place.
      if (children.some((child) => !INLINE.has(child.type) && child.content)) return children.flatMap(blocksOf)
      const spans = spansOf(children)
      return spans.length > 0 ? [{ type: 'paragraph', spans }] : []
    }
  }
}
