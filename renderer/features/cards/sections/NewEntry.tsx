import { CornerDownLeft, Plus } from 'lucide-react'
import { useRef, type KeyboardEvent } from 'react'
import type { AiFieldOptions } from '../../../contexts/ai-field-suggestion.ts'
import { useCompletion } from '../../../ui/autocomplete/useCompletion.ts'
import { IconButton } from '../../../ui/IconButton.tsx'
import { useLeave } from '../../../ui/fields/useLeave.ts'
import { stopSpaceKeyPropagation } from '../../../ui/behaviour/text-entry.ts'

const MOST_SHOWN = 50
const LINE = 'col-start-1 row-start-1 min-w-0 py-1 leading-5'

interface Props {
  label: string
  value: string
  onChange(value: string): void
  /** Adds what is typed. */
  onAdd(): void
  isBusy?: boolean
  /** Names a button that adds it too, for whoever types with the mouse in the other hand. */
  addLabel?: string
  autocomplete: AiFieldOptions
}

/** The last line of a list, in which the next entry is typed. Enter adds it, and so does leaving the line. */
export function NewEntry({ label, value, onChange, onAdd, isBusy = false, addLabel, autocomplete }: Props) {
  const completion = useCompletion({ value, onChange, autocomplete, mostShown: MOST_SHOWN })
  /** What somebody has typed here, and not what came back because it could not be saved. */
  const wasTyped = useRef(false)
  const add = () => {
    if (!value.trim()) return
    wasTyped.current = false
    onAdd()
  }
  useLeave(() => {
    if (wasTyped.current) add()
  })
  const onKeyDown = (event: KeyboardEvent<HTMLElement>) => {
    stopSpaceKeyPropagation(event)
    if (event.nativeEvent.isComposing) return
    // The first Escape sends the suggestion away, the next one closes the panel.
    if (event.key === 'Escape' && completion.ghost) event.preventDefault()
    completion.onKeyDown(event)
    if (event.key !== 'Enter') return
    event.preventDefault()
    add()
  }
  const line = (
    <label className="flex min-w-0 flex-1 min-h-8 items-center gap-2.5 rounded-sm text-faint transition focus-within:text-ink hover:text-muted">
      <Plus size={16} aria-hidden className="shrink-0" />
      <span className="grid min-w-0 flex-1 items-center">
        <input
          autoComplete="off"
          aria-label={label}
          aria-busy={isBusy}
          placeholder={label}
          value={value}
          className={`${LINE} bg-transparent text-ink outline-none placeholder:text-faint`}
          onChange={({ target }) => {
            wasTyped.current = true
            onChange(target.value)
          }}
          onFocus={completion.onFocus}
          onBlur={() => {
            completion.onBlur()
            add()
          }}
          onKeyDown={onKeyDown}
        />
        {completion.ghost && (
          <span aria-hidden className={`${LINE} pointer-events-none truncate whitespace-pre text-faint`}>
            <span className="invisible">{value}</span>
            {completion.ghost}
          </span>
        )}
      </span>
    </label>
  )
  if (!addLabel) return line
  return (
    <div className="flex items-center gap-1">
      {line}
      {value.trim() && (
        <IconButton
          size="sm"
          icon={<CornerDownLeft />}
          label={addLabel}
          // Enter does the same, and Tab has left the line by then.
          tabIndex={-1}
          onMouseDown={(event) => event.preventDefault()}
          onClick={add}
        />
      )}
    </div>
  )
}
