import { useQuery } from '@tanstack/react-query'
import { CircleHelp, Workflow } from 'lucide-react'
import { useState } from 'react'
import { Link } from 'react-router'
import { listAssignablePipelines, previewResolvedPipeline, type PipelineContext } from '../../../api/pipelines.ts'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useLanguage, useText } from '../../../core/i18n.ts'
import { IconButton } from '../../../ui/IconButton.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { RetryCallout } from '../../../ui/layout/RetryCallout.tsx'
import { SelectField } from '../../../ui/select/SelectField.tsx'
import { Tooltip } from '../../../ui/Tooltip.tsx'
import { pipelineOptions } from './options.ts'
import { ResolutionPreview } from './ResolutionPreview.tsx'

export interface PipelineContextControlsProps {
  orgSlug: string
  wsSlug: string
  title: string
  /** The id of the chosen workflow; null takes that of the next level. */
  value: string | null
  /** What the empty entry means: the workflow of the next level, or none at all. */
  allowInherit?: boolean
  inheritLabel?: string
  noneLabel?: string
  pipelineLabel: string
  /** Where the workflow is to run. */
  runContext: Pick<PipelineContext, 'cardId' | 'projectId' | 'scopeId'>
  /** Saves the choice. When it fails, the choice before comes back and the person is told. */
  onBindingChange(pipelineId: string | null): unknown
  /** Without a label and descriptions. */
  compact?: boolean
  /** Without a frame and a heading. */
  chromeless?: boolean
  /** There must be one: no empty entry. */
  required?: boolean
  showWorkflowLink?: boolean
  /** Tells below the list which workflow would run, and who chose it. */
  showResolutionPreview?: boolean
  /** Names that workflow in the empty entry. */
  showResolvedPipelineInSelect?: boolean
  readOnly?: boolean
  className?: string
}

/** Chooses the workflow that applies somewhere, and shows what the choice leads to. */
export default function PipelineContextControls(props: PipelineContextControlsProps) {
  const { orgSlug, wsSlug, value, runContext, onBindingChange, compact = false, chromeless = false } = props
  const { allowInherit = true, required = false, readOnly = false, className = '' } = props
  const { showResolutionPreview = true, showResolvedPipelineInSelect = false } = props
  const t = useText()
  const language = useLanguage()
  const { addNotification } = useNotifications()
  const { cardId, projectId, scopeId } = runContext
  const where = { ...(cardId && { cardId }), ...(projectId && { projectId }), ...(scopeId && { scopeId }) }
  const at = [orgSlug, wsSlug, where, language]
  const list = useQuery({
    queryKey: ['assignable-pipelines', ...at],
    queryFn: async () => (await listAssignablePipelines(orgSlug, wsSlug, where)).filter(({ enabled }) => enabled),
    refetchOnMount: 'always',
  })
  const isWanted = showResolutionPreview || showResolvedPipelineInSelect
  const resolved = useQuery({
    // What was chosen or taken back elsewhere leads to another one.
    queryKey: ['resolved-pipeline', ...at, value],
    queryFn: () => previewResolvedPipeline(orgSlug, wsSlug, where),
    refetchOnMount: 'always',
    enabled: isWanted,
  })

  /** What was chosen here, until the owner hands it back. */
  const [choice, setChoice] = useState<{ from: string | null; to: string | null } | null>(null)
  const [isSaving, setSaving] = useState(false)
  const [failure, setFailure] = useState<string | null>(null)
  // Once the owner has another value, the choice is over: it must not come back when the value does.
  if (choice && choice.from !== value) setChoice(null)
  const chosen = choice?.from === value ? choice.to : value

  const choose = async (next: string | null) => {
    if (next === chosen) return
    setChoice({ from: value, to: next })
    setSaving(true)
    setFailure(null)
    try {
      await onBindingChange(next)
      if (isWanted) await resolved.refetch()
    } catch (error) {
      const message = safeErrorMessage(error, t('pipelines.api.updateError'))
      setChoice(choice)
      setFailure(message)
      addNotification({ type: 'error', message })
    }
    setSaving(false)
  }

  const isLoading = list.isFetching
  const pipelines = list.data ?? []
  const emptyLabel = allowInherit
    ? (props.inheritLabel ?? t('pipelines.context.inherit'))
    : (props.noneLabel ?? t('pipelines.context.none'))
  const preview = resolved.data ?? null
  // Where no level is above, what runs without a choice is the choice.
  const shown = chosen ?? (required && preview?.status === 'ok' ? preview.preview.pipeline.id : null)
  const options = pipelineOptions({
    pipelines,
    chosen: shown,
    isLoading,
    compact,
    emptyLabel: required ? null : emptyLabel,
    resolved: showResolvedPipelineInSelect && preview?.status === 'ok' ? preview.preview.pipeline.name : null,
    t,
  })
  const frame = chromeless ? '' : 'rounded-lg border border-line bg-surface p-4'
  return (
    <div className={`grid gap-3 ${frame} ${className}`}>
      {!chromeless && (
        <div className="flex items-center gap-2">
          <Workflow size={16} aria-hidden className="shrink-0 text-ai" />
          <Tooltip text={props.title} onlyWhenTruncated className="flex min-w-0 flex-1">
            <h3 className="truncate font-semibold">{props.title}</h3>
          </Tooltip>
          <IconButton size="sm" icon={<CircleHelp />} label={t('pipelines.context.helper')} />
        </div>
      )}
      <SelectField
        {...(compact ? { ariaLabel: props.pipelineLabel } : { label: props.pipelineLabel })}
        value={shown ?? ''}
        options={options}
        placeholder={isLoading ? t('common.loading') : t('common.select')}
        disabled={readOnly || isSaving || isLoading || list.isError}
        onChange={(next) => void choose(next || null)}
      />
      {list.isError && (
        <RetryCallout isRetrying={isLoading} onRetry={() => list.refetch()}>
          {safeErrorMessage(list.error, t('pipelines.context.loadPipelinesFailed'))}
        </RetryCallout>
      )}
      {failure && (
        <Callout tone="error" role="alert">
          {failure}
        </Callout>
      )}
      {showResolutionPreview && (
        <ResolutionPreview
          chosen={chosen}
          pipeline={pipelines.find(({ id }) => id === chosen)}
          isListLoading={isLoading}
          preview={preview}
          isLoading={resolved.isFetching}
          compact={compact}
          isTop={required}
          onInherit={required || readOnly ? undefined : () => void choose(null)}
          onRetry={() => void resolved.refetch()}
        />
      )}
      {props.showWorkflowLink && (
        <Link
          to={`/o/${encodeURIComponent(orgSlug)}/w/${encodeURIComponent(wsSlug)}/pipelines`}
          className="w-fit rounded-xs text-xs font-medium text-accent-text hover:underline"
        >
          {t('pipelines.openWorkflows')}
        </Link>
      )}
    </div>
  )
}
