/*
 * Draws a bar with the next step for an agent's work: resume a waiting workflow, look at what
 * blocks it, start or retry, open the pipeline, or cancel. The caller's `state` and `isWaiting`
 * choose the buttons, and the card detail supplies the functions behind starting and cancelling.
 * `isShown` decides both whether the bar is drawn and whether toasts make room for it. The hooks
 * stand before the early return, because React needs them in the same order on each render.
 */
import { ArrowUpRight, Play, RotateCcw } from 'lucide-react'
import { useEffect, useRef } from 'react'
import type { CardActivityPage } from '../../../api/card-activity.ts'
import type { MissionRun } from '../../../api/missions.ts'
import { usePermissions } from '../../../contexts/permissions.ts'
import { workspacePath } from '../../../contexts/session/last-workspace.ts'
import { useText } from '../../../core/i18n.ts'
import type { TextKey } from '../../../core/texts.ts'
import { Button } from '../../../ui/Button.tsx'
import { ButtonLink } from '../../../ui/ButtonLink.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import { Tooltip } from '../../../ui/Tooltip.tsx'
import { useToastsAbove } from '../../../ui/behaviour/toasts-above.ts'
import { useNow } from '../../../ui/behaviour/useNow.ts'
import { useCardDetail } from '../../cards/public.ts'
import type { useResume } from '../data/resume.ts'

export type MissionActionState = CardActivityPage['missionActionState']

/**
 * States without an entry fall back to the text for `run` where the button is drawn. Both kinds of
 * replay read the same.
 */
const LABELS: Partial<Record<MissionActionState, TextKey>> = {
  blocked: 'card.mission.blocked',
  continue: 'card.mission.continue',
  replay: 'card.mission.replay',
  resolve_then_replay: 'card.mission.replay',
  run: 'card.mission.run',
}

/** For how long the agent is at it already. */
function Since({ run }: { run: MissionRun }) {
  const t = useText()
  // Whole minutes, rounded down: 150 seconds give 2, and 59 seconds give 0, which shows nothing. A
  // start that lies ahead of this clock, or a date that cannot be parsed, fails the `> 0` test and
  // stays hidden too.
  const minutes = Math.floor((useNow('minute') - Date.parse(run.createdAt)) / 60_000)
  return (
    minutes > 0 && (
      <span className="shrink-0 text-muted tabular-nums">{t('card.mission.minutes', { count: minutes })}</span>
    )
  )
}

interface Props {
  state: MissionActionState
  run: MissionRun | null
  agentName: string
  pipelineRunId: string | null
  /** Its workflow waits for somebody. */
  isWaiting: boolean
  resume: ReturnType<typeof useResume>
  onOpenAttention(): void
}

