import { useState, type ComponentProps } from 'react'
import { useLeave } from '../../../ui/fields/useLeave.ts'
import { Input } from '../../../ui/Input.tsx'

interface Props extends Omit<ComponentProps<typeof Input>, 'value' | 'onChange' | 'onBlur' | 'onKeyDown'> {
  value: string
  /**
   * Gets what was typed once the field is left, or with Enter. What it doesn't take over is gone, but for what could not
   * be saved: that stays, for whoever answers false.
   */
  onCommit(typed: string): Promise<boolean> | undefined
}

/** A field that is saved by itself. Escape brings back what stood there, and closes nothing else. */
export function CommittedInput({ value, onCommit, ...input }: Props) {
  const [typed, setTyped] = useState<string | null>(null)
  const settle = () => {
    if (typed === null) return
    setTyped(null)
    if (typed.trim() === value) return
    void onCommit(typed.trim())?.then((isSaved) => isSaved || setTyped((now) => now ?? typed))
  }
  useLeave(settle)
  return (
    <Input
      {...input}
      autoComplete="off"
      value={typed ?? value}
      onChange={({ target }) => setTyped(target.value)}
      onBlur={settle}
      onKeyDown={(event) => {
        if (event.nativeEvent.isComposing) return
        if (event.key === 'Enter') settle()
        if (event.key !== 'Escape' || typed === null) return
        event.preventDefault()
        setTyped(null)
      }}
    />
  )
}
