/*
 * Offers a text field and a send button without any state of its own: the text comes from `draft`,
 * and changes leave through `onDraft`. Enter and the button both send with an empty list.
 */
import { SendHorizontal } from 'lucide-react'
import type { KeyboardEvent } from 'react'
import { useText } from '../../../core/i18n.ts'
import { IconButton } from '../../../ui/IconButton.tsx'
import { Textarea } from '../../../ui/Textarea.tsx'
import type { ComposerProps } from '../contract.ts'

/** A field for words alone. */
export function PlainComposer({ placeLabel, placeholder, draft, onDraft, onSend, disabled }: ComposerProps) {
  const t = useText()
  // Blanks and line breaks alone count as nothing to send.
  const isEmpty = !draft.text.trim()
  const onKeyDown = (event: KeyboardEvent) => {
    // Shift+Enter stays a line break, and an Enter during IME composition only confirms
    // characters.
    if (event.key !== 'Enter' || event.shiftKey || event.nativeEvent.isComposing) return
    // Also for an empty draft, which would otherwise gain a line.
    event.preventDefault()
    if (!isEmpty) onSend([])
  }
  return (
    <div className="flex items-end gap-2">
      <Textarea
        rows={1}
        aria-label={t('appChat.placeholderForSpace', { space: placeLabel })}
        placeholder={placeholder}
        value={draft.text}
        disabled={disabled}
        onChange={(event) => onDraft({ text: event.target.value })}
        onKeyDown={onKeyDown}
      />
      <IconButton
        icon={<SendHorizontal aria-hidden />}
        label={t('appChat.send')}
        disabled={disabled || isEmpty}
        onClick={() => onSend([])}
      />
    </div>
  )
}
