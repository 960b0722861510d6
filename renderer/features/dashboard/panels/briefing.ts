import { useState } from 'react'
import { generatePilotageBriefing, type PilotageBriefing } from '../../../api/pilotage.ts'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'

/** The newer of two briefings: somebody else may have asked for one meanwhile. */
const newer = (one: PilotageBriefing | null, other: PilotageBriefing | null) =>
  one && other ? (Date.parse(one.generatedAt) >= Date.parse(other.generatedAt) ? one : other) : (one ?? other)

/** The briefing of the workspace, which somebody can have written anew. */
export function useBriefing(orgSlug: string, wsSlug: string, last: PilotageBriefing | null) {
  const t = useText()
  const { addNotification } = useNotifications()
  const [written, setWritten] = useState<PilotageBriefing | null>(null)
  const [isWriting, setWriting] = useState(false)
  const [error, setError] = useState<string | null>(null)
  return {
    briefing: newer(written, last),
    isWriting,
    error,
    async write() {
      if (isWriting) return
      setWriting(true)
      setError(null)
      try {
        setWritten(await generatePilotageBriefing(orgSlug, wsSlug))
      } catch (failure) {
        const message = safeErrorMessage(failure, t('api.pilotage.generateBriefingFailed'))
        setError(message)
        addNotification({ type: 'error', message })
      }
      setWriting(false)
    },
  }
}
