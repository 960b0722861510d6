import { Activity, CircleCheck, Plus, SlidersHorizontal, Workflow } from 'lucide-react'
import { useEffect, useEffectEvent, useState } from 'react'
import { useLocation, useNavigate, useNavigationType } from 'react-router'
import { updatePipeline, type Pipeline, type PipelineTemplate } from '../../../api/pipelines.ts'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { useOrgWorkspace, useWorkspaceSlugs } from '../../../contexts/org-workspace.tsx'
import { usePermissions } from '../../../contexts/permissions.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText, type Translate } from '../../../core/i18n.ts'
import { usePreloadedScreen } from '../../../shell/preloading.ts'
import { useBusyIds } from '../../../ui/behaviour/useBusyIds.ts'
import { expectField } from '../../../ui/behaviour/expect-field.ts'
import { Button } from '../../../ui/Button.tsx'
import { ConfirmDialog } from '../../../ui/ConfirmDialog.tsx'
import { IconButton } from '../../../ui/IconButton.tsx'
import { PaneEmpty, PaneFailed, PaneLoading } from '../../../ui/layout/PaneState.tsx'
import { RetryCallout } from '../../../ui/layout/RetryCallout.tsx'
import { ScreenHeader } from '../../../ui/layout/ScreenHeader.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import { Tooltip } from '../../../ui/Tooltip.tsx'
import { PipelineDifferences } from '../editor/OvertakenDialog.tsx'
import { parsePipelineStartConfig, parsePipelineSteps } from '../model/parse.ts'
import { BLANK } from '../state/content.ts'
import type { OpenedPipeline } from '../state/opening.ts'
import { usePipelineEditing } from '../state/usePipelineEditing.ts'
import { AiWorkflowWizard } from '../wizard/AiWorkflowWizard.tsx'
import { applyWizardResult } from '../wizard/result.ts'
import { usePageAddress } from './address.ts'
import { defaultWorkflowId, NO_FILTER, useCatalogue, type PipelineCatalogueFilter } from './catalogue.ts'
import { DeletePipelineDialog } from './DeletePipelineDialog.tsx'
import { useRoutingDirectory } from './directory.ts'
import { EditorHost } from './EditorHost.tsx'
import { PageFigures } from './PageFigures.tsx'
import { PipelineList } from './PipelineList.tsx'
import { RoutingBar } from './RoutingBar.tsx'
import { RunConfirmPanel } from './RunConfirmPanel.tsx'
import { RunHistoryPanel } from './RunHistoryPanel.tsx'
import { TemplatesPanel } from './TemplatesPanel.tsx'

interface Place {
  orgSlug: string
  wsSlug: string
}

/** What a new workflow begins with, and what the AI has made of it. */
type NewPipeline = Pick<Parameters<typeof usePipelineEditing>[0], 'blank' | 'proposal'>

/** Where a new workflow will be used, as far as the filter says it. */
const placesOfFilter = ({ level, projectId, scopeId }: PipelineCatalogueFilter) => {
  if (level === 'projects' && projectId) return { mode: 'projects' as const, projectIds: [projectId], scopeIds: [] }
  if (level === 'scopes' && scopeId) return { mode: 'scopes' as const, projectIds: [], scopeIds: [scopeId] }
  return { mode: 'workspace' as const, projectIds: [], scopeIds: [] }
}

/** What becomes of what was never published: of a whole workflow, or of changes, which somebody may have overtaken. */
function draftQuestion({ pipeline, draft, isDraftNewer }: OpenedPipeline, t: Translate) {
  const name = pipeline?.name || draft?.content.name || t('pipelines.defaultNewName')
  if (!pipeline) return t('pipelines.editor.resumeDraftMessage', { name })
  return t(isDraftNewer ? 'pipelines.editor.resumeChangesMessage' : 'pipelines.editor.overtakenDraftMessage', { name })
}

/** Nothing is left undone for want of a workflow. */
function Coverage() {
  const t = useText()
  return (
    <Tooltip text={t('pipelines.defaultWorkflow.coverageBody')} position="bottom">
      <span className="flex items-center gap-1 text-success">
        <CircleCheck size={12} aria-hidden />
        {t('pipelines.coverage.covered')}
      </span>
    </Tooltip>
  )
}

