/*
 * Lets a person choose the agent that steers a run and how many cards are worked on at once. Both
 * values and their errors come from the parent, and changes go back through onPilot and
 * onConcurrency. The number stays text all the way, so half-typed input survives; only the two
 * buttons read it as a number.
 */
import { Bot, Minus, Plus } from 'lucide-react'
import type { OrchestrationTeamMember } from '../../../api/orchestration.ts'
import { useText } from '../../../core/i18n.ts'
import { errorIdOf, Field } from '../../../ui/Field.tsx'
import { IconButton } from '../../../ui/IconButton.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { SelectField } from '../../../ui/select/SelectField.tsx'
import { stepConcurrency } from '../logic/concurrency.ts'
import { isOrchestratorCandidate, normalizeOrchestratorMode } from '../logic/selection.ts'
import { OrchestrationSection } from '../OrchestrationSection.tsx'

interface ConcurrencyProps {
  id: string
  value: string
  /**
   * Without one there is no upper bound: Infinity takes its place, plus isn't stopped by a limit
   * and the hint about it is left out.
   */
  limit: number | undefined
  error: string | undefined
  isDisabled: boolean
  onChange(typed: string): void
}

/** How many cards are worked on at once. What is typed stays, right or wrong, until the run starts. */
function ConcurrencyField({ id, value, limit = Infinity, error, isDisabled, onChange }: ConcurrencyProps) {
  // The buttons compare with Number(value). Empty text counts as 0, so minus is disabled; abc is
  // NaN, for which both comparisons are false, so both buttons work and lead to 1. With a limit of
  // 5, 9 disables plus, and minus goes to 5 rather than 8.
  const t = useText()
  return (
    <Field id={id} label={t('orchestration.concurrency')} error={error}>
      <div className="flex items-center gap-1.5">
        <input
          id={id}
          inputMode="numeric"
          autoComplete="off"
          disabled={isDisabled}
          value={value}
          aria-invalid={error ? true : undefined}
          aria-describedby={errorIdOf(id, error)}
          className="quillon-input w-20 tabular-nums"
          onChange={({ target }) => onChange(target.value)}
        />
        <IconButton
          icon={<Minus />}
          label={t('orchestration.reduceConcurrency')}
          disabled={isDisabled || Number(value) <= 1}
          onClick={() => onChange(stepConcurrency(value, -1, limit))}
        />
        <IconButton
          icon={<Plus />}
          label={t('orchestration.increaseConcurrency')}
          disabled={isDisabled || Number(value) >= limit}
          onClick={() => onChange(stepConcurrency(value, 1, limit))}
        />
        {Number.isFinite(limit) && (
          <span className="text-xs leading-4 text-muted">{t('orchestration.concurrencyLimit', { count: limit })}</span>
        )}
      </div>
    </Field>
  )
}

interface Props {
  ids: { pilot: string; concurrency: string }
  team: readonly OrchestrationTeamMember[]
  /**
   * Empty for none, which becomes null for the select.
   */
  pilotId: string
  concurrency: string
  limit: number | undefined
  pilotError: string | undefined
  concurrencyError: string | undefined
  isDisabled: boolean
  onPilot(userId: string): void
  onConcurrency(typed: string): void
}

export function PilotSection({ ids, team, pilotId, pilotError, isDisabled, onPilot, ...props }: Props) {
  const t = useText()
  // The same test as in keepInStep, so what can be picked here is also what that function lets
  // stay.
  const candidates = team.filter(isOrchestratorCandidate)
  // Undefined when nobody is chosen or the chosen one is no candidate; then no help is shown.
  const pilot = candidates.find(({ userId }) => userId === pilotId)
  // An unknown or missing mode counts as cloud, so this has a value even without a pilot.
  const mode = normalizeOrchestratorMode(pilot?.executionMode)
  // The cloud's text is about being unavailable because a cloud pilot gets a callout only then; a
  // local or mcp one gets its help either way, as a warning when unavailable.
  const help = { local: 'localRunnerHelp', mcp: 'mcpRunnerHelp', cloud: 'unavailableHelp' } as const
  return (
    <OrchestrationSection title={t('orchestration.orchestrator')}>
      <div className="grid gap-4">
        <div className="grid gap-1.5">
          <SelectField
            id={ids.pilot}
            label={t('orchestration.chooseOrchestrator')}
            value={pilotId || null}
            searchable
            searchPlaceholder={t('orchestration.searchOrchestrator')}
            disabled={isDisabled}
            ariaInvalid={Boolean(pilotError)}
            ariaDescribedBy={`${ids.pilot}-error`}
            onChange={onPilot}
            options={candidates.map(({ userId, name, executionMode, available }) => ({
              value: userId,
              label: name,
              description: t(`orchestration.mode.${normalizeOrchestratorMode(executionMode)}`),
              icon: <Bot />,
              ...(!available && { badge: t('orchestration.unavailable') }),
            }))}
          />
          {pilotError && (
            <p id={`${ids.pilot}-error`} role="alert" className="text-xs leading-4 text-error">
              {pilotError}
            </p>
          )}
        </div>
        {candidates.length === 0 && <Callout tone="warning">{t('orchestration.noOrchestrator')}</Callout>}
        {pilot && (!pilot.available || mode !== 'cloud') && (
          <Callout tone={pilot.available ? 'accent' : 'warning'}>{t(`orchestration.${help[mode]}`)}</Callout>
        )}
        <ConcurrencyField
          id={ids.concurrency}
          value={props.concurrency}
          limit={props.limit}
          error={props.concurrencyError}
          isDisabled={isDisabled}
          onChange={props.onConcurrency}
        />
      </div>
    </OrchestrationSection>
  )
}
