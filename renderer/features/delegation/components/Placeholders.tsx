import { RefreshCw } from 'lucide-react'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'

/** Stands where something is on its way. */
export const Waiting = ({ text }: { text: string }) => (
  <p role="status" className="flex items-center gap-2 py-6 text-sm text-muted">
    <Spinner />
    {text}
  </p>
)

interface FailedProps {
  text: string
  onRetry?: (() => unknown) | undefined
}

/** Says what could not be shown, and offers another try. */
export function Failed({ text, onRetry }: FailedProps) {
  const t = useText()
  return (
    <div role="alert" className="flex flex-wrap items-center gap-3 py-4 text-sm text-muted">
      {text}
      {onRetry && (
        <Button variant="secondary" size="sm" onClick={() => void onRetry()}>
          <RefreshCw size={13} aria-hidden />
          {t('delegation.retry')}
        </Button>
      )}
    </div>
  )
}
