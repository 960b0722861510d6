import type { JSONContent } from '@tiptap/core'
import type { Node } from '@tiptap/pm/model'
import { EditorContent, useEditor } from '@tiptap/react'
import { useEffect, useEffectEvent, useRef, useState, type MouseEvent } from 'react'
import { text, useText } from '../../core/i18n.ts'
import { longTextClass } from '../markdown/long-text.ts'
import { useMentions } from '../references/useMentions.ts'
import { useFollowLink } from '../references/useFollowLink.ts'
import { editedText } from './edited-text.ts'
import './editor.css'
import { editorExtensions } from './extensions.ts'
import { SelectionBubbleMenu } from './menus/SelectionBubbleMenu.tsx'
import { TableMenu } from './menus/TableMenu.tsx'
import { TypedMenus } from './menus/TypedMenus.tsx'
import { StoredText } from './nodes/stored-text.ts'
import { getPastedImageFiles } from './pasted-images.ts'
import type { WriteMarkdown } from './prepare.ts'
import Toolbar from './toolbar/Toolbar.tsx'
import type { RichTextEditorProps } from './types.ts'
import { useDictation } from './useDictation.ts'
import { useEditorFocus } from './useEditorFocus.ts'

interface Props extends RichTextEditorProps {
  opened: { content: JSONContent | string; track: (doc: Node) => WriteMarkdown }
}

export function LiveEditor({ opened, editable = true, ...props }: Props) {
  const t = useText()
  const { content, contentFormat, label, placeholder, workspaceSlugs, onOpenMediaLibrary, onPasteImageFiles } = props
  const area = useRef<HTMLDivElement>(null)
  const [extensions] = useState(() => [
    ...editorExtensions({ editable, placeholder: () => placeholder ?? text('editor.placeholder') }),
    StoredText.configure({ track: opened.track }),
  ])
  const editor = useEditor({
    extensions,
    content: opened.content,
    editable,
    injectCSS: false,
    editorProps: {
      attributes: {
        class: `quillon-markdown quillon-editor ${editable ? 'quillon-editor-open' : ''} ${longTextClass(content)}`,
        spellcheck: 'false',
        'aria-label': label ?? t('editor.label'),
        ...(editable && { role: 'textbox', 'aria-multiline': 'true' }),
      },
      handlePaste(_view, { clipboardData }) {
        const files = onPasteImageFiles ? getPastedImageFiles(clipboardData) : []
        if (files.length > 0) onPasteImageFiles?.(files)
        return files.length > 0
      },
    },
    onUpdate({ editor: { state }, transaction }) {
      // The editor adds a line to write on below some blocks by itself.
      if (transaction.docChanged) props.onChange?.(editedText(state))
    },
  })
  const isFocused = useEditorFocus(editor, area)
  useDictation(editor, area, editable && props.allowVoiceDictation === true)

  const { onEditorReady } = props
  const isReady = useEffectEvent(() => {
    // One whose drawing took too long was given up: another comes.
    if (!editor.isDestroyed) onEditorReady?.(editor)
  })
  useEffect(() => isReady(), [editor])

  const { mentions, workspace } = useMentions(props.mentions, workspaceSlugs)
  const follow = useFollowLink(mentions, workspace)
  const onClick = (event: MouseEvent) => {
    const href = (event.target as Element).closest('a[href]')?.getAttribute('href')
    if (!href || (editable && !event.ctrlKey && !event.metaKey)) return
    event.preventDefault()
    event.stopPropagation()
    follow(href)
  }
  const hasOwnToolbar = editable && !onEditorReady
  return (
    <div
      ref={area}
      role="presentation"
      className="relative"
      data-voice-dictation-allow={editable && props.allowVoiceDictation ? 'true' : undefined}
    >
      {hasOwnToolbar && (
        <div
          inert={!isFocused}
          className={`sticky top-0 z-10 -mx-1 mb-2 bg-surface p-1 transition-opacity ${isFocused ? '' : 'opacity-0'}`}
        >
          <Toolbar editor={editor} {...(onOpenMediaLibrary && { onOpenMediaLibrary })} />
        </div>
      )}
      <EditorContent editor={editor} onClickCapture={onClick} />
      {editable && (
        <>
          {isFocused && <SelectionBubbleMenu editor={editor} />}
          {isFocused && <TableMenu editor={editor} isPlain={contentFormat === 'markdown'} />}
          <TypedMenus
            editor={editor}
            mentions={mentions}
            onOpenMediaLibrary={onOpenMediaLibrary}
            isFocused={isFocused}
          />
        </>
      )}
    </div>
  )
}
