/*
 * Lets a person choose where a workflow runs and on which card, then starts it and moves on to the
 * new run. The choice narrows in steps: the workflow's availability mode decides which projects
 * are offered, the project decides the boards, and both decide which cards are fetched. Changing
 * an earlier step drops the later ones, so the context sent at launch never mixes a card of one
 * project with another project. Required inputs without a usable default block the launch until a
 * card is chosen. After a successful start the cached run list is invalidated, so the history and
 * the rows that read it catch up.
 */
import { useQuery, useQueryClient } from '@tanstack/react-query'
import { Play, X } from 'lucide-react'
import { useRef, useState } from 'react'
import { useNavigate } from 'react-router'
import { listCards } from '../../../api/cards.ts'
import { listPipelineRuns, runPipeline } from '../../../api/pipeline-runs.ts'
import type { Pipeline } from '../../../api/pipelines.ts'
import { listScopeTasks } from '../../../api/scopes.ts'
import { useAuth } from '../../../contexts/auth.tsx'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { includesWords } from '../../../core/names.ts'
import { Button } from '../../../ui/Button.tsx'
import { makeOnce } from '../../../ui/forms/made-once.ts'
import { IconButton } from '../../../ui/IconButton.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { PaneEmpty, PaneFailed, PaneLoading } from '../../../ui/layout/PaneState.tsx'
import { RetryCallout } from '../../../ui/layout/RetryCallout.tsx'
import { SearchField } from '../../../ui/layout/SearchField.tsx'
import { List } from '../../../ui/rows/List.tsx'
import { SelectField } from '../../../ui/select/SelectField.tsx'
import { SlidePanel } from '../../../ui/SlidePanel.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import { useIsShown } from '../../../ui/behaviour/useIsShown.ts'
import type { Directory } from '../availability/summary.ts'
import { stepKindStyle } from '../catalogue/kinds.ts'
import { stepTitle } from '../catalogue/step-texts.ts'
import { computeStepDisplayNumbers, stepsInOrder } from '../model/analysis.ts'
import { CardLine } from '../runs/CardLine.tsx'
import { missingRequiredInputs } from './catalogue.ts'
import { MissingInputs } from './MissingInputs.tsx'

interface Place {
  orgSlug: string
  wsSlug: string
}

/** The cards that a run can be about: those of a project, or of one of its boards. */
function useRunCards({ orgSlug, wsSlug }: Place, projectId: string, scopeId: string, isReady: boolean) {
  // The key holds each value the request depends on, so another project or board gets its own
  // cache entry instead of showing the cards of the previous place.
  return useQuery({
    queryKey: ['run-cards', orgSlug, wsSlug, projectId, scopeId],
    async queryFn() {
      // Both requests go out together. Without a board the second entry is a plain null, which
      // Promise.all passes through, so no tasks are asked for.
      const [all, tasks] = await Promise.all([
        listCards(orgSlug, wsSlug, projectId),
        scopeId ? listScopeTasks(orgSlug, wsSlug, projectId, scopeId) : null,
      ])
      // Null and an empty set mean different things here: null is "no board chosen" and lets the
      // whole project through, while an empty set is a board without tasks and leaves no card at
      // all.
      const placed = tasks && new Set(tasks.map(({ taskId }) => taskId))
      // With cards 1, 2 and 3, where 3 is archived and the board holds tasks 2 and 3, only card 2
      // remains.
      return all.filter(({ id, archived }) => !archived && (!placed || placed.has(id)))
    },
    enabled: isReady,
    refetchOnMount: 'always',
  })
}

/**
 * The loading flag, the error and the retry belong to the list of projects and boards, not to the
 * cards, which have their own query state. An empty directoryError means that nothing failed.
 */
interface Props extends Place, Directory {
  pipeline: Pipeline
  isDirectoryLoading: boolean
  directoryError: string
  onRetryDirectory(): void
  onClose(): void
}

