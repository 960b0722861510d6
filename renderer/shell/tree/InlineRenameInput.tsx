import { useRef, useState } from 'react'
import { useText } from '../../core/i18n.ts'
import { useLeave } from '../../ui/fields/useLeave.ts'
import { useRescue } from '../../ui/forms/useRescue.ts'

interface Props {
  name: string
  /** Answers whether the new name was taken. Whoever refuses it says why, and it stays to be mended or sent again. */
  onCommit(name: string): Promise<boolean>
  /** The name was taken, or nothing came of it. */
  onEnd(): void
}

/** Enter and leaving the field take the new name over, Escape drops it. */
export function InlineRenameInput({ name, onCommit, onEnd }: Props) {
  const t = useText()
  const [draft, setDraft] = useState(name ?? '')
  const [isSaving, setSaving] = useState(false)
  const rescue = useRescue()
  const field = useRef<HTMLInputElement>(null)
  // The field also loses the focus when a key has ended it.
  const hasEnded = useRef(false)
  const end = async (commit: boolean) => {
    if (hasEnded.current) return
    hasEnded.current = true
    const next = draft.trim()
    if (!commit || !next || next === name) return onEnd()
    setSaving(true)
    const isTaken = await onCommit(next)
    // Another one may be renamed by now, or somebody has deleted what had this name.
    if (!field.current) return isTaken ? undefined : rescue(next, false)
    if (isTaken) return onEnd()
    setSaving(false)
    hasEnded.current = false
  }
  useLeave(() => {
    if (draft.trim() !== name) void end(true)
  })
  return (
    <input
      ref={field}
      autoFocus
      aria-label={t('common.name')}
      value={draft}
      readOnly={isSaving}
      className="block h-7 w-full rounded-sm border border-accent bg-floor px-1.5 text-sm outline-none select-text"
      onFocus={(event) => event.currentTarget.select()}
      onChange={(event) => setDraft(event.target.value)}
      onBlur={() => void end(true)}
      onKeyDown={(event) => {
        if (event.nativeEvent.isComposing) return
        if (event.key === 'Enter') void end(true)
        if (event.key !== 'Escape') return
        event.preventDefault()
        void end(false)
      }}
    />
  )
}
