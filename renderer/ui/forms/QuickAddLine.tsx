import { Plus } from 'lucide-react'
import type { TextKey } from '../../core/texts.ts'
import { isThere, type Attempt } from './made-once.ts'
import { UnsentEntries } from './UnsentEntries.tsx'
import { useOutbox } from './useOutbox.ts'
import { useSessionDraft } from './useSessionDraft.ts'

interface Props {
  /** Names the list in the whole program: what is typed and what is not stored yet are kept under it. */
  name: string
  /** For the feature's sender of this kind. */
  at: unknown
  label: string
  /** What the list shows already. */
  shown: readonly { id: string; label: string }[]
  maxLength?: number
  /** Uses `sendOnce` with the attempt, and rejects when it was not done. */
  add(text: string, attempt: Attempt): Promise<unknown>
  fallback: TextKey
  className?: string
}

/** A line whose Enter adds one thing after the other, without waiting for the cloud. */
export function QuickAddLine({ name, at, label, shown, maxLength = 500, add, fallback, className = '' }: Props) {
  const [text, setText] = useSessionDraft(name)
  const unsent = useOutbox<string>(name, at, (entry) => add(entry.input, entry), fallback, {
    isEmpty: text === '',
    write: setText,
  })
  return (
    <div className={className}>
      <UnsentEntries
        entries={unsent.entries.filter((entry) => !isThere(entry, shown, (one) => one.label === entry.input))}
        onRetry={unsent.retry}
        onDrop={unsent.drop}
      />
      <div className="flex items-center gap-2">
        <Plus size={14} className="shrink-0 text-faint" aria-hidden />
        <input
          aria-label={label}
          placeholder={label}
          maxLength={maxLength}
          autoComplete="off"
          value={text}
          className="min-h-8 min-w-0 flex-1 rounded-sm bg-transparent outline-none placeholder:text-faint focus-visible:ring-2 focus-visible:ring-focus"
          onChange={({ target }) => {
            unsent.noteTyped(target.value)
            setText(target.value)
          }}
          onKeyDown={(event) => {
            if (event.key !== 'Enter' || event.nativeEvent.isComposing || !text.trim()) return
            event.preventDefault()
            unsent.add(text.trim())
            setText('')
          }}
        />
      </div>
      {unsent.error && (
        <p role="alert" className="text-xs text-error">
          {unsent.error}
        </p>
      )}
    </div>
  )
}
