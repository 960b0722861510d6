import { useState } from 'react'
import { useText } from '../../../core/i18n.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { Button } from '../../../ui/Button.tsx'
import { Input } from '../../../ui/Input.tsx'
import { Textarea } from '../../../ui/Textarea.tsx'
import { useFormAutosave } from '../../../ui/forms/useFormAutosave.ts'

const SAVED_AFTER_MS = 500

interface Props {
  /** Names the channel and the field in the whole program. */
  draftName: string
  label: string
  value: string
  onSave(value: string): Promise<unknown>
  /** What to say while it is empty. A text that may be empty keeps its blanks and may have lines. */
  required?: string
}

/** Saves itself shortly after the last key, or at once when the settings close. */
export function ChannelField({ draftName, label, value, onSave, required }: Props) {
  const t = useText()
  const [typed, setTyped] = useState(value)
  const wanted = required ? typed.trim() : typed
  const isMissing = required !== undefined && !wanted
  const { state, error, retry } = useFormAutosave({
    draftKey: wanted,
    serverKey: value,
    save: () => onSave(wanted),
    canSave: !isMissing,
    onServerChange: () => setTyped(value),
    delay: SAVED_AFTER_MS,
    isOneText: true,
    keep: { name: draftName, draft: typed, restore: setTyped },
  })
  const problem = isMissing
    ? required
    : state === 'error'
      ? safeErrorMessage(error, t('api.chat.updateConversationError'))
      : ''
  const field = { label, value: typed, error: problem }
  return (
    <div>
      {required ? (
        <Input {...field} autoFocus onChange={({ target }) => setTyped(target.value)} />
      ) : (
        <Textarea {...field} autoResize onChange={({ target }) => setTyped(target.value)} />
      )}
      {state === 'error' && (
        <Button variant="secondary" size="sm" className="mt-2" onClick={retry}>
          {t('common.retry')}
        </Button>
      )}
    </div>
  )
}
