import type { Token } from 'marked'
import { partsOf, type Definitions } from '../parser.ts'
import { LISTS } from './blocks.ts'
import type { EditorNode } from './node.ts'
import { nodesOfPart } from './read-blocks.ts'
import { gapBetween, SPLIT } from './write-blocks.ts'
import { serializeEditorNode } from './write.ts'

/** A node of the open document: the same object for as long as nobody changes it. */
interface LiveNode {
  type: { name: string }
  childCount: number
  child(at: number): LiveNode
  toJSON(): unknown
}

/** A part of the stored text, and how many blocks of the document it became. */
interface Part {
  from: number
  to: number
  count: number
  /** Its indentation means nothing only where it stands. */
  isIndented: boolean
}

interface Stored {
  text: string
  parts: Part[]
  /** What stands before each part, and after the last one. */
  gaps: string[]
  /** Of these, the definitions of addresses: nobody sees them, so deleting a block must not take them along. */
  unseen: [gap: number, text: string][]
  definitions: Definitions
}

/** Where a token stands. The parser leaves out an address that is defined twice, which takes whole lines. */
function placeOf({ raw }: Token, text: string, from: number) {
  for (let at = from; ; at = text.indexOf('\n', at) + 1) {
    const after = text[at + raw.length] ?? ''
    if (text.startsWith(raw, at) && (raw.endsWith('\n') || !after.trim())) return at
    if (!text.includes('\n', at)) return from
  }
}

function read(text: string): { nodes: EditorNode[]; stored: Stored } {
  const { tokens, definitions } = partsOf(text)
  const nodes: EditorNode[] = []
  const parts: Part[] = []
  let end = 0
  for (const token of tokens) {
    const from = placeOf(token, text, end)
    end = from + token.raw.length
    const found = nodesOfPart(token)
    const to = from + token.raw.replace(/\n+$/, '').length
    if (found.length > 0) parts.push({ from, to, count: found.length, isIndented: /^\s/.test(token.raw) })
    nodes.push(...found)
  }
  const gaps = Array.from({ length: parts.length + 1 }, (_, at) => text.slice(parts[at - 1]?.to ?? 0, parts[at]?.from))
  const unseen = gaps.flatMap((gap, at): Stored['unseen'] => {
    const own = gap.replaceAll(SPLIT, '').trim()
    return own ? [[at, own]] : []
  })
  return { nodes, stored: { text, parts, gaps, unseen, definitions } }
}

interface Run {
  part: number | null
  text: string
  first: LiveNode
  last: LiveNode
}

/** The document piece by piece: what nobody touched as it was stored, everything else written anew. */
function runsOf(
  doc: LiveNode,
  { text, parts, definitions }: Stored,
  firsts: Map<LiveNode, number>,
  lasts: LiveNode[][],
  written: WeakMap<LiveNode, string>,
) {
  const runs: Run[] = []
  for (let at = 0; at < doc.childCount;) {
    const first = doc.child(at)
    const part = firsts.get(first)
    const nodes = part === undefined ? [] : lasts[part]!
    const isWhole =
      nodes.length > 0 && nodes.every((node, offset) => at + offset < doc.childCount && doc.child(at + offset) === node)
    const before = runs.at(-1)
    const isInPlace = part !== undefined && (part === 0 ? !before : before?.part === part - 1)
    if (isWhole && (isInPlace || !parts[part!]!.isIndented)) {
      runs.push({ part: part!, text: text.slice(parts[part!]!.from, parts[part!]!.to), first, last: nodes.at(-1)! })
      at += nodes.length
      continue
    }
    const own = written.get(first) ?? serializeEditorNode(first.toJSON() as EditorNode, definitions)
    written.set(first, own)
    if (own) runs.push({ part: null, text: own, first, last: first })
    at++
  }
  return runs
}

function join(runs: Run[], { text: stored, parts, gaps, unseen }: Stored) {
  // Where nothing could be seen before, nothing was deleted.
  if (runs.length === 0) return parts.length === 0 ? stored : ''
  const left = new Map(unseen)
  const take = (gap: number) => {
    const text = left.get(gap)
    left.delete(gap)
    return text ? [text] : []
  }
  let result = ''
  for (const [at, { part, text: own, first }] of runs.entries()) {
    const before = runs[at - 1]
    const isNext = part !== null && (before ? before.part === part - 1 : part === 0)
    if (isNext) {
      take(part)
      result += gaps[part]
    } else {
      const between = [
        ...(before && before.part !== null ? take(before.part + 1) : []),
        ...(part === null ? [] : take(part)),
      ]
      if (between.length > 0) result += [...(before ? [''] : []), ...between, ''].join('\n\n')
      else if (before) result += gapBetween(LISTS[before.last.type.name], LISTS[first.type.name])
    }
    result += own
  }
  if (runs.at(-1)!.part === parts.length - 1) {
    take(parts.length)
    result += gaps.at(-1)
  }
  return [result, ...left.values()].join('\n\n')
}

/**
 * Opens markdown for editing. Once the document made of `nodes` stands, `track` takes it and gives the function that
 * writes any later state of it: blocks that nobody touched stay to the letter.
 */
export function openMarkdown(markdown: string) {
  const text = markdown.replace(/\r\n?/g, '\n')
  const { nodes, stored } = read(text)
  return {
    nodes,
    track(doc: LiveNode) {
      const firsts = new Map<LiveNode, number>()
      let at = 0
      const live = stored.parts.map(({ count }, part) => {
        const own = Array.from({ length: count }, (_, offset) => doc.child(at + offset))
        firsts.set(own[0]!, part)
        at += count
        return own
      })
      const written = new WeakMap<LiveNode, string>()
      return (now: LiveNode) => {
        const result = join(runsOf(now, stored, firsts, live, written), stored)
        if (result === text) return markdown
        return markdown.includes('\r\n') ? result.replaceAll('\n', '\r\n') : result
      }
    },
  }
}