/** Starts a workflow, on a card or without one, where it may run. */
export function RunConfirmPanel({ orgSlug, wsSlug, pipeline, projects, scopes, onClose, ...directory }: Props) {
  const t = useText()
  const navigate = useNavigate()
  const queries = useQueryClient()
  const { addNotification } = useNotifications()
  const { availabilityMode: mode, availableProjects, availableScopes } = pipeline
  // The projects in which the workflow may run: named directly in projects mode, or derived from
  // the boards in scopes mode. The set removes repeats when several boards share one project. In
  // workspace mode it is not consulted.
  const owners = new Set(
    mode === 'projects' ? availableProjects.map(({ id }) => id) : availableScopes.map((scope) => scope.projectId),
  )
  // Going through the loaded directory keeps its order and names, and leaves out an allowed
  // project that the directory does not contain.
  const offered = mode === 'workspace' ? projects : projects.filter(({ id }) => owners.has(id))
  // A single possible project is preselected, but not in workspace mode, where running without a
  // project is allowed and must stay the starting point.
  const only = mode !== 'workspace' && offered.length === 1 ? offered[0]!.id : ''
  // Undefined means "not touched yet" and lets the preselection apply. An empty string means the
  // blank entry was picked on purpose, and ?? keeps it, so the preselection does not come back
  // against the person's will.
  const [chosenProject, setProject] = useState<string>()
  const projectId = chosenProject ?? only
  // Boards matter only in scopes mode. Elsewhere the list is empty, so scopeId stays empty and the
  // cards of the whole project are offered.
  const boards = mode === 'scopes' ? availableScopes.filter((scope) => scope.projectId === projectId) : []
  const [chosenScope, setScope] = useState<string>()
  // Same rule as for the project: one board is taken by itself, two or more wait for a choice.
  const scopeId = chosenScope ?? (boards.length === 1 ? boards[0]!.id : '')
  const [cardId, setCard] = useState('')
  const [search, setSearch] = useState('')
  const [isLaunching, setLaunching] = useState(false)
  // A ref changes at once, whereas isLaunching is seen only after the next render. A second press
  // handled before that render would still read the old state, so the guard reads the ref and the
  // state serves the button.
  const isUnderWay = useRef(false)
  const { user } = useAuth()
  /** Whoever closed the panel meanwhile stays where they are. */
  const isShown = useIsShown()

  // Cards are fetched and shown only once the place is complete: a project, and in scopes mode
  // also a board.
  const isPlaced = projectId !== '' && (mode !== 'scopes' || scopeId !== '')
  const cards = useRunCards({ orgSlug, wsSlug }, projectId, scopeId, isPlaced)
  // Looked up in the current answer rather than stored whole, so a card that a refetch no longer
  // returns counts as not chosen, and the launch conditions follow.
  const card = cards.data?.find(({ id }) => id === cardId)
  const wanted = search.trim().toLowerCase()
  const listed = (cards.data ?? []).filter(({ title }) => includesWords(title, wanted))
  const missing = missingRequiredInputs(pipeline)
  // Display numbers are looked up by a step's position in pipeline.steps. The same map orders the
  // list of steps below.
  const numbers = computeStepDisplayNumbers(pipeline.steps)
  // In workspace mode a run needs no place, yet missing inputs still need a card, and cards appear
  // only after a project is chosen. So a workflow with one unanswered required input needs project
  // and card in any mode, while one without can start at once in workspace mode.
  const canLaunch = !isLaunching && (!missing.length || card !== undefined) && (mode === 'workspace' || isPlaced)

  const launch = async () => {
    // Two quick presses start one run.
    if (isUnderWay.current) return
    isUnderWay.current = true
    setLaunching(true)
    try {
      // Empty choices are left out rather than sent as empty strings. With project "p", no board
      // and no card the context is just { projectId: 'p' }. It is also part of the key for
      // makeOnce, so another choice counts as another run.
      const context = { ...(card && { cardId: card.id }), ...(projectId && { projectId }), ...(scopeId && { scopeId }) }
      // Only its answer may have got lost: a second run would do the same work again.
      const run = await makeOnce(
        ['pipeline run', orgSlug, wsSlug, pipeline.id, context],
        () => runPipeline(orgSlug, wsSlug, pipeline.id, context),
        {
          // The workflow's existing runs are the candidates among which a run already started by
          // an earlier attempt can be recognised.
          list: () => listPipelineRuns(orgSlug, wsSlug, pipeline.id),
          isIt: (other) =>
            !other.isTestRun && (other.cardId ?? '') === (card?.id ?? '') && other.launchedBy?.name === user?.name,
        },
      )
      // Uses the same key as usePipelineRuns, so an open history or a visible row refetches. It is
      // not awaited, as going to the new run need not wait for it.
      void queries.invalidateQueries({ queryKey: ['pipeline-runs', orgSlug, wsSlug, pipeline.id] })
      addNotification({ type: 'success', message: t('pipelines.runStarted') })
      if (isShown())
        void navigate(`/o/${encodeURIComponent(orgSlug)}/w/${encodeURIComponent(wsSlug)}/pipelines/${run.id}`)
    } catch (error) {
      addNotification({ type: 'error', message: safeErrorMessage(error, t('pipelines.api.runError')) })
    }
    // Reached after success and after failure alike, because the catch above does not rethrow.
    // Without the reset a failed start could not be tried again from this panel.
    isUnderWay.current = false
    setLaunching(false)
  }

  // The leading blank entry has the value '', which is how "nothing chosen" is written throughout
  // this panel.
  const options = (entries: readonly { id: string; name: string }[]) => [
    { value: '', label: '-' },
    ...entries.map(({ id, name }) => ({ value: id, label: name })),
  ]
  // The search text goes with the card, since a filter typed for one place could hide all the
  // cards of the next.
  const forgetCard = () => {
    setCard('')
    setSearch('')
  }
  return (
    <SlidePanel
      open
      onClose={onClose}
      title={t('pipelines.runConfirm.title')}
      width={440}
      footer={
        <div className="flex justify-end gap-2">
          <Button variant="ghost" onClick={onClose}>
            {t('common.cancel')}
          </Button>
          <Button disabled={!canLaunch} aria-busy={isLaunching} onClick={() => void launch()}>
            {isLaunching ? <Spinner /> : <Play size={14} aria-hidden />}
            {t('pipelines.runConfirm.launch')}
          </Button>
        </div>
      }
    >
      <div className="grid gap-4">
        <p className="text-muted">{t('pipelines.runConfirm.message', { name: pipeline.name })}</p>
        <SelectField
          label={t('pipelines.runConfirm.selectProject')}
          value={projectId}
          options={options(offered)}
          onChange={(next) => {
            setProject(next)
            // Undefined, not '': the single board of the newly chosen project can then be
            // preselected. An empty string would count as a deliberate blank choice.
            setScope(undefined)
            forgetCard()
          }}
        />
        {directory.isDirectoryLoading && (
          <p role="status" className="text-xs text-muted">
            {t('common.loading')}
          </p>
        )}
        {directory.directoryError && (
          <RetryCallout onRetry={directory.onRetryDirectory}>{directory.directoryError}</RetryCallout>
        )}
        {projectId && mode === 'scopes' && (
          <SelectField
            label={t('pipelines.runConfirm.selectScope')}
            value={scopeId}
            options={options(boards.map((board) => scopes.find(({ id }) => id === board.id) ?? board))}
            onChange={(next) => {
              // Here the value is kept even when it is '', so choosing the blank entry really
              // clears a preselected board.
              setScope(next)
              forgetCard()
            }}
          />
        )}
        {!projectId && <p className="text-xs text-muted">{t('pipelines.runConfirm.noProject')}</p>}
        {isPlaced && (
          <div className="grid gap-2">
            <p className="text-xs font-medium text-muted">{t('pipelines.runConfirm.selectCard')}</p>
            {card ? (
              <div className="flex min-w-0 items-center gap-2 rounded-md border border-line bg-surface py-1 pr-1 pl-3">
                <div className="min-w-0 flex-1">
                  <CardLine card={card} />
                </div>
                <IconButton size="sm" icon={<X />} label={t('common.clear')} onClick={() => setCard('')} />
              </div>
            ) : (
              <>
                <SearchField
                  className="w-full"
                  label={t('pipelines.runConfirm.searchCard')}
                  value={search}
                  onChange={setSearch}
                />
                {cards.error && cards.data && (
                  <RetryCallout onRetry={() => cards.refetch()} isRetrying={cards.isFetching}>
                    {safeErrorMessage(cards.error, t('api.cards.fetchError'))}
                  </RetryCallout>
                )}
                <div className="flex h-56 min-h-0 flex-col overflow-hidden rounded-lg border border-line [--ground:var(--quillon-surface)]">
                  {listed.length ? (
                    <List
                      label={t('pipelines.runConfirm.selectCard')}
                      place={`run ${projectId} ${scopeId} ${wanted}`}
                      rows={listed}
                      nameOf={({ title }) => title}
                      rowHeight={32}
                      onOpen={({ id }) => setCard(id)}
                    >
                      {(one) => <CardLine card={one} />}
                    </List>
                  ) : cards.isPending ? (
                    <PaneLoading />
                  ) : cards.error && !cards.data ? (
                    <PaneFailed
                      description={safeErrorMessage(cards.error, t('api.cards.fetchError'))}
                      onRetry={() => cards.refetch()}
                    />
                  ) : (
                    <PaneEmpty
                      title={t(cards.data?.length ? 'pipelines.runConfirm.noResults' : 'pipelines.runConfirm.noCards')}
                    />
                  )}
                </div>
              </>
            )}
          </div>
        )}
        <ol className="grid gap-1.5 text-xs text-muted">
          {stepsInOrder(pipeline.steps, numbers).map((at) => {
            // The position comes from pipeline.steps itself, so the index is in range and also
            // fits the lookup in numbers.
            const step = pipeline.steps[at]!
            const { icon: Icon, color } = stepKindStyle(step.type)
            return (
              <li key={at} className="flex min-w-0 items-center gap-2">
                <Icon size={14} aria-hidden style={{ color }} className="shrink-0" />
                <span className="truncate">{stepTitle(step, t)}</span>
                <span className="ml-auto tabular-nums text-faint">{numbers.get(at)}</span>
              </li>
            )
          })}
        </ol>
        {missing.length > 0 &&
          (card ? (
            <MissingInputs
              orgSlug={orgSlug}
              wsSlug={wsSlug}
              pipelineId={pipeline.id}
              inputs={missing}
              where={{ cardId: card.id, projectId, ...(scopeId && { scopeId }) }}
            />
          ) : (
            <Callout tone="warning">
              {t('pipelines.runConfirm.needsInputs', { inputs: missing.map(({ name }) => name).join(', ') })}{' '}
              {t('pipelines.runConfirm.needsInputsHint')}
            </Callout>
          ))}
      </div>
    </SlidePanel>
  )
}
