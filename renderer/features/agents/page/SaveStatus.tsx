/*
 * Floats either the autosave state or the problem that keeps the form from being saved.
 */
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { AutosaveStatus } from '../../../ui/AutosaveStatus.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import type { AgentForm } from './agent-form.ts'

/** How saving stands, always in sight at the bottom. */
export function SaveStatus({ settings: { state, error, problem, retry } }: { settings: AgentForm }) {
  const t = useText()
  // A failed save goes first, since it offers a retry. A missing name is left out because the name
  // field shows that error itself; any other problem replaces the status with a warning.
  const isHeldBack = state !== 'error' && problem !== null && problem !== 'name'
  return (
    <div
      aria-live="polite"
      className="pointer-events-none absolute right-4 bottom-4 z-10 max-w-sm *:pointer-events-auto"
    >
      {isHeldBack ? (
        <div className="rounded-lg bg-elevated shadow-float">
          <Callout tone="warning">{t(problem)}</Callout>
        </div>
      ) : (
        <div className="rounded-full bg-elevated shadow-float empty:hidden">
          <AutosaveStatus
            state={state}
            errorMessage={safeErrorMessage(error, t('agent.error.updateFailed'))}
            onRetry={retry}
          />
        </div>
      )}
    </div>
  )
}
