/*
 * Shows a notice with the date of the resumed draft and a button to start afresh. The button only
 * opens a confirmation; `onStartFresh` runs once that is confirmed.
 */
import { useState } from 'react'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { ConfirmDialog } from '../../../ui/ConfirmDialog.tsx'
import { formatDate } from '../../../ui/format/date-format.ts'
import { Callout } from '../../../ui/layout/Callout.tsx'

interface Props {
  updatedAt: string
  /**
   * May be blank: a name of spaces alone shows as the untitled project in the question.
   */
  name: string
  /**
   * Applies to the button that opens the question.
   */
  disabled: boolean
  /** Deletes the draft. */
  onStartFresh(): Promise<void>
}

/** Says that an earlier draft goes on, and offers to throw it away. */
export function ResumedDraft({ updatedAt, name, disabled, onStartFresh }: Props) {
  const t = useText()
  // Goes back to false once `onStartFresh` settles, whether it worked or not, so the dialog closes
  // after a failure too and the caller has to report the error.
  const [isAsking, setAsking] = useState(false)
  return (
    <>
      <Callout
        role="status"
        action={
          <Button variant="secondary" size="sm" disabled={disabled} onClick={() => setAsking(true)}>
            {t('wizard.startFresh')}
          </Button>
        }
      >
        {t('wizard.resumedDraft', { date: formatDate(updatedAt, { day: 'numeric', month: 'long' }) })}
      </Callout>
      <ConfirmDialog
        danger
        isOpen={isAsking}
        title={t('wizard.startFreshTitle')}
        message={t('wizard.startFreshMessage', { name: name?.trim() || t('activation.untitledProject') })}
        confirmLabel={t('wizard.startFreshConfirm')}
        cancelLabel={t('wizard.startFreshCancel')}
        onCancel={() => setAsking(false)}
        onConfirm={() => onStartFresh().finally(() => setAsking(false))}
      />
    </>
  )
}
