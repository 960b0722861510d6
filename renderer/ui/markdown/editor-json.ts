import { LISTS } from './document/blocks.ts'
import type { EditorNode } from './document/node.ts'
import { gapBetween } from './document/write-blocks.ts'
import { serializeEditorNode } from './document/write.ts'

/** The markdown of a document as the rich-text editor stores it; throws on a text that is none. */
export function editorJsonToMarkdown(json: string): string {
  const { content = [] } = JSON.parse(json) as EditorNode
  let result = ''
  let before: string | undefined
  for (const node of content) {
    const text = serializeEditorNode(node)
    if (!text) continue
    result += result ? gapBetween(LISTS[before!], LISTS[node.type]) + text : text
    before = node.type
  }
  return result
}
