import { useRef, useState } from 'react'
import { TextField } from '../../../ui/fields/TextField.tsx'

interface Props {
  label: string
  value: string
  maxLength: number
  error: string | undefined
  /** Gets another text than before. What can't be saved stays in the field. */
  save(value: string): Promise<boolean>
  onRevert(): void
  /** What an emptied field is saved as; without it, it takes its old text back. */
  emptyText?: string
}

/** A name that is saved when its field is left. Escape takes back what was typed, and closes nothing. */
export function NameField({ label, value, maxLength, error, save, onRevert, emptyText = '' }: Props) {
  const [typed, setTyped] = useState<string | null>(null)
  const isReverted = useRef(false)
  const leave = async (text: string) => {
    if (isReverted.current) return
    const next = text || emptyText
    if (!next || next === value) return setTyped(null)
    setTyped(next)
    if (await save(next)) setTyped((now) => (now === next ? null : now))
  }
  return (
    <div
      role="presentation"
      onKeyDown={(event) => {
        if (event.key !== 'Escape' || typed === null || event.nativeEvent.isComposing) return
        event.preventDefault()
        isReverted.current = true
        setTyped(null)
        onRevert()
      }}
    >
      <TextField
        label={label}
        maxLength={maxLength}
        value={typed ?? value}
        {...(error && { error })}
        onChange={(text) => {
          isReverted.current = false
          setTyped(text)
        }}
        onLeave={(text) => void leave(text)}
      />
    </div>
  )
}
