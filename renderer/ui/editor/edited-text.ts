import type { Node } from '@tiptap/pm/model'
import type { EditorState } from '@tiptap/pm/state'
import { markdownOf } from './nodes/stored-text.ts'
import type { EditedText } from './types.ts'

/** What became of each block: a long text is not written anew for every key. */
const written = new WeakMap<Node, string>()

function blockJson(node: Node) {
  const json = written.get(node) ?? JSON.stringify(node)
  written.set(node, json)
  return json
}

export const editedText = (state: EditorState): EditedText => ({
  markdown: () => markdownOf(state),
  json: () => `{"type":"doc","content":[${state.doc.children.map(blockJson).join(',')}]}`,
})
