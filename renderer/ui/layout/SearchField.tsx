import { Search, X } from 'lucide-react'
import { useRef } from 'react'
import { useText } from '../../core/i18n.ts'
import { IconButton } from '../IconButton.tsx'

interface Props {
  value: string
  onChange(value: string): void
  /** What it looks through: "Search titles and tags". */
  label: string
  /** For a dialog that is there to look for something. */
  autoFocus?: boolean
  className?: string
}

/** Narrows down what stands below it. Escape empties it. */
export function SearchField({ value, onChange, label, autoFocus = false, className = 'w-55' }: Props) {
  const t = useText()
  const field = useRef<HTMLInputElement>(null)
  return (
    <div className={`relative max-w-full ${className}`}>
      <Search size={14} aria-hidden className="pointer-events-none absolute top-2.25 left-2.5 text-faint" />
      <input
        ref={field}
        // oxlint-disable-next-line jsx-a11y/no-autofocus -- whoever opens such a dialog wants to type
        autoFocus={autoFocus}
        type="text"
        role="searchbox"
        data-voice-dictation-exclude="true"
        aria-label={label}
        placeholder={label}
        value={value}
        onChange={(event) => onChange(event.target.value)}
        onKeyDown={(event) => {
          if (event.key !== 'Escape' || !value || event.nativeEvent.isComposing) return
          // The dialog or panel around it stays open.
          event.preventDefault()
          onChange('')
        }}
        className={`quillon-input quillon-input-compact pl-8! text-ellipsis ${value ? 'pr-8!' : ''}`}
      />
      {value && (
        <IconButton
          icon={<X />}
          label={t('common.clear')}
          size="sm"
          tooltip={false}
          className="absolute! top-0.5 right-0.5"
          onClick={() => {
            onChange('')
            field.current?.focus()
          }}
        />
      )}
    </div>
  )
}
