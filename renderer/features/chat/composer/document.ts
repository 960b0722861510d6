import { mergeAttributes, Node, type Editor, type JSONContent } from '@tiptap/core'
import { closeHistory } from '@tiptap/pm/history'
import { Fragment, Slice, type Node as Piece, type Schema } from '@tiptap/pm/model'
import { EditorState, TextSelection, type Transaction } from '@tiptap/pm/state'
import type { Store } from '../../../core/store.ts'
import type { Hue } from '../../../ui/format/hues.ts'
import { splitAtTokens, wouldMerge } from '../logic/tokens.ts'

const TOKEN = 'token'
export type ShowToken = (token: string) => { label: string; hue: Hue }

/** A mention or reference: one sign in the box, drawn as the name of what it stands for. */
export const createTokenNode = (shown: Store<ShowToken>) =>
  Node.create({
    name: TOKEN,
    group: 'inline',
    inline: true,
    atom: true,
    selectable: false,
    addAttributes: () => ({ token: { default: '' } }),
    renderHTML: ({ node, HTMLAttributes }) => [
      'span',
      mergeAttributes(HTMLAttributes, { 'data-composer-token': node.attrs['token'] as string }),
      node.attrs['token'] as string,
    ],
    // A name that comes late changes in its place: the text around it and the caret stay.
    addNodeView:
      () =>
      ({ node }) => {
        const dom = document.createElement('span')
        dom.contentEditable = 'false'
        dom.className = 'quillon-chat-token'
        const token = node.attrs['token'] as string
        dom.dataset['composerToken'] = token
        const draw = () => {
          const { label, hue } = shown.get()(token)
          dom.textContent = label
          dom.style.setProperty('--hue', `var(--quillon-${hue})`)
        }
        draw()
        return { dom, ignoreMutation: () => true, destroy: shown.subscribe(draw) }
      },
  })

function toContent(text: string): JSONContent[] {
  const content: JSONContent[] = []
  for (const part of splitAtTokens(text)) {
    if (part.isToken) {
      content.push({ type: TOKEN, attrs: { token: part.text } })
      continue
    }
    for (const [at, line] of part.text.split('\n').entries()) {
      if (at > 0) content.push({ type: 'hardBreak' })
      if (line) content.push({ type: 'text', text: line })
    }
  }
  return content
}
export const toDocument = (text: string): JSONContent => ({
  type: 'doc',
  content: [{ type: 'paragraph', content: toContent(text) }],
})
const toPieces = (schema: Schema, text: string) => toContent(text).map((json) => schema.nodeFromJSON(json))

/** The plain text of a part of the document, each token as it is written. */
function textOf(content: Fragment): string {
  let text = ''
  let wasToken = false
  const add = (piece: string, isToken: boolean) => {
    if ((isToken || wasToken) && wouldMerge(text, piece)) text += ' '
    text += piece
    wasToken = isToken
  }
  content.descendants((node: Piece) => {
    if (node.isText) add(node.text!.replaceAll('\u00A0', ' '), false)
    else if (node.type.name === TOKEN) add(node.attrs['token'] as string, true)
    else if (node.type.name === 'hardBreak' || (node.isBlock && text)) add('\n', false)
  })
  return text
}
export const serializeComposer = ({ state }: Pick<Editor, 'state'>) =>
  textOf(state.doc.content).replaceAll(/\n{3,}/g, '\n\n')
export const readSlice = (slice: Slice) => textOf(slice.content)

/** The text before the caret, in which every mention takes one sign. */
export function textBeforeCaret({ state: { selection } }: Editor): string | null {
  const { $from, empty } = selection
  if (!empty) return null
  return $from.parent.textBetween(0, $from.parentOffset, '\n', ({ type }) =>
    type.name === 'hardBreak' ? '\n' : '\uFFFC',
  )
}

const selectAt = (change: Transaction, at: number) =>
  change.setSelection(TextSelection.near(change.doc.resolve(Math.max(0, Math.min(at, change.doc.content.size))), -1))

/** Shows a text as if the box were new: nothing in it can be undone, and whoever adds something adds it to the end. */
export function beginText({ state, view, schema }: Editor, text: string) {
  const fresh = EditorState.create({ doc: schema.nodeFromJSON(toDocument(text)), plugins: state.plugins })
  view.updateState(fresh.apply(selectAt(fresh.tr, fresh.doc.content.size)))
}

/**
 * Shows a text that was not typed here. An emptied box forgets what could be undone; words that came before the typed
 * ones leave the caret where it is in these.
 */
export function showText(editor: Editor, text: string) {
  const { state, view, schema } = editor
  const before = textOf(state.doc.content)
  if (!before || !text) return beginText(editor, text)
  const doc = schema.nodeFromJSON(toDocument(text))
  const behindCaret = text.endsWith(before) ? state.doc.content.size - state.selection.head : 0
  const change = closeHistory(state.tr).replaceWith(0, state.doc.content.size, doc.content)
  view.dispatch(selectAt(change, change.doc.content.size - behindCaret).scrollIntoView())
}

/** The space that a new word needs where the caret is. */
function gapFor(editor: Editor): string {
  const before = textBeforeCaret(editor)
  return before && !/\s$/.test(before) ? ' ' : ''
}

/** Puts plain text where the caret is, as a paste does; as a word of its own where it came with something else. */
export function insertPlain(editor: Editor, words: string, isApart = false) {
  const { view, schema } = editor
  const text = isApart ? gapFor(editor) + words : words
  const slice = new Slice(Fragment.from(toPieces(schema, text)), 0, 0)
  view.dispatch(view.state.tr.replaceSelection(slice).scrollIntoView())
}

/** Puts a sign or a command where the caret is, in place of what was typed for it, and goes on writing there. */
export function insertWord(editor: Editor, word: string, typed = 0) {
  const { view } = editor
  view.focus()
  const { from, to } = view.state.selection
  const gap = typed ? '' : gapFor(editor)
  view.dispatch(view.state.tr.insertText(gap + word, from - typed, to).scrollIntoView())
}

/** The same with a mention. The first undo gives the text without what was typed for the menu, and loses nothing else. */
export function insertToken(editor: Editor, token: string, typed: number) {
  const { view, schema } = editor
  view.focus()
  const { from } = view.state.selection
  if (typed) view.dispatch(closeHistory(view.state.tr).delete(from - typed, from))
  const pieces = [schema.nodes[TOKEN]!.create({ token }), schema.text(' ')]
  view.dispatch(
    closeHistory(view.state.tr)
      .insert(from - typed, pieces)
      .scrollIntoView(),
  )
  view.dispatch(closeHistory(view.state.tr))
}

/** Backspace behind a mention takes it whole, with the blank between them; false where there is none. */
export function removeTokenBeforeCaret({ view }: Editor): boolean {
  const { $from, empty, from } = view.state.selection
  const before = empty ? $from.nodeBefore : null
  const blank = before?.isText && !before.text!.trim() ? before.nodeSize : 0
  if (view.state.doc.resolve(from - blank).nodeBefore?.type.name !== TOKEN || !empty) return false
  view.dispatch(
    closeHistory(view.state.tr)
      .delete(from - blank - 1, from)
      .scrollIntoView(),
  )
  return true
}
