/*
 * Edits the address of the link at the selection, or writes a new link where nothing is selected.
 * What is typed is trimmed, completed to a full address and handed to the editor. If the editor
 * refuses it, the form stays open with an alert; otherwise it closes and the text gets the focus
 * back.
 */
import type { Editor } from '@tiptap/core'
import { Unlink } from 'lucide-react'
import { useId, useState } from 'react'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../Button.tsx'
import { isFileReference } from '../../markdown/file-references.ts'
import { ToolbarButton } from './ToolbarButton.tsx'

interface Props {
  editor: Editor
  applyLabel: string
  onClose(): void
}

/** People leave the beginning of an address out, without which it would lead nowhere. */
const addressOf = (typed: string) =>
  /^[\w-]+(?:\.[\w-]+)+(?:[/?#:]|$)/.test(typed) && !isFileReference(typed) ? `https://${typed}` : typed

/** Gives the selected words their address. Where none are, the address itself is written. False for one that runs code. */
function setLink(editor: Editor, href: string, words: string): boolean {
  // A cursor inside a link is not this case: there `extendMarkRange` widens it to the whole link,
  // so that all of it gets the new address.
  const isInText = editor.state.selection.empty && !editor.isActive('link')
  if (!isInText) return editor.chain().extendMarkRange('link').setLink({ href }).run()
  const link = { type: 'text', text: words, marks: [{ type: 'link', attrs: { href } }] }
  // `insertContent` doesn't go through `setLink`, so the address is tested with `can()` first. The
  // space after it has no mark, so that typing goes on outside the link.
  return editor.can().setLink({ href }) && editor.commands.insertContent([link, { type: 'text', text: ' ' }])
}

/** Where the selected words lead. */
export function LinkForm({ editor, applyLabel, onClose }: Props) {
  const t = useText()
  const id = useId()
  // Read once, when the form opens. The button that removes the link depends on this value and not
  // on what is being typed.
  const [current] = useState(() => String(editor.getAttributes('link')['href'] ?? ''))
  const [address, setAddress] = useState(current)
  const [isRefused, setRefused] = useState(false)
  const close = () => {
    onClose()
    editor.commands.focus()
  }
  const apply = () => {
    const words = address.trim()
    if (words && !setLink(editor, addressOf(words), words)) return setRefused(true)
    close()
  }
  return (
    <div className="flex flex-col gap-1.5">
      <div className="flex items-center gap-1.5">
        <input
          // oxlint-disable-next-line jsx-a11y/no-autofocus -- it opened to be typed into
          autoFocus
          type="url"
          aria-label={t('editorToolbar.linkUrl')}
          aria-invalid={isRefused}
          aria-describedby={isRefused ? id : undefined}
          placeholder="https://..."
          className="quillon-input quillon-input-compact w-56"
          value={address}
          onFocus={(event) => event.target.select()}
          onChange={(event) => {
            setAddress(event.target.value)
            setRefused(false)
          }}
          onKeyDown={(event) => {
            // While an input method is composing, Enter confirms its suggestion and must not apply
            // a half-written address.
            if (event.nativeEvent.isComposing || (event.key !== 'Enter' && event.key !== 'Escape')) return
            event.preventDefault()
            event.stopPropagation()
            if (event.key === 'Enter') apply()
            else close()
          }}
        />
        <Button size="sm" onClick={apply}>
          {applyLabel}
        </Button>
        {current && (
          <ToolbarButton
            icon={Unlink}
            label={t('editorToolbar.removeLink')}
            onClick={() => {
              // Without widening the range first, a cursor in the middle of a link would have
              // nothing selected to take the mark from.
              editor.chain().extendMarkRange('link').unsetLink().run()
              close()
            }}
          />
        )}
      </div>
      {isRefused && (
        <p id={id} role="alert" className="text-xs text-error">
          {t('editorToolbar.linkRefused')}
        </p>
      )}
    </div>
  )
}
