/*
 * Renders the end of a form: an error callout if there is an error, then the submit and cancel
 * buttons. The surrounding form owns the state and handles the submit event.
 */
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'

interface Props {
  /**
   * An empty string means no error and shows no callout.
   */
  error: string
  label: string
  busyLabel: string
  /**
   * Changes the label and adds a spinner but doesn't disable the button, so the form's own handler
   * has to turn away a second submission.
   */
  isBusy: boolean
  canSubmit: boolean
  isDangerous?: boolean
  onCancel(): void
}

/** Ends a small form inside a section. */
export function FormActions({ error, label, busyLabel, isBusy, canSubmit, isDangerous = false, onCancel }: Props) {
  const t = useText()
  return (
    <>
      {error && (
        <Callout tone="error" role="alert">
          {error}
        </Callout>
      )}
      <div className="flex flex-wrap gap-2">
        <Button type="submit" variant={isDangerous ? 'danger' : 'primary'} disabled={!canSubmit} aria-busy={isBusy}>
          {isBusy && <Spinner />}
          {isBusy ? busyLabel : label}
        </Button>
        <Button variant="ghost" onClick={onCancel}>
          {t('common.cancel')}
        </Button>
      </div>
    </>
  )
}
