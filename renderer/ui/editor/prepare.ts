import { getSchema, type JSONContent } from '@tiptap/core'
import type { Node, Schema } from '@tiptap/pm/model'
import type { EditorNode } from '../markdown/document/node.ts'
import { openMarkdown } from '../markdown/document/stored-markdown.ts'
import { editorJsonToMarkdown } from '../markdown/editor-json.ts'
import { editorExtensions } from './extensions.ts'

/** From here on an editor takes longer than a frame for a key. */
const LONGEST_FORMATTED = 300_000

/** Gives the markdown of the document as it stands. */
export type WriteMarkdown = (doc: Node) => string

export type Prepared =
  | { kind: 'open'; content: JSONContent | string; track: (doc: Node) => WriteMarkdown }
  /** Too long to be typed into with formats. */
  | { kind: 'long' }
  /** It holds what this editor would lose. */
  | { kind: 'unknown'; markdown: string }

let schema: Schema | undefined

/** Attributes that the editor doesn't know would be gone at the next save. */
function isKnown({ type, attrs = {}, marks = [], content = [] }: EditorNode, { nodes, marks: known }: Schema): boolean {
  const has = (spec: { attrs?: object | undefined } | undefined, given: Record<string, unknown>) =>
    spec !== undefined && Object.entries(given).every(([name, value]) => value === null || name in (spec.attrs ?? {}))
  return (
    has(nodes[type]?.spec, attrs) &&
    marks.every((mark) => has(known[mark.type]?.spec, mark.attrs ?? {})) &&
    content.every((child) => isKnown(child, { nodes, marks: known } as Schema))
  )
}

function isReadable(document: EditorNode): boolean {
  schema ??= getSchema(editorExtensions({ editable: true, placeholder: '' }))
  try {
    schema.nodeFromJSON(document).check()
    return document.type === 'doc' && isKnown(document, schema)
  } catch {
    return false
  }
}

const writeAnew: WriteMarkdown = (doc) => editorJsonToMarkdown(JSON.stringify(doc))

function parse(json: string): EditorNode | null {
  try {
    return JSON.parse(json) as EditorNode | null
  } catch {
    return null
  }
}

/** A stored text as the editor takes it. */
export function prepare(content: string, contentFormat: string, allowsLong: boolean): Prepared {
  if (contentFormat === 'markdown') {
    if (content.length > LONGEST_FORMATTED && !allowsLong) return { kind: 'long' }
    const { nodes, track } = openMarkdown(content)
    return {
      kind: 'open',
      content: { type: 'doc', content: nodes.length > 0 ? nodes : [{ type: 'paragraph' }] },
      track,
    }
  }
  const document = contentFormat === 'tiptap_json' && content ? parse(content) : null
  if (document === null || typeof document !== 'object') return { kind: 'open', content, track: () => writeAnew }
  if (!isReadable(document)) return { kind: 'unknown', markdown: editorJsonToMarkdown(content) }
  return { kind: 'open', content: document as JSONContent, track: () => writeAnew }
}
