import { ClipboardPaste } from 'lucide-react'
import { useState } from 'react'
import { useText } from '../../../../core/i18n.ts'
import { Button } from '../../../../ui/Button.tsx'

/** A text that stands in no file. */
export function PastedText({ disabled, onAdd }: { disabled: boolean; onAdd(text: string): void }) {
  const t = useText()
  const [text, setText] = useState<string | null>(null)
  const [wasOpen, setWasOpen] = useState(false)
  const close = () => {
    setText(null)
    setWasOpen(true)
  }
  if (text === null)
    return (
      <Button
        variant="ghost"
        size="sm"
        className="justify-self-start"
        // The keyboard was in what has just closed.
        autoFocus={wasOpen}
        disabled={disabled}
        onClick={() => setText('')}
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
        onChange={({ target }) => setText(target.value)}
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
            onAdd(text.trim())
            close()
          }}
        >
          {t('common.add')}
        </Button>
      </div>
    </div>
  )
}
