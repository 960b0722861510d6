/*
 * Renders the row of formatting controls and keeps it in step with the editor. `stateOf` condenses
 * the editor into a few flags, which `Buttons` subscribes to and hands on to the single controls.
 * Clicks go the other way, as command chains on the editor, whose change then brings new flags.
 * The link and help buttons each hold their own open state for a popover.
 */
import type { Editor } from '@tiptap/core'
import { useEditorState } from '@tiptap/react'
import { Image, Keyboard, Link, Minus, Pilcrow, Redo2, Undo2 } from 'lucide-react'
import { useRef, useState } from 'react'
import { useText } from '../../../core/i18n.ts'
import type { EditorToolbarProps } from '../types.ts'
import { convertToParagraph, formatsAt } from './formats.ts'
import { LinkForm } from './LinkForm.tsx'
import { Popover } from '../../menu/Popover.tsx'
import { oneStop } from '../../behaviour/roving.ts'
import { ShortcutsHelp } from './ShortcutsHelp.tsx'
import { FormatButtons, Separator, ToolbarButton } from './ToolbarButton.tsx'

/**
 * Calls through `can()` are dry runs that change nothing in the document. Lists don't count for
 * `canConvert`: in a plain bullet list the button for paragraphs stays away, while in a heading,
 * quote or code block it appears.
 */
const stateOf = (editor: Editor) => ({
  on: formatsAt(editor),
  isInLink: editor.isActive('link'),
  canUndo: editor.can().undo(),
  canRedo: editor.can().redo(),
  canConvert: ['heading', 'blockquote', 'codeBlock'].some((name) => editor.isActive(name)),
})

/**
 * Two ways lead out of the popover. The form closes it through its own `onClose` and focuses the
 * text itself; for leaving the popover otherwise, `onLeave` gives the focus back to the text.
 */
function LinkButton({ editor, isInLink }: { editor: Editor; isInLink: boolean }) {
  const t = useText()
  const button = useRef<HTMLButtonElement>(null)
  const [isOpen, setOpen] = useState(false)
  return (
    <>
      <ToolbarButton
        ref={button}
        icon={Link}
        label={t('editorToolbar.link')}
        active={isInLink}
        aria-expanded={isOpen}
        onClick={() => setOpen(!isOpen)}
      />
      {isOpen && (
        <Popover
          label={t('editorToolbar.insertLink')}
          anchorRef={button}
          onClose={() => setOpen(false)}
          onLeave={() => editor.commands.focus()}
        >
          <LinkForm editor={editor} applyLabel={t('common.apply')} onClose={() => setOpen(false)} />
        </Popover>
      )}
    </>
  )
}

/**
 * Unlike the link popover it passes no `onLeave`, as reading the list has nothing to do with the
 * selection in the text.
 */
function HelpButton() {
  const t = useText()
  const button = useRef<HTMLButtonElement>(null)
  const [isOpen, setOpen] = useState(false)
  const label = t('editorToolbar.keyboardShortcuts')
  return (
    <>
      <ToolbarButton ref={button} icon={Keyboard} label={label} active={isOpen} onClick={() => setOpen(!isOpen)} />
      {isOpen && (
        <Popover label={label} anchorRef={button} isAtEnd onClose={() => setOpen(false)}>
          <ShortcutsHelp onClose={() => setOpen(false)} />
        </Popover>
      )}
    </>
  )
}

/**
 * Without `onOpenMediaLibrary` there is no picture button at all, rather than a disabled one.
 * `oneStop` is spread onto the bar itself, because its handlers look for the buttons inside the
 * element they are attached to.
 */
function Buttons({ editor, onOpenMediaLibrary, rightSlot }: EditorToolbarProps & { editor: Editor }) {
  const t = useText()
  // The editor changes without React knowing. This subscription computes the flags anew after its
  // transactions and renders again when they differ; reading `editor.isActive` directly in the
  // markup would leave the buttons stale.
  const { on, ...now } = useEditorState({ editor, selector: ({ editor: at }) => stateOf(at) })
  const formats = { editor, on, as: ToolbarButton }
  // A function, because a chain collects its commands for one `run()` and each click needs a new
  // one. Focusing comes first, so that a button pressed by keyboard also leads back into the text.
  const run = () => editor.chain().focus()
  return (
    <div
      role="toolbar"
      tabIndex={-1}
      aria-label={t('editorToolbar.label')}
      className="flex flex-wrap items-center"
      // The text keeps its selection.
      onMouseDown={(event) => event.preventDefault()}
      {...oneStop}
    >
      <FormatButtons {...formats} names={['bold', 'italic', 'strike', 'code']} />
      <Separator />
      <FormatButtons {...formats} names={['heading1', 'heading2', 'heading3']} />
      <Separator />
      <FormatButtons {...formats} names={['bulletList', 'orderedList', 'checklist']} />
      <Separator />
      <FormatButtons {...formats} names={['quote']} />
      <ToolbarButton
        icon={Minus}
        label={t('editorToolbar.separator')}
        onClick={() => run().setHorizontalRule().run()}
      />
      <LinkButton editor={editor} isInLink={now.isInLink} />
      {onOpenMediaLibrary && (
        <ToolbarButton icon={Image} label={t('editorToolbar.image')} onClick={onOpenMediaLibrary} />
      )}
      <Separator />
      <ToolbarButton
        icon={Undo2}
        label={t('editorToolbar.undo')}
        disabled={!now.canUndo}
        onClick={() => run().undo().run()}
      />
      <ToolbarButton
        icon={Redo2}
        label={t('editorToolbar.redo')}
        disabled={!now.canRedo}
        onClick={() => run().redo().run()}
      />
      {now.canConvert && (
        <>
          <Separator />
          <ToolbarButton
            icon={Pilcrow}
            label={t('editorToolbar.convertToParagraph')}
            onClick={() => convertToParagraph(editor)}
          />
        </>
      )}
      <div className="ml-auto flex items-center gap-1">
        {rightSlot}
        <HelpButton />
      </div>
    </div>
  )
}

/** The formatting controls above a text. */
export default function Toolbar({ editor, ...props }: EditorToolbarProps) {
  // The editor is null until it has been created. The check stands here and not in `Buttons`,
  // whose hooks need a real editor and may not be called conditionally.
  return editor && <Buttons editor={editor} {...props} />
}
