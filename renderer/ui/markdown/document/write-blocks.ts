import type { Block, List } from './blocks.ts'
import type { Care } from './escape.ts'
import { writeSpans } from './write-spans.ts'

/** Stands between two lists that would otherwise be one. */
export const SPLIT = '<!-- -->'

const indented = (text: string, width: number) => text.replaceAll(/\n(?=[^\n])/g, `\n${' '.repeat(width)}`)

function writeList({ kind, start, items }: List, care: Care) {
  const lines = items.map(({ isDone, blocks }, at) => {
    const marker = kind === 'ordered' ? `${start + at}.` : '-'
    const box = kind === 'task' ? (isDone ? ' [x]' : ' [ ]') : ''
    // A rule of the same signs would take the marker for its own.
    const text = blocks[0]?.type === 'rule' ? `***${writeItem(blocks, care).slice(3)}` : writeItem(blocks, care)
    // Behind a box nothing counts as a block.
    const gap = box && blocks[0] && blocks[0].type !== 'paragraph' ? '\n\n' : ' '
    return `${marker}${box}${indented(gap + text, marker.length + 1)}`.trimEnd()
  })
  return lines.join('\n')
}

/** Lists that stand directly below a line of text belong to it; what cannot interrupt the line needs a blank one. */
const isTight = (block: Block | undefined, next: Block, text: string) =>
  block?.type === 'paragraph' && next.type === 'list' && next.start === 1 && !/^\S+(?: \[[ x]\])?(?:\n|$)/.test(text)

const writeItem = (blocks: Block[], care: Care) => joinBlocks(blocks, (block) => writeBlock(block, care), isTight)

export function joinBlocks(
  blocks: Block[],
  write: (block: Block) => string,
  isClose: (block: Block | undefined, next: Block, text: string) => boolean = () => false,
) {
  let result = ''
  for (const [at, block] of blocks.entries()) {
    const text = write(block)
    const before = blocks[at - 1]
    if (at > 0) result += isClose(before, block, text) ? '\n' : gapBetween(kindOf(before), kindOf(block))
    result += text
  }
  return result
}

/** What separates two blocks, so that they stay two. */
export function gapBetween(before: ListKind, next: ListKind): string {
  if (!before || !next) return '\n\n'
  if (before === next) return `\n\n${SPLIT}\n\n`
  // Boxes and bullets may stand in one list, and are read as two.
  return before === 'ordered' || next === 'ordered' ? '\n\n' : '\n'
}
type ListKind = List['kind'] | undefined
const kindOf = (block: Block | undefined): ListKind => (block?.type === 'list' ? block.kind : undefined)

const RULES: Record<string, string> = { left: ':--', center: ':-:', right: '--:' }

function writeTable({ align, rows }: Extract<Block, { type: 'table' }>, care: Care) {
  const line = (cells: string[]) => `|${cells.map((cell) => (cell ? ` ${cell} ` : ' ')).join('|')}|`
  const lines = rows.map((row) =>
    line(row.map((cell) => writeSpans(cell, { care, isLine: true, isCell: true }).replace(/\|/g, String.raw`\|`))),
  )
  lines.splice(1, 0, line(align.map((side) => RULES[side] ?? '---')))
  return lines.join('\n')
}

function writeCode({ language, text }: Extract<Block, { type: 'code' }>) {
  const longest = Math.max(2, ...Array.from(text.matchAll(/`{3,}/g), ([run]) => run.length))
  const fence = '`'.repeat(longest + 1)
  return `${fence}${language}\n${text}\n${fence}`
}

export function writeBlock(block: Block, care: Care): string {
  switch (block.type) {
    case 'paragraph':
      return writeSpans(block.spans, { care })
    case 'heading': {
      const text = writeSpans(block.spans, { care, isLine: true })
      // Signs at the end would count as the heading's own.
      return `${'#'.repeat(block.depth)} ${text.replace(/(?<!\\)#$/, String.raw`\#`)}`.trimEnd()
    }
    case 'quote':
      return joinBlocks(block.blocks, (each) => writeBlock(each, care)).replace(/^.*$/gm, (line) =>
        line ? `> ${line}` : '>',
      )
    case 'code':
      return writeCode(block)
    case 'rule':
      return '---'
    case 'list':
      return writeList(block, care)
    case 'table':
      return writeTable(block, care)
    case 'image': {
      const title = block.title && ` "${block.title.replace(/["\\]/g, String.raw`\$&`)}"`
      const src = /[\s()<>\\]/.test(block.src) ? `<${block.src.replace(/[<>\\]/g, String.raw`\$&`)}>` : block.src
      return `![${block.alt.replace(/[[\]\\*_`]/g, String.raw`\$&`)}](${src}${title})`
    }
    case 'source':
      return block.text
  }
}
