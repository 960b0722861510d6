import { Crosshair, ListTodo, Target } from 'lucide-react'
import type { CockpitMission, PilotageDashboard } from '../../../../api/pilotage-records.ts'
import { useText } from '../../../../core/i18n.ts'
import { Badge } from '../../../../ui/Badge.tsx'
import { ScrollArea } from '../../../../ui/layout/ScrollArea.tsx'
import { formatPercent } from '../../../../ui/format/number-format.ts'
import { ProgressBar } from '../../../../ui/ProgressBar.tsx'
import { isXsDensity, useWidgetDensity } from '../../kit/density.tsx'
import { WidgetBigNumber, WidgetEmptyState, WidgetSectionLabel } from '../../kit/states.tsx'
import { WidgetEyebrow } from '../../kit/tiles.tsx'
import type { CockpitWidgetProps } from '../../registry.ts'
import { StatusDot } from '../pilotage/StatusDot.tsx'
import { sprintPace, type SprintPace } from './sprint.ts'

/**
 * These two limits cut only the rows. The section labels count everything, so nine open missions
 * give six rows under a count of 9.
 */
const MOST_MISSIONS = 6
const MOST_TODOS = 4
/**
 * The least width of the delivery bar, in percent, so that a small start can be seen. At 1 %
 * delivered the bar is 4 % wide while the text still says 1 %; at 0 no bar is drawn.
 */
const LEAST_SHOWN = 4

/**
 * Takes the whole pace, which the widget spreads in, next to the sprint that it was worked out
 * from. Both must come from the same dashboard, or the day badge and the bar would disagree.
 */
interface SummaryProps extends SprintPace {
  sprint: NonNullable<PilotageDashboard['currentSprint']>
}

/** The goal, and what is delivered against the time that is over. */
function SprintSummary({ sprint, deliveredPct, elapsedPct, daysLeft, isBehind }: SummaryProps) {
  const t = useText()
  // The day can run past the end of the sprint. On day 12 of 10 the badge says so, while the time
  // marker is held at the right edge of the bar and the days left stay at 0.
  const { name, goal, dayNumber, totalDays } = sprint
  return (
    <div className="grid shrink-0 gap-2 rounded-lg border border-line bg-elevated/40 px-3 py-2.5">
      <div className="flex items-center gap-2">
        <span className="min-w-0 flex-1 truncate font-semibold">{name}</span>
        <Badge>{t('cockpit.widgets.sprint.day', { day: dayNumber, total: totalDays })}</Badge>
      </div>
      {goal && <p className="line-clamp-2 text-xs text-muted">{goal}</p>}
      <p className="flex items-center gap-2 text-xs text-muted">
        {t('cockpit.widgets.sprint.delivery')}
        <span className={`font-semibold tabular-nums ${isBehind ? 'text-warning' : 'text-success'}`}>
          {formatPercent(deliveredPct)}
        </span>
        {isBehind && (
          <Badge variant="warning" className="ml-auto">
            {t('cockpit.widgets.sprint.behind')}
          </Badge>
        )}
      </p>
      <div aria-hidden className="relative h-1.5 rounded-full bg-press">
        {deliveredPct > 0 && (
          <i
            className={`block h-full rounded-full ${isBehind ? 'bg-warning' : 'bg-success'}`}
            style={{ width: `${Math.max(deliveredPct, LEAST_SHOWN)}%` }}
          />
        )}
        <i
          className="absolute -inset-y-0.75 w-0.5 -translate-x-1/2 rounded-full bg-ink"
          style={{ left: `${Math.min(100, elapsedPct)}%` }}
        />
      </div>
      <p className="flex justify-between gap-2 text-2xs text-muted tabular-nums">
        <span>{t('cockpit.widgets.sprint.timeElapsed', { pct: formatPercent(elapsedPct) })}</span>
        <span>{t('cockpit.widgets.sprint.daysLeft', { count: daysLeft })}</span>
      </p>
    </div>
  )
}

/**
 * Without `onOpen` the button is disabled, and the hover style, which is bound to the enabled
 * state, goes with it.
 */
