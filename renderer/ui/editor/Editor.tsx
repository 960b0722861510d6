import { EditorContent, useEditor } from '@tiptap/react'
import { useEffect, useEffectEvent } from 'react'
import { useText } from '../../core/i18n.ts'
import { editorJsonToMarkdown } from '../markdown/editor-json.ts'
import { renderMarkdownToHtml } from '../markdown/to-html.ts'
import './editor.css'
import { editorExtensions } from './extensions.ts'
import Toolbar from './toolbar/Toolbar.tsx'
import type { RichTextEditorProps } from './types.ts'

function load(content: string, contentFormat: string) {
  if (contentFormat === 'markdown') return renderMarkdownToHtml(content)
  if (contentFormat !== 'tiptap_json' || !content) return content
  try {
    return JSON.parse(content) as object
  } catch {
    return content
  }
}

export default function Editor({ content, contentFormat, editable = true, label, ...props }: RichTextEditorProps) {
  const t = useText()
  const { placeholder = t('editor.placeholder'), onEditorReady, onOpenMediaLibrary } = props
  const editor = useEditor({
    extensions: editorExtensions({ editable, placeholder }),
    content: load(content, contentFormat),
    editable,
    editorProps: {
      attributes: {
        class: `quillon-markdown ${editable ? 'quillon-editor' : ''}`,
        spellcheck: 'false',
        ...(label && { 'aria-label': label }),
      },
    },
    onUpdate({ editor: { state } }) {
      const json = () => JSON.stringify(state.doc)
      props.onChange?.({ json, markdown: () => editorJsonToMarkdown(json()) })
    },
  })
  const isReady = useEffectEvent(() => onEditorReady?.(editor))
  useEffect(() => isReady(), [editor])
  return (
    <div className="relative">
      {editable && !onEditorReady && <Toolbar editor={editor} {...(onOpenMediaLibrary && { onOpenMediaLibrary })} />}
      <EditorContent editor={editor} />
    </div>
  )
}
