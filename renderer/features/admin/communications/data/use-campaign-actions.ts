/*
 * Runs the composer's buttons: the draft is checked, handed to carryOut, and the outcome becomes a
 * notice. One store shared by all composers holds back a second save, while testing has a flag in
 * each composer. A run works with the draft of the render in which it was pressed, so typing on
 * doesn't change what is saved or sent. Once the wait is over, the person era and the newest draft
 * decide who is told and whether the composer closes.
 */
import { useEffect, useRef, useState } from 'react'
import { sendCommsTestMessage } from '../../../../api/admin-communications.ts'
import { useNotifications } from '../../../../contexts/notifications.tsx'
import { safeErrorMessage } from '../../../../core/errors.ts'
import { useText } from '../../../../core/i18n.ts'
import { personEra } from '../../../../core/sign-out.ts'
import type { TextKey } from '../../../../core/texts.ts'
import { createStore, useStore } from '../../../../core/store.ts'
import { campaignInput, channelsOf, scheduleTimeOf, type CampaignDraft } from '../logic/campaign-draft.ts'
import { writeTime } from '../logic/time-of-day.ts'
import { carryOut, type CampaignMode } from './campaign-work.ts'
import type { CampaignText } from './use-campaign-draft.ts'

/** One campaign at a time, whichever composer began: a second press anywhere waits for the first. */
const working = createStore(false)

const SUCCESS = {
  draft: 'admin.communications.composer.saved',
  send: 'admin.communications.composer.sent',
  schedule: 'admin.communications.composer.scheduled',
} as const

interface Options {
  /** What the number of days holds is none that can be sent. */
  isAudienceWrong: boolean
  onSaved(): void
  onBack(): void
}

export function useFailureNotice(fallback: TextKey = 'api.admin.communicationsRequestError') {
  const t = useText()
  const { addNotification } = useNotifications()
  return (failure: unknown) => addNotification({ type: 'error', message: safeErrorMessage(failure, t(fallback)) })
}

/** Saves, sends, schedules and tests what the composer shows at the moment of the press. */
export function useCampaignActions(text: CampaignText, { isAudienceWrong, onSaved, onBack }: Options) {
  const { draft, origin, campaignId, baseKey, onOvertaken, onKept } = text
  const t = useText()
  const { addNotification } = useNotifications()
  const tellFailure = useFailureNotice()
  const isSaving = useStore(working)
  const [isTesting, setTesting] = useState(false)
  const newest = useRef<CampaignDraft>(null)
  // Holds the draft on screen, and null once the composer is gone. The clean-up runs between two
  // drafts as well, but the effect then sets the new one straight after it.
  useEffect(() => {
    newest.current = draft
    return () => {
      newest.current = null
    }
  }, [draft])

  /** Why it can't be sent as it is. */
  const problemOf = (mode: CampaignMode) => {
    // This and the audience are checked in every mode, so a plain save is refused for them too.
    if (draft.isOn.x && !draft.x.imageUrl.trim()) return t('admin.communications.composer.xImageRequired')
    if (draft.isOn.email && isAudienceWrong) return t('admin.communications.composer.audienceWrong')
    if (mode !== 'schedule') return
    const time = scheduleTimeOf(draft)
    // Asked before the time is judged, because scheduleTimeOf gives null for a missing day as well
    // as for a wrong time.
    if (!draft.scheduleDate) return t('admin.communications.composer.scheduleRequired')
    if (!time) return t('admin.communications.composer.timeWrong', { example: writeTime('14:30') })
    // An empty time counts as 09:00 UTC: for 2025-03-01 without a time, a press at 10:00 UTC on
    // that day is refused as past.
    return Date.parse(time) < Date.now() ? t('admin.communications.composer.schedulePast') : undefined
  }

  const carry = async (mode: CampaignMode) => {
    // Read from the store itself, since isSaving is as old as the last render: two quick presses
    // would both find it false.
    if (working.get()) return
    const problem = problemOf(mode)
    if (problem) return addNotification({ type: 'error', message: problem })
    // Taken before the wait. Where it has changed by the end, neither a notice nor onSaved
    // follows.
    const era = personEra()
    working.set(true)
    try {
      // Hands on the draft of this press, so that words typed during the save still count as
      // unsaved.
      const kept = (id: string, serverKey: string) => onKept(id, draft, serverKey)
      await carryOut({ mode, draft, campaignId, origin, baseKey, onOvertaken, onKept: kept })
      if (era === personEra()) addNotification({ type: 'success', message: t(SUCCESS[mode]) })
      // Whoever has gone on writing stays, and whoever is elsewhere too.
      if (newest.current === draft || (newest.current !== null && mode === 'send')) onBack()
    } catch (failure) {
      if (era === personEra()) tellFailure(failure)
    }
    // Success and failure both come through here; left out, saving would stay locked in every
    // composer.
    working.set(false)
    // Also after a failure: the campaign itself may have been saved.
    if (era === personEra()) onSaved()
  }

  const test = async () => {
    // With only x or discord switched on there is nothing to test, and the notice below says so.
    const channels = channelsOf(draft).filter((channel) => channel === 'email' || channel === 'announcement')
    if (!channels.length)
      return addNotification({ type: 'error', message: t('admin.communications.composer.testNoChannel') })
    if (isTesting) return
    setTesting(true)
    try {
      // The content may hold other channels that are on; the first argument names those to be
      // tested.
      const { email, announcement } = await sendCommsTestMessage(channels, campaignInput(draft).content)
      const said = [
        email?.to && t('admin.communications.composer.testEmailOk', { email: email.to }),
        announcement?.campaignId && t('admin.communications.composer.testAnnouncementOk'),
      ].filter(Boolean)
      addNotification({ type: 'success', message: said.join(' ') || t('admin.communications.composer.testOk') })
    } catch (failure) {
      tellFailure(failure)
    }
    setTesting(false)
  }
  return { isSaving, isTesting, carry, test }
}
export type CampaignActions = ReturnType<typeof useCampaignActions>
