import { getText, getTextSerializersFromSchema, type Extensions, type JSONContent } from '@tiptap/core'
import Link from '@tiptap/extension-link'
import { Placeholder } from '@tiptap/extensions'
import StarterKit from '@tiptap/starter-kit'
import { EditorContent, useEditor, useEditorState } from '@tiptap/react'
import { useEffect, useRef, useState } from 'react'
import { createPortal } from 'react-dom'
import { useText } from '../../../core/i18n.ts'
import { isNobodyWriting } from '../../../ui/behaviour/expect-field.ts'
import { editedText } from '../../../ui/editor/edited-text.ts'
import '../../../ui/editor/editor.css'
import { editorExtensions } from '../../../ui/editor/extensions.ts'
import { prepare } from '../../../ui/editor/prepare.ts'
import { FORMATS, formatsAt, type FormatName } from '../../../ui/editor/toolbar/formats.ts'
import { rovingFocus } from '../../../ui/behaviour/roving.ts'
import { ToolbarButton } from '../../../ui/editor/toolbar/ToolbarButton.tsx'
import { useDictation } from '../../../ui/editor/useDictation.ts'
import { parseMailBodyDocument, textToMailBodyJson } from '../drafts/body.ts'
import type { Body } from '../drafts/session.ts'

const BUTTONS = [
  ['bold', 'mail.formatBold'],
  ['italic', 'mail.formatItalic'],
  ['strike', 'mail.formatStrike'],
  ['bulletList', 'mail.formatBulletList'],
  ['orderedList', 'mail.formatOrderedList'],
  ['quote', 'mail.formatQuote'],
] as const satisfies [FormatName, string][]

/** Between a line that is written and the edge of what scrolls. */
const EDGE = 12

/** The line that is written must not hide behind what stays at the bottom, which grows with files and questions. */
const roomAbove = (toolbar: HTMLElement | null) => ({
  top: EDGE,
  left: 0,
  right: 0,
  get bottom() {
    return (toolbar?.parentElement?.offsetHeight ?? 0) + EDGE
  },
})

const PLAIN = ['doc', 'paragraph', 'text', 'bulletList', 'orderedList', 'listItem', 'blockquote', 'hardBreak']
const isPlain = ({ type = '', content = [] }: JSONContent): boolean => PLAIN.includes(type) && content.every(isPlain)

const mailExtensions = (placeholder: string): Extensions => [
  StarterKit.configure({ heading: false, codeBlock: false, link: false }),
  Link.configure({ openOnClick: false, autolink: true, linkOnPaste: true }),
  Placeholder.configure({ placeholder }),
]

/**
 * What a mailbox's own program wrote may hold tables and headings: they stay, though nobody makes them here. What even
 * the program's whole editor can't read opens as its words.
 */
function open(json: string, text: string, placeholder: string): { extensions: Extensions; content: JSONContent } {
  const content = parseMailBodyDocument(json) as JSONContent
  if (isPlain(content)) return { extensions: mailExtensions(placeholder), content }
  const whole = editorExtensions({ editable: true, placeholder })
  const isReadable = prepare(JSON.stringify(content), 'tiptap_json', true).kind === 'open'
  return { extensions: whole, content: isReadable ? content : (JSON.parse(textToMailBodyJson(text)) as JSONContent) }
}

interface Props {
  /** Read once: another body gives the editor another `key`. */
  json: string
  /** The same without its formats. */
  text: string
  placeholder: string
  isDisabled: boolean
  takesFocus: boolean
  /** Words that were just typed: their writer goes on behind them. */
  isGoingOn: boolean
  /** Where its buttons stand: in what stays at the bottom while a long text is scrolled. */
  toolbar: HTMLElement | null
  /** After every change that a person makes. What it hands over is made when somebody asks for it. */
  onChange(body: () => Body): void
}

export default function MailRichTextEditor({
  json,
  text,
  placeholder,
  isDisabled,
  takesFocus,
  isGoingOn,
  toolbar,
  onChange,
}: Props) {
  const t = useText()
  const area = useRef<HTMLDivElement>(null)
  const [opened] = useState(() => open(json, text, placeholder))
  const room = roomAbove(toolbar)
  const editor = useEditor({
    extensions: opened.extensions,
    content: opened.content,
    editable: !isDisabled,
    injectCSS: false,
    editorProps: {
      scrollThreshold: room,
      scrollMargin: room,
      attributes: {
        class: 'quillon-markdown quillon-editor quillon-editor-open min-h-32 outline-none',
        role: 'textbox',
        'aria-multiline': 'true',
        'aria-label': placeholder,
      },
    },
    onUpdate({ editor: { state, schema }, transaction }) {
      if (!transaction.docChanged) return
      onChange(() => ({
        json: editedText(state).json(),
        text: getText(state.doc, { textSerializers: getTextSerializersFromSchema(schema) }),
      }))
    },
  })
  useDictation(editor, area, !isDisabled)
  useEffect(() => {
    editor.setEditable(!isDisabled, false)
  }, [editor, isDisabled])
  useEffect(() => {
    if (!takesFocus || !isNobodyWriting()) return
    const frame = requestAnimationFrame(() => {
      if (!editor.isDestroyed) editor.commands.focus(isGoingOn ? 'end' : 'start', { scrollIntoView: false })
    })
    return () => cancelAnimationFrame(frame)
  }, [editor, takesFocus, isGoingOn])
  const on = useEditorState({ editor, selector: ({ editor: now }) => formatsAt(now) })
  const buttons = (
    <div
      role="toolbar"
      tabIndex={-1}
      aria-label={t('mail.formattingToolbar')}
      className="-mx-1 flex flex-wrap items-center px-1 py-1.5"
      // The text keeps its selection.
      onMouseDown={(event) => event.preventDefault()}
      {...rovingFocus}
    >
      {BUTTONS.map(([name, label]) => (
        <ToolbarButton
          key={name}
          isLarge
          icon={FORMATS[name].icon}
          label={t(label)}
          active={on[name]}
          disabled={isDisabled}
          onClick={() => FORMATS[name].toggle(editor.chain().focus()).run()}
        />
      ))}
    </div>
  )
  return (
    <div
      ref={area}
      role="presentation"
      className="flex flex-1 flex-col"
      data-voice-dictation-allow={isDisabled ? undefined : 'true'}
    >
      <EditorContent editor={editor} className="flex-1 py-3" />
      {toolbar && createPortal(buttons, toolbar)}
    </div>
  )
}
