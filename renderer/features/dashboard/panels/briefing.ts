import type { PilotageBriefing } from '../../../api/pilotage-records.ts'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { useBriefing } from '../../cockpit/public.ts'

/** The briefing of the workspace. Whoever closes its dialog is told all the same when it could not be written. */
export function useHomeBriefing(orgSlug: string, wsSlug: string, last: PilotageBriefing | null) {
  const t = useText()
  const { addNotification } = useNotifications()
  const { write, ...briefing } = useBriefing({ orgSlug, wsSlug }, last)
  return {
    ...briefing,
    async write() {
      const { error } = await write()
      if (error)
        addNotification({ type: 'error', message: safeErrorMessage(error, t('api.pilotage.generateBriefingFailed')) })
    },
  }
}
