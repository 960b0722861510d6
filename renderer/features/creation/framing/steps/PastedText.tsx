/*
 * Shows a button while `text` is null and a text field once it is a string, even an empty one. The
 * text belongs to the parent: clicking the button sends '', typing sends the new value, and
 * cancelling sends null. Adding goes through `onAdd`, and the field closes when the parent sets
 * `text` back to null.
 */
import { ClipboardPaste } from 'lucide-react'
import { useState } from 'react'
import { useText } from '../../../../core/i18n.ts'
import { Button } from '../../../../ui/Button.tsx'

interface Props {
  /** Null while nobody writes one. */
  text: string | null
  disabled: boolean
  onChange(text: string | null): void
  onAdd(): void
}

/** A text that stands in no file. */
export function PastedText({ text, disabled, onChange, onAdd }: Props) {
  const t = useText()
  // False on the first drawing, so the button doesn't take the focus when the page opens; true
  // once the field has been closed.
  const [wasOpen, setWasOpen] = useState(false)
  const close = () => {
    onChange(null)
    setWasOpen(true)
  }
  // Tests for null and not for falsiness: an emptied field must stay open.
  if (text === null)
    return (
      <Button
        variant="ghost"
        size="sm"
        className="justify-self-start"
        // The keyboard was in what has just closed.
        autoFocus={wasOpen}
        disabled={disabled}
        onClick={() => onChange('')}
      >
        <ClipboardPaste size={14} aria-hidden />
        {t('wizard.pasteManually')}
      </Button>
    )
  return (
    <div className="grid gap-2">
      <textarea
        autoFocus
        rows={4}
        aria-label={t('wizard.pasteContentPlaceholder')}
        placeholder={t('wizard.pasteContentPlaceholder')}
        value={text}
        disabled={disabled}
        onChange={({ target }) => onChange(target.value)}
        className="quillon-input min-h-20 resize-y"
      />
      <div className="flex justify-end gap-2">
        <Button variant="ghost" size="sm" disabled={disabled} onClick={close}>
          {t('common.cancel')}
        </Button>
        <Button
          variant="secondary"
          size="sm"
          disabled={!text.trim() || disabled}
          onClick={() => {
            onAdd()
            setWasOpen(true)
          }}
        >
          {t('common.add')}
        </Button>
      </div>
    </div>
  )
}
