import { useEditorState } from '@tiptap/react'
import { Bold, Italic, List, Redo2, Undo2 } from 'lucide-react'
import { useText } from '../../../core/i18n.ts'
import { IconButton } from '../../IconButton.tsx'
import type { EditorToolbarProps } from '../types.ts'

/** The formatting controls above a text. */
export default function Toolbar({ editor, rightSlot }: EditorToolbarProps) {
  const t = useText()
  const now = useEditorState({
    editor,
    selector: ({ editor: at }) =>
      at && {
        bold: at.isActive('bold'),
        italic: at.isActive('italic'),
        bulletList: at.isActive('bulletList'),
        canUndo: at.can().undo(),
        canRedo: at.can().redo(),
      },
  })
  if (!editor || !now) return null
  const run = () => editor.chain().focus()
  return (
    <div role="toolbar" aria-label={t('editorToolbar.label')} className="flex flex-wrap items-center gap-0.5">
      <IconButton
        size="sm"
        icon={<Bold />}
        label={t('editorToolbar.bold')}
        selected={now.bold}
        onClick={() => run().toggleBold().run()}
      />
      <IconButton
        size="sm"
        icon={<Italic />}
        label={t('editorToolbar.italic')}
        selected={now.italic}
        onClick={() => run().toggleItalic().run()}
      />
      <IconButton
        size="sm"
        icon={<List />}
        label={t('editorToolbar.bulletList')}
        selected={now.bulletList}
        onClick={() => run().toggleBulletList().run()}
      />
      <IconButton
        size="sm"
        icon={<Undo2 />}
        label={t('editorToolbar.undo')}
        disabled={!now.canUndo}
        onClick={() => run().undo().run()}
      />
      <IconButton
        size="sm"
        icon={<Redo2 />}
        label={t('editorToolbar.redo')}
        disabled={!now.canRedo}
        onClick={() => run().redo().run()}
      />
      <div className="ml-auto flex items-center gap-1">{rightSlot}</div>
    </div>
  )
}
