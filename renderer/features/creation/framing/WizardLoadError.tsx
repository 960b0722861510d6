/*
 * Fills the wizard's place until its start is known: a loading pane while `error` is empty,
 * otherwise the message with a way back and, where it can help, a retry.
 */
import { ArrowLeft, RefreshCw } from 'lucide-react'
import { isAboutRights } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { PaneEmpty, PaneLoading } from '../../../ui/layout/PaneState.tsx'

interface Props {
  /** Empty while it loads. */
  error: string
  /**
   * `unknown` lets callers pass functions that return a promise; the result is not used here.
   */
  onRetry(): unknown
  onBack(): unknown
}

/** Stands where the wizard will be, or says why it is not. */
export function WizardLoadError({ error, onRetry, onBack }: Props) {
  const t = useText()
  // The message doubles as the state. It is also what `isAboutRights` checks below: trying again
  // does not grant a missing right, so such an error offers only the way back.
  if (!error) return <PaneLoading />
  return (
    <div role="alert" className="flex flex-1">
      <PaneEmpty
        icon={<RefreshCw aria-hidden />}
        title={error}
        action={
          <div className="flex gap-2">
            <Button variant="ghost" size="sm" onClick={onBack}>
              <ArrowLeft size={14} aria-hidden />
              {t('common.back')}
            </Button>
            {!isAboutRights(error) && (
              <Button variant="secondary" size="sm" onClick={onRetry}>
                {t('common.retry')}
              </Button>
            )}
          </div>
        }
      />
    </div>
  )
}
