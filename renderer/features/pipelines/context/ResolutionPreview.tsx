/*
 * Shows which workflow applies to the choice made in the controls above it, and where that
 * workflow comes from. The cases are tried in a fixed order: a chosen workflow that is in the
 * list, a chosen one that isn't, then the cloud's answer as loading, failed, found or none. The
 * cloud's answer therefore counts only while nothing is chosen. No state is kept here; retrying
 * and inheriting go back to the parent through callbacks.
 */
import { CircleHelp, Workflow } from 'lucide-react'
import type { ReactNode } from 'react'
import type { Pipeline, PipelineResolvePreview, WorkflowResolutionPreview } from '../../../api/pipelines.ts'
import { isAboutRights } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import type { TextKey } from '../../../core/texts.ts'
import { Badge } from '../../../ui/Badge.tsx'
import { Button } from '../../../ui/Button.tsx'
import { IconButton } from '../../../ui/IconButton.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'

type Source = WorkflowResolutionPreview['resolvedFrom']

/**
 * The tint sets border and background of the block. `explicit` and `card` look the same and differ
 * only in their label.
 */
const SOURCES: Record<Source, { label: TextKey; tint: string }> = {
  explicit: { label: 'pipelines.context.source.explicit', tint: 'border-violet/24 bg-violet/8' },
  card: { label: 'pipelines.context.source.card', tint: 'border-violet/24 bg-violet/8' },
  scope: { label: 'pipelines.context.source.scope', tint: 'border-sky/24 bg-sky/8' },
  project: { label: 'pipelines.context.source.project', tint: 'border-emerald/24 bg-emerald/8' },
  default: { label: 'pipelines.context.source.default', tint: 'border-amber/24 bg-amber/8' },
}

interface BlockProps {
  source: Source
  /**
   * Takes the place of the source's own label.
   */
  caption?: string
  pipeline: Pick<Pipeline, 'name' | 'description'>
  compact: boolean
  /**
   * The text of the badge; a falsy value such as `false` leaves the badge out.
   */
  children: ReactNode
}

/** The workflow that runs, and who chose it. */
function Block({ source, caption, pipeline, compact, children }: BlockProps) {
  const t = useText()
  /** A newer cloud may know others. */
  const known = Object.hasOwn(SOURCES, source) ? SOURCES[source] : null
  // A source without an entry in the table gets a plain border and, unless a caption is given, an
  // empty line above the name.
  return (
    <div className={`flex items-start gap-3 rounded-lg border px-3 py-2.5 ${known?.tint ?? 'border-line'}`}>
      <div className="min-w-0 flex-1">
        <p className="text-xs leading-4 text-muted">{caption ?? (known && t(known.label))}</p>
        <p className="font-medium wrap-anywhere">{pipeline.name}</p>
        {!compact && pipeline.description && (
          <p className="mt-0.5 text-xs leading-4.5 text-muted">{pipeline.description}</p>
        )}
      </div>
      {children && <Badge>{children}</Badge>}
    </div>
  )
}

interface Props {
  chosen: string | null
  /** The chosen one, if it can be chosen here. */
  pipeline: Pipeline | undefined
  isListLoading: boolean
  /** What the cloud answers for the saved choices. */
  preview: PipelineResolvePreview | null
  /**
   * Also true while an answer that is already there is being fetched again.
   */
  isLoading: boolean
  compact: boolean
  /** No level is above this one. */
  isTop: boolean
  /** Takes the workflow of the next level. */
  onInherit: (() => void) | undefined
  onRetry(): void
}

/** Says which workflow would run with the choice above. */
export function ResolutionPreview({ chosen, pipeline, preview, compact, isTop, onInherit, onRetry, ...state }: Props) {
  const { isListLoading, isLoading } = state
  const t = useText()
  // Comes first because the list alone is enough here: a fresh choice shows at once, without
  // waiting for the cloud's answer.
  if (pipeline)
    return (
      <Block source="explicit" caption={t('pipelines.context.source.override')} pipeline={pipeline} compact={compact}>
        {t('pipelines.context.customLabel')}
      </Block>
    )
  // The id is set but the list has no such workflow. While the list is still loading that proves
  // nothing, so nothing is drawn rather than a warning that may vanish a moment later.
  if (chosen)
    return isListLoading ? null : (
      <Callout
        tone="warning"
        action={
          onInherit && (
            <Button size="sm" variant="secondary" onClick={onInherit}>
              {t('pipelines.availability.useInherited')}
            </Button>
          )
        }
      >
        <p className="font-medium">{t('pipelines.availability.unavailableHere')}</p>
        <p className="text-muted">{t('pipelines.availability.useInheritedHint')}</p>
      </Callout>
    )
  // An earlier success gives way to the spinner during a refetch, since it may belong to choices
  // that have changed. An earlier error stays, so that its retry button is merely disabled and the
  // message doesn't jump away.
  if (isLoading && preview?.status !== 'error')
    return (
      <p role="status" className="flex items-center gap-2 text-xs text-muted">
        <Spinner />
        {t('common.loading')}
      </p>
    )
  // An error about rights gets no retry button, as asking again wouldn't change the rights.
  if (preview?.status === 'error')
    return (
      <Callout
        tone="error"
        role="alert"
        action={
          !isAboutRights(preview.message) && (
            <Button size="sm" variant="secondary" disabled={isLoading} onClick={onRetry}>
              {t('pipelines.context.previewRetry')}
            </Button>
          )
        }
      >
        <p className="font-medium">
          {t(
            preview.kind === 'network' ? 'pipelines.context.previewErrorNetwork' : 'pipelines.context.previewErrorHttp',
          )}
        </p>
        <p className="text-muted">{preview.message}</p>
      </Callout>
    )
  // At the top level `!isTop` is false, which drops the badge: with no level above, the workflow
  // isn't inherited from one.
  if (preview?.status === 'ok')
    return (
      <Block source={preview.preview.resolvedFrom} pipeline={preview.preview.pipeline} compact={compact}>
        {!isTop && t('pipelines.context.defaultLabel')}
      </Block>
    )
  // Neither loading nor answered: saying that no workflow applies would be a claim without an
  // answer behind it.
  if (!preview) return null
  // What remains is an answer that is neither an error nor a workflow, so nothing would run here.
  return (
    <div className="flex items-center gap-2 rounded-lg border border-dashed border-line-strong px-3 py-2 text-muted">
      <Workflow size={14} aria-hidden className="shrink-0" />
      <span className="min-w-0 flex-1">{t('pipelines.context.noResolvedTitle')}</span>
      <IconButton size="sm" icon={<CircleHelp />} label={t('pipelines.context.noResolvedBody')} />
    </div>
  )
}
