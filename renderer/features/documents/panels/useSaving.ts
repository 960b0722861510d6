import { useState } from 'react'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'

/** Saves the fields of a panel, and keeps what went wrong beside the one that it concerns. */
export function useSaving<Field extends string>() {
  const t = useText()
  const [running, setRunning] = useState(0)
  const [failure, setFailure] = useState<{ field: Field; message: string } | null>(null)
  return {
    isSaving: running > 0,
    errorOf: (field: Field) => (failure?.field === field ? failure.message : undefined),
    forget: () => setFailure(null),
    /** False when it failed. */
    async save(field: Field, work: () => Promise<unknown>) {
      setFailure(null)
      setRunning((now) => now + 1)
      let isSaved = true
      try {
        await work()
      } catch (error) {
        isSaved = false
        setFailure({ field, message: safeErrorMessage(error, t('documents.updateFailed')) })
      }
      setRunning((now) => now - 1)
      return isSaved
    },
  }
}
