import { Search } from 'lucide-react'
import { useEffect, useRef } from 'react'

interface Props {
  label: string
  /** The list below it, whose rows are called `listId-rowId`. */
  listId: string
  /** The row on which the keys act. The focus stays in the field. */
  activeId: string | undefined
  takesFocus: boolean
  value: string
  onChange(words: string): void
}

/** Searches the list of a menu and keeps the row in sight that the arrow keys have reached. */
export function ListSearch({ label, listId, activeId, takesFocus, value, onChange }: Props) {
  const field = useRef<HTMLInputElement>(null)
  const row = activeId && `${listId}-${activeId}`
  useEffect(() => {
    if (!takesFocus) return
    const frame = requestAnimationFrame(() => field.current?.focus())
    return () => cancelAnimationFrame(frame)
  }, [takesFocus])
  useEffect(() => {
    if (row) document.getElementById(row)?.scrollIntoView({ block: 'nearest' })
  }, [row])
  return (
    <label className="quillon-input quillon-input-compact flex shrink-0 items-center gap-2">
      <Search size={14} aria-hidden className="shrink-0 text-faint" />
      <input
        ref={field}
        type="search"
        role="combobox"
        aria-autocomplete="list"
        aria-expanded
        aria-controls={listId}
        aria-activedescendant={row}
        aria-label={label}
        placeholder={label}
        autoComplete="off"
        spellCheck={false}
        value={value}
        className="quillon-select-search"
        onChange={(event) => onChange(event.target.value)}
      />
    </label>
  )
}
