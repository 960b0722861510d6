/*
 * Shows one checkbox for an administrator's mail preference and saves it when it is clicked. The
 * loaded preference lives in the query cache, and a save writes its result there, so the box
 * changes only once an answer has come. A failed save leaves the cached value alone and shows a
 * message.
 */
import { useQuery, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { getAdminFeedbackPreferences, updateAdminFeedbackPreferences } from '../../../api/feedback-talk.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { changeOnce } from '../../../ui/forms/change-once.ts'
import { CheckLine } from '../CheckLine.tsx'

/**
 * Lies outside both `feedbackKey` prefixes, so news of changed feedback doesn't load the
 * preference again.
 */
const KEY = ['feedback', 'preferences']

/** Whether an administrator is told by mail of what people write. The box follows the cloud, not the click. */
export function AdminMails() {
  const t = useText()
  const client = useQueryClient()
  const { data, error: loadError } = useQuery({ queryKey: KEY, queryFn: getAdminFeedbackPreferences })
  const [isSaving, setSaving] = useState(false)
  const [saveError, setSaveError] = useState<unknown>(null)
  // A failed save is shown before a failed load; with both null there is no alert.
  const error = saveError ?? loadError
  const save = async (adminEmails: boolean) => {
    setSaving(true)
    setSaveError(null)
    try {
      const saved = await changeOnce(() => updateAdminFeedbackPreferences(adminEmails), {
        read: getAdminFeedbackPreferences,
        isDone: (now) => now.adminEmails === adminEmails,
      })
      client.setQueryData(KEY, saved)
    } catch (failure) {
      setSaveError(failure)
    }
    setSaving(false)
  }
  return (
    <div className="flex flex-wrap items-center gap-x-4 gap-y-1 border-b border-line px-4 py-2.5">
      <CheckLine
        label={t('feedback.adminEmails')}
        checked={data?.adminEmails ?? false}
        isBusy={isSaving}
        onChange={(next) => void save(next)}
      />
      {error !== null && (
        <p role="alert" className="text-xs leading-4.5 text-error">
          {safeErrorMessage(error, t('feedback.requestError'))}
        </p>
      )}
    </div>
  )
}
