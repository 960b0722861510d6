/*
 * Shows formatting buttons over a selection. Each change of the selection measures the place anew,
 * and a null place takes the bar away, together with a link form that was open in it. The buttons
 * read the active formats from the editor's state on their own, so they stay right without the
 * place being touched.
 */
import type { Editor } from '@tiptap/core'
import { useEditorState } from '@tiptap/react'
import { Link } from 'lucide-react'
import { useEffect, useState } from 'react'
import { useText } from '../../../core/i18n.ts'
import { formatsAt } from '../toolbar/formats.ts'
import { LinkForm } from '../toolbar/LinkForm.tsx'
import { BubbleMenuButton, FormatButtons, Separator } from '../toolbar/ToolbarButton.tsx'
import { FloatingBar, type BarPlace } from './FloatingBar.tsx'

const ABOVE = 44

/**
 * Takes the middle between both ends of the selection and goes 44 pixels up from its start: a
 * start at top 30 gives -14, raised to 4 so that the bar stays in the window. Ends at left 100 and
 * 300 give 200, which fits only a bar drawn with `isCentred`.
 */
function placeOver(editor: Editor): BarPlace | null {
  const { state, view } = editor
  const { from, to, empty } = state.selection
  if (empty || editor.isActive('table') || editor.isActive('codeBlock')) return null
  try {
    const [start, end] = [view.coordsAtPos(from), view.coordsAtPos(to)]
    return { top: Math.max(4, start.top - ABOVE), left: (start.left + end.left) / 2 }
  } catch {
    // A position the view cannot measure hides the bar; the error must not reach the render, where
    // the first place is computed.
    return null
  }
}

function Buttons({ editor }: { editor: Editor }) {
  const t = useText()
  const [isLinking, setLinking] = useState(false)
  const { on, isInLink } = useEditorState({
    editor,
    selector: ({ editor: at }) => ({ on: formatsAt(at), isInLink: at.isActive('link') }),
  })
  const formats = { editor, on, as: BubbleMenuButton }
  if (isLinking) return <LinkForm editor={editor} applyLabel="OK" onClose={() => setLinking(false)} />
  return (
    <>
      <FormatButtons {...formats} names={['bold', 'italic', 'strike', 'code']} />
      <Separator />
      <FormatButtons {...formats} names={['heading1', 'heading2', 'heading3']} />
      <Separator />
      <FormatButtons {...formats} names={['bulletList', 'orderedList', 'quote']} />
      <Separator />
      <BubbleMenuButton
        icon={Link}
        label={t('editorToolbar.link')}
        active={isInLink}
        onClick={() => setLinking(true)}
      />
    </>
  )
}

/** Formats for the selected words, just above them. */
export function SelectionBubbleMenu({ editor }: { editor: Editor }) {
  const t = useText()
  const [place, setPlace] = useState(() => placeOver(editor))
  useEffect(() => {
    const update = () => setPlace(placeOver(editor))
    editor.on('selectionUpdate', update)
    return () => void editor.off('selectionUpdate', update)
  }, [editor])
  return (
    place && (
      <FloatingBar editor={editor} label={t('editorToolbar.label')} place={place} isCentred>
        <Buttons editor={editor} />
      </FloatingBar>
    )
  )
}
