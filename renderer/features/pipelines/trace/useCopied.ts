import { useEffect, useState } from 'react'
import { copyToClipboard } from '../../../ui/behaviour/clipboard.ts'

interface Outcome {
  of: string | number
  isDone: boolean
}

/** Copies, and tells for a moment how it went and with which of several things. */
export function useCopied(milliseconds = 2000) {
  const [outcome, setOutcome] = useState<Outcome>()
  useEffect(() => {
    if (!outcome) return
    const timer = setTimeout(() => setOutcome(undefined), milliseconds)
    return () => clearTimeout(timer)
  }, [outcome, milliseconds])
  return {
    copied: outcome?.isDone ? outcome.of : undefined,
    failed: outcome && !outcome.isDone ? outcome.of : undefined,
    /** Resolves to the refusal, if there was one. */
    async copy(text: string, of: string | number = ''): Promise<unknown> {
      try {
        await copyToClipboard(text)
        setOutcome({ of, isDone: true })
        return null
      } catch (error) {
        setOutcome({ of, isDone: false })
        return error
      }
    },
  }
}
