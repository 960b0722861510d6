import { ChevronRight, Play } from 'lucide-react'
import { useId, useState } from 'react'
import type { AgentRun, ToolProposal } from '../../../api/missions.ts'
import { useText } from '../../../core/i18n.ts'
import { Badge } from '../../../ui/Badge.tsx'
import { EmptyState } from '../../../ui/EmptyState.tsx'
import { Surface } from '../../../ui/Surface.tsx'
import type { StartedRun } from './agent-runs.ts'
import { RunBody } from './RunBody.tsx'
import { CONFIDENCE } from './RunReview.tsx'
import { lookOfRun } from './run-rows.ts'

interface Props {
  /** Newest first. */
  runs: readonly StartedRun[]
  /** Those of the agent. */
  proposals: readonly ToolProposal[]
  onApprove(proposalId: string): Promise<unknown>
  onReject(proposalId: string): Promise<unknown>
  /** Other work of the agent stands below: that there are no runs yet takes one line. */
  isBrief?: boolean
}

export function RunStatus({ status }: Pick<AgentRun, 'status'>) {
  const t = useText()
  const { label, variant, isLive } = lookOfRun(status)
  return (
    <Badge variant={variant}>
      {isLive && <i aria-hidden className="size-1.5 rounded-full bg-current motion-safe:animate-pulse" />}
      {t(label)}
    </Badge>
  )
}

interface RowProps extends Omit<Props, 'runs' | 'isBrief'> {
  run: AgentRun
  isOpen: boolean
  onToggle(): void
}

function RunRow({ run, isOpen, onToggle, ...rest }: RowProps) {
  const t = useText()
  const id = useId()
  const confidence = run.review?.confidence
  const { label, tone } = CONFIDENCE[confidence ?? 'low'] ?? { ...CONFIDENCE.low, tone: 'text-muted' }
  return (
    <li className="border-t border-line first:border-t-0">
      <h3>
        <button
          type="button"
          aria-expanded={isOpen}
          aria-controls={isOpen ? id : undefined}
          onClick={onToggle}
          className="flex min-h-11 w-full items-center gap-2.5 px-4 py-2 text-left transition hover:bg-hover"
        >
          <ChevronRight
            size={14}
            aria-hidden
            className={`shrink-0 text-faint transition-transform ${isOpen ? 'rotate-90' : ''}`}
          />
          <span className="flex min-w-0 flex-1 flex-wrap items-baseline gap-x-2.5">
            <span className="max-w-full truncate font-semibold">{run.objective}</span>
            {(run.status !== 'running' || run.steps.length > 0) && (
              <span className="shrink-0 text-xs text-muted">
                {t('agents.run.stepsCount', { count: run.steps.length })}
              </span>
            )}
            {confidence && (
              <span className={`shrink-0 text-xs ${tone}`}>
                {t(label)} {t('agents.run.confidenceLabel')}
              </span>
            )}
          </span>
          <RunStatus status={run.status} />
        </button>
      </h3>
      {isOpen && (
        <div id={id} className="pr-4 pb-4 pl-10">
          <RunBody run={run} {...rest} />
        </div>
      )}
    </li>
  )
}

/** The runs that were started here; one at a time is open, at first the newest. */
export function AgentRunList({ runs, isBrief = false, ...rest }: Props) {
  const t = useText()
  const newest = runs[0]?.place ?? null
  const [open, setOpen] = useState({ since: newest, place: newest })
  // What was just started is what the person waits for.
  if (open.since !== newest) setOpen({ since: newest, place: newest })
  if (!newest && isBrief) return <p className="text-muted">{t('agents.run.noRunsHint')}</p>
  if (!newest)
    return (
      <EmptyState
        icon={<Play size={20} aria-hidden />}
        title={t('agents.run.noRuns')}
        description={t('agents.run.noRunsHint')}
      />
    )
  return (
    <Surface className="overflow-hidden">
      <ul>
        {runs.map((run) => (
          <RunRow
            key={run.place}
            run={run}
            isOpen={open.place === run.place}
            onToggle={() => setOpen({ since: newest, place: open.place === run.place ? null : run.place })}
            {...rest}
          />
        ))}
      </ul>
    </Surface>
  )
}