function Workflows({ orgSlug, wsSlug }: Place) {
  const t = useText()
  const navigate = useNavigate()
  const { can } = usePermissions()
  const { currentWorkspace } = useOrgWorkspace()
  const { addNotification } = useNotifications()
  const address = usePageAddress()
  const [filter, setFilter] = useState(NO_FILTER)
  const [isDesigning, setDesigning] = useState(false)
  const [deleting, setDeleting] = useState<Pipeline>()
  const [making, setMaking] = useState<NewPipeline | null>(null)
  /** The id under which a new one was published. */
  const [made, setMade] = useState<string | null>(null)
  const toggling = useBusyIds()
  const catalogue = useCatalogue(orgSlug, wsSlug, filter)
  const { pipelines, isKnown, isLoading, error } = catalogue
  const defaultId = defaultWorkflowId(pipelines, currentWorkspace?.defaultPipelineId)
  // A link to the default workflow holds whatever the list was narrowed to.
  if (address.edit === 'workspace-default' && isKnown && !defaultId && filter !== NO_FILTER) setFilter(NO_FILTER)
  const fail = (failure: unknown, fallback: Parameters<typeof t>[0]) =>
    addNotification({ type: 'error', message: safeErrorMessage(failure, t(fallback)) })

  const named = address.edit === 'workspace-default' ? defaultId : address.edit
  const mayOpen = can('pipeline.update')
  const target = address.edit !== null ? (mayOpen ? named : null) : making ? 'new' : null
  const { phase, opening, retry, answer } = usePipelineEditing({
    orgSlug,
    wsSlug,
    target,
    ...making,
    canEdit: can(target === 'new' ? 'pipeline.create' : 'pipeline.update'),
  })
  const { panel } = address
  const subject = panel && panel.kind !== 'templates' ? pipelines.find(({ id }) => id === panel.pipelineId) : undefined
  const needsScopes = filter.level === 'scopes' || isDesigning || phase.name === 'editing' || panel?.kind === 'run'
  const { projects, scopes, ...directory } = useRoutingDirectory(orgSlug, wsSlug, needsScopes)

  // A new one that has been published is known by its address from then on. A quick link may come before that is drawn.
  if (making && made !== null && (address.edit === made || address.hasPanel)) setMaking(null)
  const close = () => {
    setMaking(null)
    address.closeEditor()
  }

  // A new one has no address of its own: a link to this page, as in the rail, leads from it to the list all the same.
  const { key: visit, state: left, search } = useLocation()
  const way = useNavigationType()
  const [seen, setSeen] = useState(visit)
  if (visit !== seen) {
    setSeen(visit)
    if (making && way !== 'POP' && left === null && search === '') setMaking(null)
  }

  // Links to what can't be opened end on the plain list. Before the person's rights are known, none is wrong.
  const isRefused = address.edit !== null && !mayOpen && (currentWorkspace?.myPermissions?.length ?? 0) > 0
  const isLost = address.hasPanel && (!panel || (panel.kind !== 'templates' && isKnown && !subject))
  const clean = useEffectEvent(() => {
    if (isRefused) address.closeEditor()
    else if (isLost) address.closePanel()
  })
  useEffect(() => clean(), [isRefused, isLost])
  const giveUp = useEffectEvent(() => {
    // A new one is tried again: the AI may have worked on it for a minute.
    if (phase.name !== 'failed' || target === 'new') return
    fail(phase.error, 'pipelines.editor.openFailed')
    address.closeEditor()
    void catalogue.reload()
  })
  useEffect(() => giveUp(), [phase.name])
  // However somebody leaves the editor: the workflow may have been tried or published there.
  const isEditing = phase.name === 'editing'
  const lookAgain = useEffectEvent(() => void catalogue.reload())
  useEffect(() => {
    if (isEditing) return () => lookAgain()
  }, [isEditing])

  const begin = (template: PipelineTemplate | null) => {
    const { mode, projectIds, scopeIds } = placesOfFilter(filter)
    expectField()
    address.closePanel()
    setMade(null)
    setMaking({
      blank: {
        name: template?.name?.trim() || t('pipelines.defaultNewName'),
        description: template?.description ?? '',
        steps: parsePipelineSteps(template?.steps ?? []),
        startConfig: template?.startConfig ? parsePipelineStartConfig(template.startConfig) : BLANK.startConfig,
        availabilityMode: mode,
        projectIds,
        scopeIds,
      },
    })
  }
  const toggle = async (pipeline: Pipeline) => {
    if (pipeline.id === defaultId) return fail(null, 'pipelines.defaultWorkflow.cannotDisable')
    await toggling.during(pipeline.id, async () => {
      try {
        await updatePipeline(orgSlug, wsSlug, pipeline.id, { enabled: !pipeline.enabled })
        await catalogue.reload()
      } catch (failure) {
        fail(failure, 'pipelines.api.updateError')
      }
    })
  }

  if (phase.name === 'editing')
    return (
      <EditorHost
        orgSlug={orgSlug}
        wsSlug={wsSlug}
        key={opening}
        editing={phase.editing}
        directory={{ projects, scopes }}
        canEdit={can(address.edit === null ? 'pipeline.create' : 'pipeline.update')}
        onPublished={(id, isLeft) => {
          if (!isLeft) {
            setMade(id)
            address.nameEditor(id)
          }
          void catalogue.reload()
        }}
        onLeave={close}
      />
    )
  if (phase.name === 'opening')
    return (
      <div role="status" className="grid size-full place-content-center justify-items-center gap-2 text-muted">
        <Spinner size={20} />
        {t('common.loading')}
      </div>
    )

  const isEmptyHanded = error !== '' && pipelines.length === 0
  const hasDefault = pipelines.some(({ id }) => id === defaultId)
  const createButton = can('pipeline.create') && (
    <Button onClick={() => address.openPanel('templates')}>
      <Plus size={14} aria-hidden />
      {t('pipelines.create')}
    </Button>
  )
  return (
    <div className="@container flex h-full min-h-0 flex-col">
      <ScreenHeader
        icon={<Workflow aria-hidden />}
        title={t('pipelines.title')}
        detail={hasDefault ? <Coverage /> : t('pipelines.subtitle')}
      >
        <PageFigures orgSlug={orgSlug} wsSlug={wsSlug} pipelines={pipelines} />
        {hasDefault && mayOpen && (
          <IconButton
            icon={<SlidersHorizontal />}
            label={t('pipelines.defaultWorkflow.customizeFull')}
            tooltipPosition="bottom"
            onClick={() => address.openEditor('workspace-default')}
          />
        )}
        <IconButton
          icon={<Activity />}
          label={t('pipelines.viewActivity')}
          tooltipPosition="bottom"
          onClick={() => void navigate(`/o/${encodeURIComponent(orgSlug)}/w/${encodeURIComponent(wsSlug)}/ai-activity`)}
        />
        {createButton}
      </ScreenHeader>
      <RoutingBar
        filter={filter}
        projects={projects}
        scopes={scopes}
        onFilter={(change) => setFilter((now) => ({ ...now, ...change }))}
      />
      {directory.error && !isEmptyHanded && (
        <RetryCallout className="mx-4 mt-3" onRetry={directory.retry}>
          {directory.error}
        </RetryCallout>
      )}
      {error && pipelines.length > 0 && (
        <RetryCallout className="mx-4 mt-3" onRetry={catalogue.reload} isRetrying={catalogue.isFetching}>
          {error}
        </RetryCallout>
      )}
      {isLoading ? (
        <PaneLoading />
      ) : pipelines.length ? (
        <PipelineList
          orgSlug={orgSlug}
          wsSlug={wsSlug}
          pipelines={pipelines}
          defaultId={defaultId}
          place={`pipelines ${orgSlug}/${wsSlug} ${JSON.stringify(filter)}`}
          onEdit={({ id }) => address.openEditor(id === defaultId ? 'workspace-default' : id)}
          onRun={({ id }) => address.openPanel(`run:${id}`)}
          onHistory={({ id }) => address.openPanel(`history:${id}`)}
          onToggle={(pipeline) => void toggle(pipeline)}
          onDelete={setDeleting}
          onCreate={can('pipeline.create') ? () => address.openPanel('templates') : undefined}
        />
      ) : isEmptyHanded ? (
        <PaneFailed
          description={error}
          onRetry={() => {
            if (directory.error) void directory.retry()
            return catalogue.reload()
          }}
        />
      ) : filter.level === 'all' ? (
        <PaneEmpty
          icon={<Workflow aria-hidden />}
          title={t('pipelines.empty')}
          description={t('pipelines.emptyHint')}
          action={createButton}
        />
      ) : (
        <PaneEmpty
          icon={<Workflow aria-hidden />}
          title={t('pipelines.emptyFiltered')}
          action={
            <Button variant="secondary" onClick={() => setFilter(NO_FILTER)}>
              {t('pipelines.showAll')}
            </Button>
          }
        />
      )}
      <TemplatesPanel
        orgSlug={orgSlug}
        wsSlug={wsSlug}
        isOpen={panel?.kind === 'templates' && can('pipeline.create')}
        onClose={address.closePanel}
        onWizard={
          can('ai.use')
            ? () => {
                address.closePanel()
                setDesigning(true)
              }
            : undefined
        }
        onChoose={begin}
      />
      <AiWorkflowWizard
        orgSlug={orgSlug}
        wsSlug={wsSlug}
        mode="create"
        isOpen={isDesigning}
        places={placesOfFilter(filter)}
        directory={{ projects, scopes }}
        onClose={() => setDesigning(false)}
        onApply={(result) => {
          const proposal = applyWizardResult(result, { ...BLANK, name: t('pipelines.defaultNewName') }, false)
          setMade(null)
          setMaking({ blank: BLANK, proposal })
        }}
      />
      {subject && panel?.kind === 'run' && (
        <RunConfirmPanel
          key={subject.id}
          orgSlug={orgSlug}
          wsSlug={wsSlug}
          projects={projects}
          scopes={scopes}
          pipeline={subject}
          isDirectoryLoading={directory.isLoading}
          directoryError={directory.error}
          onRetryDirectory={directory.retry}
          onClose={address.closePanel}
        />
      )}
      {subject && panel?.kind === 'history' && (
        <RunHistoryPanel
          key={subject.id}
          orgSlug={orgSlug}
          wsSlug={wsSlug}
          pipeline={subject}
          onClose={address.closePanel}
        />
      )}
      {deleting && (
        <DeletePipelineDialog
          orgSlug={orgSlug}
          wsSlug={wsSlug}
          pipeline={deleting}
          isDefault={deleting.id === defaultId}
          onClose={() => setDeleting(undefined)}
          onDeleted={() => void catalogue.reload()}
        />
      )}
      <ConfirmDialog
        isOpen={phase.name === 'asking'}
        title={t('pipelines.editor.resumeDraftTitle')}
        message={phase.name === 'asking' ? draftQuestion(phase.opened, t) : ''}
        confirmLabel={t('pipelines.editor.resumeDraft')}
        cancelLabel={t('pipelines.editor.ignoreDraft')}
        onConfirm={() => answer(true)}
        onCancel={() => answer(false)}
        onDismiss={close}
      >
        {phase.name === 'asking' && phase.opened.pipeline && phase.opened.draft && (
          <PipelineDifferences mine={phase.opened.draft.content} theirs={phase.opened.base} />
        )}
      </ConfirmDialog>
      <ConfirmDialog
        isOpen={phase.name === 'failed' && target === 'new'}
        title={t('pipelines.editor.openFailed')}
        message={safeErrorMessage(phase.name === 'failed' && phase.error, t('pipelines.api.fetchError'))}
        confirmLabel={t('common.retry')}
        onConfirm={retry}
        onCancel={close}
      />
    </div>
  )
}

/** The workflows of one workspace, and the one that is open in the editor. Nothing of them goes along to another. */
export default function PipelinesPage() {
  const { orgSlug, wsSlug } = useWorkspaceSlugs()
  usePreloadedScreen('pipelines/:runId')
  if (!orgSlug || !wsSlug) return null
  return <Workflows key={`${orgSlug}/${wsSlug}`} orgSlug={orgSlug} wsSlug={wsSlug} />
}
