import type { Editor } from '@tiptap/core'
import Document from '@tiptap/extension-document'
import HardBreak from '@tiptap/extension-hard-break'
import Paragraph from '@tiptap/extension-paragraph'
import Text from '@tiptap/extension-text'
import { UndoRedo } from '@tiptap/extensions'
import { EditorContent, useEditor } from '@tiptap/react'
import { useEffect, useEffectEvent, useLayoutEffect, useRef, useState } from 'react'
import type { MentionSource } from '../../../contexts/mention-data.ts'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { useText } from '../../../core/i18n.ts'
import { createStore } from '../../../core/store.ts'
import {
  beginText,
  createTokenNode,
  removeTokenBeforeCaret,
  insertPlain,
  readSlice,
  serializeComposer,
  showText,
  toDocument,
  type ShowToken,
} from './document.ts'
import { useMenu } from './useMenu.tsx'
import '../messages/messages.css'

interface Props {
  /** Another one brings its own text and forgets what could be undone. */
  conversationId: string
  text: string
  onText(text: string): void
  /** Enter. */
  onSend(text: string): void
  onImages(files: File[]): void
  mentions: MentionSource
  showToken: ShowToken
  label: string
  placeholder: string
  disabled: boolean
  onEditor(editor: Editor): void
}

const imagesIn = (clipboard: DataTransfer | null) =>
  [...(clipboard?.files ?? [])].filter(({ type }) => type.startsWith('image/'))

/** Tells words that came from elsewhere from the echo of those typed here, which may come late. */
function useEcho(
  { text, conversationId }: Pick<Props, 'text' | 'conversationId'>,
  editor: Editor,
  onMoved: () => void,
) {
  const told = useRef([text])
  const shown = useRef(conversationId)
  const adopt = useEffectEvent((next: string, of: string) => {
    if (shown.current !== of) {
      shown.current = of
      told.current = [next]
      if (editor.isDestroyed) return
      // The next word was not meant for this conversation.
      editor.view.dom.blur()
      beginText(editor, next)
      return onMoved()
    }
    const at = told.current.indexOf(next)
    told.current = at < 0 ? [next] : told.current.slice(at)
    if (at < 0 && !editor.isDestroyed && next !== serializeComposer(editor)) showText(editor, next)
  })
  useLayoutEffect(() => adopt(text, conversationId), [text, conversationId])
  return (typed: string) => told.current.push(typed)
}

/** A box for plain text in which mentions show as names. */
export function ComposerBox({ conversationId, text, mentions, showToken, label, placeholder, disabled, ...on }: Props) {
  const t = useText()
  const { addNotification } = useNotifications()
  const menu = useMenu(mentions)
  const [shown] = useState(() => createStore(showToken))
  useLayoutEffect(() => shown.set(() => showToken), [shown, showToken])
  const [extensions] = useState(() => [Document, Paragraph, Text, HardBreak, UndoRedo, createTokenNode(shown)])
  const [content] = useState(() => toDocument(text))

  const editor: Editor = useEditor({
    extensions,
    content,
    injectCSS: false,
    editorProps: {
      attributes: {
        class: 'min-h-8 py-1.75 leading-4.5 wrap-anywhere whitespace-break-spaces select-text outline-none',
        role: 'textbox',
        'aria-multiline': 'true',
        'aria-label': label,
        'aria-disabled': String(disabled),
        'aria-placeholder': placeholder,
      },
      handleKeyDown(view, event) {
        if (event.isComposing || view.composing) return false
        if (event.key === 'Backspace' && !event.ctrlKey && !event.metaKey) return removeTokenBeforeCaret(editor)
        if (event.key !== 'Enter' || event.shiftKey) return false
        on.onSend(serializeComposer(editor))
        return true
      },
      // Only what could be read where it was copied: never hidden words, never pictures from elsewhere.
      handlePaste(_view, { clipboardData }) {
        const [words, images] = [clipboardData?.getData('text/plain'), imagesIn(clipboardData)]
        if (words) insertPlain(editor, words, images.length > 0)
        if (images.length) on.onImages(images)
        else if (clipboardData?.files.length && !words)
          addNotification({ type: 'info', message: t('appChat.onlyPictures') })
        return true
      },
      clipboardTextSerializer: readSlice,
    },
    onUpdate({ editor: changed }) {
      const typed = serializeComposer(changed)
      echo(typed)
      if (typed !== text) on.onText(typed)
      menu.follow(changed, true)
    },
    onSelectionUpdate: ({ editor: changed }) => menu.follow(changed, false),
  })
  const echo = useEcho({ text, conversationId }, editor, menu.close)
  useEffect(() => {
    if (!editor.isDestroyed) editor.setEditable(!disabled, false)
  }, [editor, disabled])
  const { onEditor } = on
  const begin = useEffectEvent(() => {
    // On a busy computer the first one is thrown away before it is shown; another follows.
    if (editor.isDestroyed) return
    beginText(editor, text)
    onEditor(editor)
  })
  useEffect(() => begin(), [editor])

  return (
    // Above its buttons where these would leave too little room for words.
    <div className="relative order-first max-h-28 min-w-0 basis-full overflow-y-auto px-1.5 @xs:order-none @xs:flex-1 @xs:px-1">
      {!text && (
        <span
          aria-hidden
          // Why nobody can write here is read to its end.
          className={`pointer-events-none inset-x-1.5 top-1.75 @xs:inset-x-1 leading-4.5 text-faint ${disabled ? 'block py-1.75' : 'absolute truncate'}`}
        >
          {placeholder}
        </span>
      )}
      <EditorContent editor={editor} className={disabled && !text ? 'hidden' : ''} />
      {menu.draw(editor)}
    </div>
  )
}
