import { Play } from 'lucide-react'
import { useState } from 'react'
import type { AgentRun, ToolProposal } from '../../../api/missions.ts'
import { useText } from '../../../core/i18n.ts'
import { Badge } from '../../../ui/Badge.tsx'
import { EmptyState } from '../../../ui/EmptyState.tsx'
import { Surface } from '../../../ui/Surface.tsx'
import type { AnswerProposal } from '../activity/answering.ts'
import type { StartedRun } from './agent-runs.ts'
import { FoldRow } from './FoldRow.tsx'
import { RunBody } from './RunBody.tsx'
import { lookOfConfidence, lookOfRun } from './run-rows.ts'

interface Props {
  /** Newest first. */
  runs: readonly StartedRun[]
  /** Those of the agent. */
  proposals: readonly ToolProposal[]
  onAnswer: AnswerProposal
  /** Other work of the agent stands below: that there are no runs yet takes one line. */
  isBrief: boolean
}

function RunStatus({ status }: Pick<AgentRun, 'status'>) {
  const t = useText()
  const { label, variant, isLive } = lookOfRun(status)
  return (
    <Badge variant={variant}>
      {isLive && <i aria-hidden className="size-1.5 rounded-full bg-current motion-safe:animate-pulse" />}
      {t(label)}
    </Badge>
  )
}

function RunLine({ run: { objective, status, steps, review } }: { run: AgentRun }) {
  const t = useText()
  const confidence = review?.confidence && lookOfConfidence(review.confidence, 'text-muted')
  return (
    <span className="flex flex-wrap items-baseline gap-x-2.5">
      <span className="max-w-full truncate font-medium">{objective}</span>
      {(status !== 'running' || steps.length > 0) && (
        <span className="shrink-0 text-xs text-muted">{t('agents.run.stepsCount', { count: steps.length })}</span>
      )}
      {confidence && (
        <span className={`shrink-0 text-xs ${confidence.tone}`}>
          {t(confidence.label)} {t('agents.run.confidenceLabel')}
        </span>
      )}
    </span>
  )
}

/** The runs that were started here; one at a time is open, at first the newest. */
export function AgentRunList({ runs, isBrief, ...rest }: Props) {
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
          <FoldRow
            key={run.place}
            isOpen={open.place === run.place}
            onToggle={() => setOpen({ since: newest, place: open.place === run.place ? null : run.place })}
            line={<RunLine run={run} />}
            status={<RunStatus status={run.status} />}
          >
            <RunBody run={run} {...rest} />
          </FoldRow>
        ))}
      </ul>
    </Surface>
  )
}