function SprintMission({ mission, onOpen }: { mission: CockpitMission; onOpen: (() => void) | undefined }) {
  // Progress can be missing, and a mission can have no cards. Neither gets a bar, since there is
  // nothing to measure against.
  const { status, objective, progress } = mission
  return (
    <li>
      <button
        type="button"
        disabled={!onOpen}
        onClick={onOpen}
        className="flex w-full items-center gap-2 rounded-md py-1.5 pr-1 text-left transition enabled:hover:bg-hover"
      >
        <StatusDot status={status} />
        <span className="min-w-0 flex-1 truncate">{objective}</span>
        {progress && progress.totalCards > 0 && (
          <span className="w-20 shrink-0">
            <ProgressBar
              done={progress.doneCards}
              total={progress.totalCards}
              fillClassName={status === 'blocked' ? 'bg-error' : 'bg-accent'}
              countClassName="text-muted"
            />
          </span>
        )}
      </button>
    </li>
  )
}

/** The running sprint: its goal, its pace and what is left of it. */
export default function SprintFocusWidget({ data, actions }: CockpitWidgetProps) {
  const t = useText()
  // Hooks must run in the same order on every render, so they stand above the early returns.
  const isXs = isXsDensity(useWidgetDensity())
  const { currentSprint: sprint, missions, todos } = data.dashboard
  // Has to come before `sprintPace`, which takes the sprint apart and can't do with null.
  if (!sprint)
    return (
      <WidgetEmptyState
        icon={Crosshair}
        title={t('cockpit.widgets.sprint.noSprint')}
        hint={t('cockpit.widgets.sprint.noSprintHint')}
      />
    )
  // Finished missions count towards delivery, though they are left out of the list. On day 6 of
  // 10, 60 % of the time is over; with 4 of 10 cards done, delivery is 40 %. That is below 60
  // minus the grace of 15, so the sprint is behind, with 4 days left. At 45 % it wouldn't be, and
  // a sprint without cards never is.
  const pace = sprintPace(sprint, missions)
  // Shows delivery alone, so the tone is what tells here that the sprint is behind.
  if (isXs)
    return (
      <WidgetBigNumber
        icon={Crosshair}
        value={formatPercent(pace.deliveredPct)}
        label={sprint.name}
        tone={pace.isBehind ? 'warning' : 'positive'}
        sub={t('cockpit.widgets.sprint.day', { day: sprint.dayNumber, total: sprint.totalDays })}
      />
    )
  const active = todos.filter(({ status }) => status === 'in_progress')
  // Optional. Where it is missing, each mission gets undefined instead of a handler, which
  // disables its button.
  const { openMission } = actions
  return (
    <>
      <WidgetEyebrow icon={Crosshair} label={t('cockpit.widgets.sprintFocus')} />
      <ScrollArea place={`sprintFocus ${data.wsBase}`} label={t('cockpit.widgets.sprintFocus')} className="pr-2">
        <SprintSummary sprint={sprint} {...pace} />
        <div className="mt-3 grid gap-1">
          <WidgetSectionLabel
            icon={Target}
            label={t('cockpit.widgets.sprint.priorityMissions')}
            count={pace.missions.length}
          />
          {pace.missions.length > 0 ? (
            <ul>
              {pace.missions.slice(0, MOST_MISSIONS).map((mission) => (
                <SprintMission
                  key={mission.id}
                  mission={mission}
                  onOpen={openMission && (() => openMission(mission.id))}
                />
              ))}
            </ul>
          ) : (
            <p className="text-xs text-muted">{t('cockpit.widgets.sprint.noMissions')}</p>
          )}
        </div>
        {active.length > 0 && (
          <div className="mt-3 grid gap-1">
            <WidgetSectionLabel icon={ListTodo} label={t('cockpit.widgets.sprint.activeTodos')} count={active.length} />
            <ul>
              {active.slice(0, MOST_TODOS).map(({ id, label }) => (
                <li key={id} className="flex items-center gap-2 py-1">
                  <i aria-hidden className="size-1.5 shrink-0 rounded-full bg-blue" />
                  <span className="min-w-0 truncate">{label}</span>
                </li>
              ))}
            </ul>
          </div>
        )}
      </ScrollArea>
    </>
  )
}
