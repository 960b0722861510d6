import { CircleAlert, CircleCheck } from 'lucide-react'
import { Link } from 'react-router'
import { useText } from '../../../core/i18n.ts'
import { buildProjectOrchestrationPath } from '../../../core/orchestration-route.ts'
import { Button } from '../../../ui/Button.tsx'
import type { Outcome } from '../data/decisions.ts'

/** What came of the last decision. It stands above what comes next, so that the list stays where it is. */
export function OutcomeLine({ outcome, wsBase }: { outcome: Outcome | null; wsBase: string }) {
  const t = useText()
  return (
    <div role="status" className="shrink-0">
      {outcome?.success && (
        <p className="flex flex-wrap items-center gap-2 border-b border-line bg-success/8 px-6 py-2 leading-5">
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
  )
}

interface ListErrorProps {
  error: string
  isLoading: boolean
  onReload(): void
}

/** Says below the list why it could not be read again. */
export function ListError({ error, isLoading, onReload }: ListErrorProps) {
  const t = useText()
  return (
    <div role="alert" className="flex shrink-0 items-center gap-2 border-t border-line bg-error/8 px-4 py-2 text-error">
      <CircleAlert size={15} aria-hidden className="shrink-0" />
      <span className="min-w-0 flex-1">{error}</span>
      <Button variant="secondary" size="sm" disabled={isLoading} onClick={onReload}>
        {t('delegation.retry')}
      </Button>
    </div>
  )
}
