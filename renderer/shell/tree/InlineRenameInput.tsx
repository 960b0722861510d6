import { useRef, useState } from 'react'
import { useText } from '../../core/i18n.ts'

interface Props {
  name: string
  /** Gets the new name; renaming goes on until the promise settles. */
  onCommit(name: string): Promise<void>
  onCancel(): void
}

/** Enter and leaving the field take the new name over, Escape drops it. */
export function InlineRenameInput({ name, onCommit, onCancel }: Props) {
  const t = useText()
  const [draft, setDraft] = useState(name ?? '')
  const [isSaving, setSaving] = useState(false)
  // The field also loses the focus when a key has ended it.
  const hasEnded = useRef(false)
  const end = (commit: boolean) => {
    if (hasEnded.current) return
    hasEnded.current = true
    const next = draft.trim()
    if (!commit || !next || next === name) return onCancel()
    setSaving(true)
    void onCommit(next)
  }
  return (
    <input
      autoFocus
      aria-label={t('common.name')}
      value={draft}
      readOnly={isSaving}
      className="block h-7 w-full rounded-sm border border-accent bg-floor px-1.5 text-sm outline-none select-text"
      onFocus={(event) => event.currentTarget.select()}
      onChange={(event) => setDraft(event.target.value)}
      onBlur={() => end(true)}
      onKeyDown={(event) => {
        if (event.nativeEvent.isComposing) return
        if (event.key === 'Enter') end(true)
        if (event.key !== 'Escape') return
        event.preventDefault()
        end(false)
      }}
    />
  )
}
