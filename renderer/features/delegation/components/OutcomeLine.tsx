import { CircleAlert, CircleCheck } from 'lucide-react'
import { Link } from 'react-router'
import { useText } from '../../../core/i18n.ts'
import { buildProjectOrchestrationPath } from '../../../core/orchestration-route.ts'
import { Button } from '../../../ui/Button.tsx'
import type { Outcome } from '../data/decisions.ts'

interface Props {
  outcome: Outcome | null
  /** Why the list could not be read. */
  listError: string
  isLoading: boolean
  onReload(): void
  wsBase: string
}

/** What came of the last decision, and what went wrong with the list. */
export function OutcomeLine({ outcome, listError, isLoading, onReload, wsBase }: Props) {
  const t = useText()
  const error = outcome?.error ?? listError
  return (
    <>
      <div role="status">
        {outcome?.success && (
          <p className="flex flex-wrap items-center gap-2 border-b border-line bg-success/8 px-5 py-2 text-sm">
            <CircleCheck size={15} aria-hidden className="shrink-0 text-success" />
            {outcome.success}
            {outcome.pilotProjectId && (
              <Link
                to={buildProjectOrchestrationPath(wsBase, outcome.pilotProjectId)}
                className="font-medium text-accent-text hover:underline"
              >
                {t('delegation.openPilotage')}
              </Link>
            )}
          </p>
        )}
      </div>
      {error && (
        <div
          role="alert"
          className="flex min-h-9 items-center gap-2 border-b border-line bg-error/8 py-1 pr-3 pl-5 text-sm text-error"
        >
          <CircleAlert size={15} aria-hidden className="shrink-0" />
          <span className="min-w-0 flex-1">{error}</span>
          {!outcome?.error && (
            <Button variant="secondary" size="sm" disabled={isLoading} onClick={onReload}>
              {t('delegation.retry')}
            </Button>
          )}
        </div>
      )}
    </>
  )
}
