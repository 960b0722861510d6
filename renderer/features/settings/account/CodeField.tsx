import type { Ref } from 'react'
import { Input } from '../../../ui/Input.tsx'

interface Props {
  label: string
  value: string
  onChange(value: string): void
  /** Takes a backup code too, with its letters. */
  takesBackup?: boolean
  ref?: Ref<HTMLInputElement>
}

export const DIGITS = 6
const LONGEST_BACKUP = 11

/** A code of the second factor: whatever can't be part of one doesn't get in. */
export const CodeField = ({ label, value, onChange, takesBackup = false, ref }: Props) => (
  <Input
    ref={ref}
    autoFocus
    label={label}
    placeholder="123456"
    className="max-w-44 font-mono tracking-widest"
    inputMode={takesBackup ? 'text' : 'numeric'}
    autoComplete="one-time-code"
    autoCapitalize="characters"
    spellCheck={false}
    data-voice-dictation-exclude="true"
    value={value}
    onChange={(event) => {
      const typed = event.target.value.toUpperCase()
      onChange(
        takesBackup
          ? typed.replace(/[^0-9A-Z-]/g, '').slice(0, LONGEST_BACKUP)
          : typed.replace(/\D/g, '').slice(0, DIGITS),
      )
    }}
  />
)
