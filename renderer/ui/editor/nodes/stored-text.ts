import { Extension } from '@tiptap/core'
import type { Node } from '@tiptap/pm/model'
import { Plugin, PluginKey, type EditorState } from '@tiptap/pm/state'
import type { WriteMarkdown } from '../prepare.ts'

const key = new PluginKey<WriteMarkdown>('storedText')

/** Remembers which blocks came from which part of the stored text, from the very first state on. */
export const StoredText = Extension.create<{ track: (doc: Node) => WriteMarkdown }>({
  name: 'storedText',
  addOptions: () => ({ track: () => () => '' }),
  addProseMirrorPlugins() {
    const { track } = this.options
    return [new Plugin<WriteMarkdown>({ key, state: { init: (_, { doc }) => track(doc), apply: (_, write) => write } })]
  },
})

export const markdownOf = (state: EditorState) => key.getState(state)?.(state.doc) ?? ''
