import { useId, type Ref } from 'react'
import { useText } from '../../../core/i18n.ts'
import { Textarea } from '../../../ui/Textarea.tsx'
import { MOST_REPLY } from '../logic/drafts.ts'

interface Props {
  label: string
  value: string
  onChange(value: string): void
  /** Ctrl and Enter, as in every other place in which people write to somebody. */
  onSubmit(): void
  disabled?: boolean
  readOnly?: boolean
  fieldRef?: Ref<HTMLTextAreaElement>
}

export function ReplyField({ label, value, onChange, onSubmit, fieldRef, ...field }: Props) {
  const id = useId()
  return (
    <div className="grid gap-1.5">
      <label htmlFor={id} className="text-xs leading-4 font-medium text-muted">
        {label}
      </label>
      <Textarea
        {...field}
        ref={fieldRef}
        id={id}
        value={value}
        maxLength={MOST_REPLY}
        autoResize
        className="max-h-40 min-h-16 overflow-y-auto!"
        onChange={(event) => onChange(event.target.value)}
        onKeyDown={(event) => {
          if (event.key !== 'Enter' || !(event.ctrlKey || event.metaKey) || !value.trim()) return
          event.preventDefault()
          onSubmit()
        }}
      />
    </div>
  )
}

/** What was written and can no longer be sent from here, to be read and copied. */
export function UnsentDraft({ draft }: { draft: string }) {
  const t = useText()
  return (
    <section className="text-sm">
      <h3 className="font-semibold">{t('delegation.draft')}</h3>
      <blockquote className="mt-1.5 border-l-2 border-line-strong pl-3 whitespace-pre-wrap text-muted select-text">
        {draft}
      </blockquote>
    </section>
  )
}

/** Says that what was written is not lost. */
export function DraftStatus({ draft, isKept }: { draft: string; isKept: boolean }) {
  const t = useText()
  return (
    <span role="status" className={`min-w-0 flex-1 text-2xs leading-4 ${isKept ? 'text-faint' : 'text-warning'}`}>
      {draft && t(isKept ? 'delegation.draftSaved' : 'delegation.draftStorageFailed')}
    </span>
  )
}
