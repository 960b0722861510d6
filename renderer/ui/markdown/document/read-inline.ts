import type { Token, Tokens } from 'marked'
import { SOURCE_INLINE, textNodes, type EditorMark, type EditorNode } from './node.ts'

/** No text has the same mark twice, though a link can be written inside another. */
const withMark = (marks: EditorMark[], mark: EditorMark) =>
  marks.some(({ type }) => type === mark.type) ? marks : [...marks, mark]

const ENTITY = /&(?:#\d{1,7}|#x[\da-f]{1,6}|\w+);/gi
let decoder: HTMLTextAreaElement | undefined

/** `&copy;` as the sign that it stands for. */
function decoded(text: string): string {
  if (!text.includes('&')) return text
  decoder ??= document.createElement('textarea')
  const { innerHTML } = decoder
  return text.replace(ENTITY, (entity) => {
    decoder!.innerHTML = entity
    return decoder!.value || innerHTML
  })
}

const TAGGED: Record<string, string> = {
  strong: 'bold',
  b: 'bold',
  em: 'italic',
  i: 'italic',
  del: 'strike',
  s: 'strike',
  u: 'underline',
}

/** Where the tag that opens at `start` is closed, or -1. */
function endOfTag(tokens: Token[], start: number, name: string) {
  let depth = 0
  for (let at = start; at < tokens.length; at++) {
    const raw = tokens[at]!.raw.toLowerCase()
    if (raw === `<${name}>`) depth++
    else if (raw === `</${name}>` && --depth === 0) return at
  }
  return -1
}

const marked = (node: EditorNode, marks: EditorMark[]): EditorNode[] => [
  { ...node, ...(marks.length > 0 && { marks }) },
]
const source = (raw: string, marks: EditorMark[]) => marked({ type: SOURCE_INLINE, attrs: { raw } }, marks)

function linkNodes(token: Tokens.Link, marks: EditorMark[]) {
  // Notes at the foot of the page are read as links, which they are not.
  if (/^\[\^[^\]]*\]$/.test(token.raw)) return source(token.raw, marks)
  const attrs = { href: decoded(token.href), title: token.title ? decoded(token.title) : null }
  return inlineNodes(token.tokens, withMark(marks, { type: 'link', attrs }))
}

function nodesOf(token: Token, marks: EditorMark[]): EditorNode[] {
  switch (token.type) {
    case 'text':
    case 'escape': {
      const text = token.type === 'escape' ? (token as Tokens.Escape).text : decoded((token as Tokens.Text).text)
      return textNodes(text.replaceAll('\n', ' '), marks)
    }
    case 'br':
      return marked({ type: 'hardBreak' }, marks)
    case 'strong':
      return inlineNodes((token as Tokens.Strong).tokens, withMark(marks, { type: 'bold' }))
    case 'em':
      return inlineNodes((token as Tokens.Em).tokens, withMark(marks, { type: 'italic' }))
    case 'del':
      return inlineNodes((token as Tokens.Del).tokens, withMark(marks, { type: 'strike' }))
    case 'codespan':
      return textNodes((token as Tokens.Codespan).text, withMark(marks, { type: 'code' }))
    case 'link':
      return linkNodes(token as Tokens.Link, marks)
    case 'checkbox':
      return []
    default:
      return /^<br\s*\/?>$/i.test(token.raw) ? marked({ type: 'hardBreak' }, marks) : source(token.raw, marks)
  }
}

/** Formatted text as the editor has it. What it has no node for, such as a picture in a line, stays as it is written. */
export function inlineNodes(tokens: Token[] | undefined, marks: EditorMark[] = []): EditorNode[] {
  const nodes: EditorNode[] = []
  const parts = tokens ?? []
  for (let at = 0; at < parts.length; at++) {
    const token = parts[at]!
    const tag = token.type === 'html' && /^<(\w+)>$/.exec(token.raw)?.[1]?.toLowerCase()
    const type = tag && TAGGED[tag]
    const end = type ? endOfTag(parts, at, tag) : -1
    if (end > 0) {
      nodes.push(...inlineNodes(parts.slice(at + 1, end), withMark(marks, { type: type as string })))
      at = end
    } else nodes.push(...nodesOf(token, marks))
  }
  return nodes
}
