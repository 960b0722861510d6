import { useText } from '../../core/i18n.ts'
import { Button } from '../Button.tsx'
import { Callout } from '../layout/Callout.tsx'
import { Spinner } from '../Spinner.tsx'

interface Props {
  error?: string
  isBusy: boolean
  canSubmit: boolean
  submitLabel: string
  busyLabel?: string
  size?: 'sm' | 'md'
  onLeave(): void
}

/**
 * What went wrong, and the buttons that leave a form or send it. It can be left while it is sent, which then is no longer
 * called off.
 */
export function FormFoot({ error, isBusy, canSubmit, submitLabel, busyLabel = submitLabel, size, onLeave }: Props) {
  const t = useText()
  return (
    <>
      {error && (
        <Callout tone="error" role="alert">
          {error}
        </Callout>
      )}
      <div className="flex flex-wrap justify-end gap-2">
        <Button variant="ghost" size={size} onClick={onLeave}>
          {t(isBusy ? 'common.close' : 'common.cancel')}
        </Button>
        <Button type="submit" size={size} disabled={!canSubmit} aria-busy={isBusy}>
          {isBusy && <Spinner />}
          {isBusy ? busyLabel : submitLabel}
        </Button>
      </div>
    </>
  )
}
