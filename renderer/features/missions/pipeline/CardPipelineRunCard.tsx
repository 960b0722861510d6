/*
 * Shows one workflow run as a single line with a link to its page, and its steps as a list that
 * can be opened. The data comes from the run that the page already follows if the ids match,
 * otherwise from a request of its own or from the snapshot passed in. Whatever the source, it goes
 * through buildPipelineRunView and summarizePipelineRun, which give the steps, the label and
 * whether it runs.
 */
import { ArrowUpRight, Check, ChevronRight, Circle, CircleAlert, Clock, LoaderCircle } from 'lucide-react'
import { useId, useState } from 'react'
import { Link } from 'react-router'
import { workspacePath } from '../../../contexts/session/last-workspace.ts'
import { useText } from '../../../core/i18n.ts'
import { Spinner } from '../../../ui/Spinner.tsx'
import { useFollowedPipelineRun, usePipelineRunSnapshot } from './followed-run.ts'
import {
  buildPipelineRunView,
  isPipelineRunActive,
  summarizePipelineRun,
  type PipelineRunSnapshot,
  type PipelineStepRunState,
} from './run-view.ts'

function PipelineStepStateIcon({ state }: { state: PipelineStepRunState }) {
  const shared = { size: 12, 'aria-hidden': true } as const
  if (state === 'running') return <LoaderCircle {...shared} className="animate-spin text-accent" />
  if (state === 'completed') return <Check {...shared} className="text-success" />
  if (state === 'failed') return <CircleAlert {...shared} className="text-error" />
  // Covers every state whose name starts with waiting; one that matches no test gets the faint
  // circle below.
  if (state.startsWith('waiting')) return <Clock {...shared} className="text-warning" />
  return <Circle {...shared} className="text-faint" />
}

interface Props {
  pipelineRunId: string
  /** Shown while no step has a name. */
  fallbackTitle: string
  /**
   * Enough by itself once its status is no longer active; an active one may be out of date, so the
   * run is asked for as well.
   */
  snapshot?: PipelineRunSnapshot
}

/** How far a workflow of the card is: its current step, and all of them on demand. */
export function CardPipelineRunCard({ pipelineRunId, fallbackTitle, snapshot }: Props) {
  const t = useText()
  const stepsId = useId()
  // Stays set if the steps vanish, which is why the list below also checks that there are some.
  const [isOpen, setOpen] = useState(false)
  const followed = useFollowedPipelineRun()
  // Compared by id, as the page may follow another workflow than the one this card shows.
  const isFollowed = followed.pipelineRunId === pipelineRunId
  // The card's history is not told how its workflow gets on, and the events of a run know only that there is one.
  const isUnknown = !isFollowed && (!snapshot || isPipelineRunActive(snapshot.status))
  // A hook must be called on every render, so null goes in as the id when nothing needs to be
  // asked for.
  const own = usePipelineRunSnapshot(followed.orgSlug, followed.wsSlug, isUnknown ? pipelineRunId : null)
  // Run and loading state come from the same source, so the spinner never belongs to another run
  // than the steps.
  const { run, isLoading } = isFollowed ? followed : own
  const { steps, label, isRunning } = summarizePipelineRun(buildPipelineRunView(run, snapshot, fallbackTitle))
  // Loading also shows the spinner, but only a running workflow has its label announced when it
  // changes.
  const isBusy = isRunning || isLoading
  // Used by both the button and the plain paragraph, of which one is shown depending on whether
  // there are steps to open.
  const line = (
    <>
      {isBusy && (
        <span role="status" className="text-accent">
          <span className="sr-only">{t('pipelines.runPage.running')}</span>
          <Spinner size={12} />
        </span>
      )}
      <span aria-live={isRunning ? 'polite' : undefined} className="min-w-0 truncate">
        {label}
      </span>
    </>
  )
  // The button names the list in aria-controls only while it is open, because a closed list is not
  // in the page and its id would lead nowhere.
  return (
    <div className="text-xs leading-4.5 text-muted">
      <div className="flex min-h-6 items-center gap-2">
        {steps.length > 0 ? (
          <button
            type="button"
            aria-expanded={isOpen}
            aria-controls={isOpen ? stepsId : undefined}
            onClick={() => setOpen(!isOpen)}
            className="-ml-1.5 flex min-w-0 items-center gap-1.5 rounded-sm px-1.5 py-0.5 text-left hover:bg-hover hover:text-ink"
          >
            <ChevronRight size={12} aria-hidden className={`shrink-0 transition ${isOpen ? 'rotate-90' : ''}`} />
            {line}
          </button>
        ) : (
          <p className="flex min-w-0 items-center gap-1.5">{line}</p>
        )}
        <Link
          to={`${workspacePath(followed)}/pipelines/${encodeURIComponent(pipelineRunId)}`}
          className="ml-auto flex shrink-0 items-center gap-1 rounded-xs text-accent-text hover:underline"
        >
          {t('card.activity.openLive')} <span className="sr-only">{label}</span>
          <ArrowUpRight size={12} aria-hidden />
        </Link>
      </div>
      {isOpen && steps.length > 0 && (
        <ol id={stepsId} className="grid gap-1 pt-1 pb-1.5 pl-3.5">
          {steps.map(({ label: name, state }, at) => (
            // oxlint-disable-next-line react/no-array-index-key -- a step is known by its place
            <li key={at} className={`flex items-center gap-2 ${state === 'running' ? 'text-ink' : ''}`}>
              <PipelineStepStateIcon state={state} />
              <span className="min-w-0 wrap-anywhere">{name}</span>
            </li>
          ))}
        </ol>
      )}
    </div>
  )
}
