/*
 * Offers the ways to begin a new workflow: with the wizard, from nothing, or from a template
 * fetched for the workspace. The panel creates nothing itself; it reports the choice through
 * onWizard or onChoose and leaves the rest, closing included, to its parent. The first two ways do
 * not depend on the request, so they stay usable while templates load or fail.
 */
import { useQuery } from '@tanstack/react-query'
import { FilePlus2, Sparkles } from 'lucide-react'
import type { ReactNode } from 'react'
import { listPipelineTemplates, type PipelineTemplate } from '../../../api/pipelines.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { RetryCallout } from '../../../ui/layout/RetryCallout.tsx'
import { SlidePanel } from '../../../ui/SlidePanel.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import { StepKindSummary } from './PipelineParts.tsx'

interface Props {
  orgSlug: string
  wsSlug: string
  isOpen: boolean
  onClose(): void
  /**
   * Required but possibly undefined: the caller has to decide, and undefined hides the wizard
   * entry.
   */
  onWizard: (() => void) | undefined
  /**
   * Null means an empty workflow, a template means a start from its steps.
   */
  onChoose(template: PipelineTemplate | null): void
}

/**
 * One entry of the panel, a whole card that acts as a button. An empty detail renders no line, so
 * a template without a description leaves no gap.
 */
const Choice = ({ icon, title, detail, children, onClick }: ChoiceProps) => (
  <button
    type="button"
    onClick={onClick}
    className="grid w-full gap-1 rounded-lg border border-line bg-surface p-3 text-left transition hover:border-line-strong hover:bg-hover"
  >
    <span className="flex items-center gap-2 font-semibold">
      {icon}
      {title}
    </span>
    {detail && <span className="text-xs text-muted">{detail}</span>}
    {children}
  </button>
)
interface ChoiceProps {
  icon?: ReactNode
  title: string
  detail: string
  children?: ReactNode
  onClick(): void
}

/** How a new workflow begins. */
export function TemplatesPanel({ orgSlug, wsSlug, isOpen, onClose, onWizard, onChoose }: Props) {
  const t = useText()
  // Nothing is fetched while the panel is closed. With staleTime 0 cached templates count as old
  // at once, so each opening asks again, while those still in the cache are shown in the meantime.
  const templates = useQuery({
    queryKey: ['pipeline-templates', orgSlug, wsSlug],
    queryFn: () => listPipelineTemplates(orgSlug, wsSlug),
    enabled: isOpen,
    staleTime: 0,
  })
  // The error notice and the template list are independent of each other: after a failed refetch
  // the earlier templates remain below the notice and can still be chosen.
  return (
    <SlidePanel open={isOpen} onClose={onClose} title={t('pipelines.templateModal.title')} width={440}>
      <div className="grid gap-3">
        <p className="text-muted">{t('pipelines.templateModal.subtitle')}</p>
        {onWizard && (
          <Choice
            icon={<Sparkles size={16} aria-hidden className="text-ai" />}
            title={t('pipelines.aiWizard.createButton')}
            detail={t('pipelines.aiWizard.createButtonDesc')}
            onClick={onWizard}
          />
        )}
        <Choice
          icon={<FilePlus2 size={16} aria-hidden className="text-muted" />}
          title={t('pipelines.templateModal.empty')}
          detail={t('pipelines.templateModal.emptyDesc')}
          onClick={() => onChoose(null)}
        />
        {templates.error && (
          <RetryCallout onRetry={() => templates.refetch()} isRetrying={templates.isFetching}>
            {safeErrorMessage(templates.error, t('api.projects.fetchTemplatesError'))}
          </RetryCallout>
        )}
        {templates.isPending && (
          <div role="status" aria-label={t('common.loading')} className="grid justify-items-center p-4">
            <Spinner size={20} />
          </div>
        )}
        {templates.data?.map((template) => (
          <Choice
            key={template.name}
            title={template.name}
            detail={template.description}
            onClick={() => onChoose(template)}
          >
            <StepKindSummary
              showsAll
              steps={template.steps}
              label={t('pipelines.stepCount', { count: template.steps.length })}
            />
          </Choice>
        ))}
      </div>
    </SlidePanel>
  )
}
