/*
 * Draws the title bar of the orchestration screen: the status badge, the refresh button and the
 * buttons that fit the present state. It holds no state of its own; the view passes in the
 * orchestration data and the callbacks. Starting goes through the preparation form, pausing and
 * resuming go through `act`, and stopping and composing are handed back to the view.
 */
import { Pause, Play, Plus, RefreshCw, Square } from 'lucide-react'
import { runOrchestrationAction, type OrchestrationRun } from '../../api/orchestration.ts'
import { textFor, useText } from '../../core/i18n.ts'
import { Badge, type BadgeVariant } from '../../ui/Badge.tsx'
import { Button } from '../../ui/Button.tsx'
import { IconButton } from '../../ui/IconButton.tsx'
import { ScreenHeader } from '../../ui/layout/ScreenHeader.tsx'
import { Spinner } from '../../ui/Spinner.tsx'
import type { Act } from './data/run-store.ts'
import type { ProjectOrchestration } from './data/useProjectOrchestration.ts'
import { FOCUS } from './focus.ts'
import { hasEnded } from './logic/work.ts'
import { PREPARATION_FORM } from './preparation/form-id.ts'

/**
 * A status that is not listed here gets the default badge.
 */
const LOOKS: Partial<Record<OrchestrationRun['status'], BadgeVariant>> = {
  running: 'accent',
  waiting_runner: 'warning',
  waiting_input: 'warning',
  completed: 'success',
}

interface Props {
  orchestration: ProjectOrchestration
  canManage: boolean
  /** A run is being prepared. */
  isForm: boolean
  /** It follows one that is over. */
  isComposing: boolean
  act: Act
  onStop(): void
  onRefresh(): void
  onCompose(isComposing: boolean): void
}

/** How the run stands, and what can be done with all of it. */
export function OrchestrationHeader({ orchestration, canManage, isForm, isComposing, ...on }: Props) {
  const t = useText()
  const { location, preparation, snapshot: run, loading, refreshing, pending } = orchestration
  // Busy locks the buttons, and a pending action counts for that. Turning is about loading alone,
  // so the refresh icon stands still while a run is being paused, for instance.
  const isBusy = loading || pending !== null
  const isTurning = loading || refreshing
  const refresh = (
    <IconButton
      icon={<RefreshCw className={isTurning ? 'animate-spin' : ''} />}
      label={t('common.refresh')}
      aria-disabled={isBusy || refreshing}
      onClick={() => {
        // `aria-disabled` leaves a native button focusable and clickable, unlike `disabled`, so
        // the handler has to check the same conditions again.
        if (!isBusy && !refreshing) on.onRefresh()
      }}
    />
  )

  // The form case has to come first: while a follow-up is composed, the finished run is still
  // there and would otherwise bring up the button for a new run. The start button stands outside
  // the form and submits it through its `form` id. Without a preparation there is nothing to
  // start, so no button appears.
  const controls = () => {
    if (isForm)
      return (
        preparation && (
          <>
            {isComposing && (
              <Button key="cancel" variant="secondary" onClick={() => on.onCompose(false)}>
                {t('common.cancel')}
              </Button>
            )}
            <Button key="start" type="submit" form={PREPARATION_FORM} disabled={!canManage || isBusy}>
              {pending === 'start' ? <Spinner /> : <Play size={14} aria-hidden />}
              {t('orchestration.start')}
            </Button>
          </>
        )
      )
    if (!run || !canManage) return null
    if (hasEnded(run))
      return (
        <Button key="new" data-orchestration-focus={FOCUS.newRun} disabled={isBusy} onClick={() => on.onCompose(true)}>
          <Plus size={14} aria-hidden />
          {t('orchestration.newRun')}
        </Button>
      )
    // The predicate given to `act` below accepts a run with the same id whose status fits the
    // action. For pause, a status of `running` gives false === true, so it does not count yet; for
    // resume it gives false === false and counts. Resume therefore accepts whatever status is not
    // `paused`.
    const action = run.status === 'paused' ? 'resume' : 'pause'
    const Icon = action === 'resume' ? Play : Pause
    return (
      <>
        <Button
          key="pause"
          variant="secondary"
          disabled={isBusy}
          onClick={() =>
            void on.act(
              action,
              () => runOrchestrationAction(location, run.id, action),
              ({ id, status }) => id === run.id && (status === 'paused') === (action === 'pause'),
            )
          }
        >
          {pending === action ? <Spinner /> : <Icon size={14} aria-hidden />}
          {t(`orchestration.${action}`)}
        </Button>
        <Button key="stop" variant="secondary" disabled={isBusy} onClick={on.onStop}>
          <Square size={14} aria-hidden />
          {t('orchestration.stop')}
        </Button>
      </>
    )
  }

  return (
    <ScreenHeader
      title={
        <span tabIndex={-1} data-orchestration-focus={FOCUS.title} className="outline-none">
          {t('orchestration.title')}
        </span>
      }
      detail={
        run &&
        !isForm && (
          <Badge variant={LOOKS[run.status] ?? 'default'}>
            {textFor(`orchestration.status.${run.status}`, run.status)}
          </Badge>
        )
      }
    >
      {refresh}
      {controls()}
    </ScreenHeader>
  )
}