/** What can be done next about the agent's work on the card. */
export function MissionActionCard({ state, run, agentName, pipelineRunId, isWaiting, resume, onOpenAttention }: Props) {
  const t = useText()
  const { mission, project } = useCardDetail()
  // Either may be absent. Without `start` there is no button to run or retry, and without `cancel`
  // none to stop.
  const { run: start, cancel } = mission
  const area = useRef<HTMLElement>(null)
  // A live run whose workflow waits does not count as live: the status line and the cancel button
  // make way for the one that resumes.
  const isLive = state === 'live' && !isWaiting
  const canResume = usePermissions().can('pipeline.run')
  // While the workflow waits, only the right to resume counts, even when `start` exists. Otherwise
  // a blocked state is enough by itself, since its attention button needs no `start`.
  const hasNext = isWaiting ? canResume : state === 'blocked' || start !== undefined
  // Who may start nobody reads no empty line.
  const isShown = state !== 'none' && (isLive || hasNext || pipelineRunId !== null)
  // This is told of the hidden bar as well, so that the offset kept for toasts goes away together
  // with it.
  useToastsAbove(area, isShown)
  // Set when a button here is pressed. Without it, a state that changes by itself would also move
  // the focus. It is a ref because setting it need not draw anything.
  const isUsed = useRef(false)
  useEffect(() => {
    // If the bar is hidden at this moment the mark stays set, and the focus is settled once the
    // bar is drawn again. The body has the focus after the focused button was removed; somebody
    // who has moved on to another element keeps their place.
    if (!isUsed.current || !area.current) return
    isUsed.current = false
    // The pressed button is gone. Its place takes the focus, not the next button: a second Enter would undo the first.
    if (document.activeElement === document.body) area.current.focus({ preventScroll: true })
  }, [state, isLive])
  if (!isShown) return null
  const again = () => {
    isUsed.current = true
    // A first run is started without options. Any other state names the run it repeats: `replay`
    // with run `r1` sends `{ retryOfMissionRunId: 'r1' }`. If no run is known, it starts like a
    // first one.
    void start?.(state === 'run' || !run ? {} : { retryOfMissionRunId: run.id })
  }
  const stop = () => {
    isUsed.current = true
    void cancel?.()
  }
  // The status of the run itself goes first. That of the mission is asked only while there is no
  // run, so a run that has begun is not called queued because the mission still says so.
  const isQueued = run?.status === 'queued' || (!run && mission.status === 'queued')
  return (
    <section
      ref={area}
      tabIndex={-1}
      aria-label={t('card.activity.actionCard')}
      className={`-outline-offset-2 shrink-0 border-t border-line px-5 py-2 ${isLive ? 'bg-ai/8' : ''}`}
    >
      <div className="flex min-h-8 flex-wrap items-center gap-2">
        {isLive && (
          <p role="status" className="flex min-w-0 flex-1 items-center gap-2.5">
            <span className="text-ai">
              <Spinner />
            </span>
            <span className="min-w-0 truncate font-semibold">
              {t(isQueued ? 'card.mission.queued' : 'card.mission.live', { agent: agentName })}
            </span>
            {run && !isQueued && <Since run={run} />}
          </p>
        )}
        {isWaiting && canResume && (
          <Button size="sm" disabled={resume.isResuming} onClick={() => void resume.resume()}>
            {resume.isResuming ? <Spinner /> : <Play size={14} aria-hidden />}
            {t(resume.isResuming ? 'card.missionActivity.resuming' : 'card.missionActivity.resume')}
          </Button>
        )}
        {state === 'blocked' && !isWaiting && (
          <>
            <Tooltip text={t('card.mission.blockedTooltip')}>
              <Button size="sm" onClick={onOpenAttention}>
                {t('card.mission.blocked')}
              </Button>
            </Tooltip>
            {start && run?.status !== 'awaiting_approval' && (
              <Button variant="secondary" size="sm" onClick={again}>
                <RotateCcw size={14} aria-hidden />
                {t('card.mission.retry')}
              </Button>
            )}
          </>
        )}
        {state !== 'live' && state !== 'blocked' && !isWaiting && start && (
          <Button variant="secondary" size="sm" onClick={again}>
            {state === 'run' ? <Play size={14} aria-hidden /> : <RotateCcw size={14} aria-hidden />}
            {t(LABELS[state] ?? 'card.mission.run')}
          </Button>
        )}
        {pipelineRunId && (
          <ButtonLink
            variant="ghost"
            size="sm"
            to={`${workspacePath(project)}/pipelines/${encodeURIComponent(pipelineRunId)}`}
          >
            {t('card.activity.openPipelineLive')}
            <ArrowUpRight size={14} aria-hidden />
          </ButtonLink>
        )}
        {isLive && cancel && (
          <Button variant="ghost" size="sm" onClick={stop}>
            {t('aiActivity.action.cancelMission')}
          </Button>
        )}
      </div>
      {resume.error && (
        <p role="alert" className="pb-1 text-xs text-error">
          {resume.error}
        </p>
      )}
    </section>
  )
}
