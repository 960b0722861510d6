import { useState } from 'react'
import { cancelAgentMission, type MissionRun } from '../../../api/missions.ts'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { ConfirmDialog } from '../../../ui/ConfirmDialog.tsx'
import { useBusyIds } from '../../../ui/behaviour/useBusyIds.ts'
import { missionTitle } from './rows.ts'

/** Asks before it stops a run. The next load brings how it ended. */
export function useCancelling(orgSlug: string, wsSlug: string, refresh: () => void) {
  const t = useText()
  const { addNotification } = useNotifications()
  const [asked, setAsked] = useState<MissionRun | null>(null)
  const { isBusy, during } = useBusyIds()
  const cancel = async ({ id }: MissionRun) => {
    try {
      await during(id, () => cancelAgentMission(orgSlug, wsSlug, id))
      addNotification({ type: 'info', message: t('aiActivity.notification.missionCancelled') })
    } catch (error) {
      addNotification({ type: 'error', message: safeErrorMessage(error, t('aiActivity.error.cancelFailed')) })
    }
    refresh()
    // Meanwhile the question may be about another run.
    setAsked((now) => (now?.id === id ? null : now))
  }
  const dialog = (
    <ConfirmDialog
      isOpen={asked !== null}
      danger
      title={t('aiActivity.cancelConfirm.title')}
      message={t('aiActivity.cancelConfirm.message', { title: asked ? missionTitle(asked) : '' })}
      confirmLabel={t('aiActivity.action.cancelMission')}
      cancelLabel={t('aiActivity.cancelConfirm.keep')}
      onConfirm={() => asked && cancel(asked)}
      onCancel={() => setAsked(null)}
    />
  )
  return { ask: setAsked, isCancelling: isBusy, dialog }
}
