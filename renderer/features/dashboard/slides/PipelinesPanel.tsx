/*
 * Shows the pipelines of a workspace with totals for all, for those enabled and for the approvals
 * that wait. Loading and failure fill the panel only while no pipeline is known; otherwise the
 * known ones stay on screen. Approvals aren't sorted by pipeline here: each row gets the whole
 * list.
 */
import { Workflow } from 'lucide-react'
import type { PendingPipelineApproval } from '../../../api/pipeline-runs.ts'
import type { Pipeline } from '../../../api/pipelines.ts'
import { useText } from '../../../core/i18n.ts'
import { Badge } from '../../../ui/Badge.tsx'
import { ButtonLink } from '../../../ui/ButtonLink.tsx'
import { PaneEmpty, PaneFailed, PaneLoading } from '../../../ui/layout/PaneState.tsx'
import { HorizonPipelineRow } from '../../cockpit/public.ts'
import { SlideFacts } from './SlideList.tsx'

interface Props {
  pipelines: readonly Pipeline[]
  /**
   * The badge counts approvals, not pipelines: two for the same pipeline count as 2.
   */
  pendingApprovals: readonly PendingPipelineApproval[]
  wsBase: string
  isLoading: boolean
  error: string | undefined
  onRetry(): unknown
}

/** The workflows, and those that wait for somebody. */
export function PipelinesPanel({ pipelines, pendingApprovals, wsBase, isLoading, error, onRetry }: Props) {
  const t = useText()
  // During a retry loading hides the previous error. With pipelines at hand both checks are passed
  // over, and a failed refresh isn't mentioned.
  if (!pipelines.length && isLoading) return <PaneLoading />
  if (!pipelines.length && error) return <PaneFailed description={error} onRetry={onRetry} />
  // Disabled pipelines are still listed and in the total; this number only adds the part that is
  // ready, and is left out at zero.
  const enabled = pipelines.filter((pipeline) => pipeline.enabled).length
  return (
    <div className="grid gap-3">
      <SlideFacts>
        <span>{t('dashboard.hz.pipelineCount', { count: pipelines.length })}</span>
        {enabled > 0 && <span className="text-emerald">{t('dashboard.hz.ready', { count: enabled })}</span>}
        {pendingApprovals.length > 0 && (
          <Badge variant="error">{t('dashboard.hz.gates', { count: pendingApprovals.length })}</Badge>
        )}
        <ButtonLink size="sm" variant="ghost" className="ml-auto" to={`${wsBase}/pipelines`}>
          {t('dashboard.hz.viewAllPipelines')}
        </ButtonLink>
      </SlideFacts>
      {pipelines.length === 0 ? (
        <PaneEmpty icon={<Workflow aria-hidden />} title={t('dashboard.hz.noPipelines')} />
      ) : (
        <ul className="grid gap-2">
          {pipelines.map((pipeline) => (
            <HorizonPipelineRow key={pipeline.id} pipeline={pipeline} approvals={pendingApprovals} showDescription />
          ))}
        </ul>
      )}
    </div>
  )
}
