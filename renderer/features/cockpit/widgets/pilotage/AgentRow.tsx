/*
 * Renders one agent as a list item: name and state, the mission under way, its counters, cost and
 * tokens, and its standing orders. AgentRow keeps no state of its own; it reads the agent it is
 * given and takes the clock, the density and the height of the widget from hooks. Density and
 * height together choose between a compact form, where the orders shrink to a number among the
 * counters, and a full one that lists them. Given a click handler, the button around the name
 * stretches over the whole row, so the list item itself needs no handler.
 */
import { Activity, CalendarClock, Coins, Zap } from 'lucide-react'
import type { PilotageAgent } from '../../../../api/pilotage-records.ts'
import { useLanguage, useText } from '../../../../core/i18n.ts'
import { ApiImage } from '../../../../ui/ApiImage.tsx'
import { Badge, type BadgeVariant } from '../../../../ui/Badge.tsx'
import { formatDollars, formatPercent } from '../../../../ui/format/number-format.ts'
import { UserAvatar } from '../../../../ui/people/UserAvatar.tsx'
import { useNow } from '../../../../ui/behaviour/useNow.ts'
import { isCompactDensity, useWidgetDensity, useWidgetHeight } from '../../kit/density.tsx'
import { OpensMark } from '../../kit/OpensMark.tsx'
import { formatAgeShort, formatTokenCount } from '../../kit/options.ts'
import { describeCronSchedule } from '../agents/schedule.ts'

/**
 * The Record type demands a variant for each autonomy mode, so a mode added to the type fails to
 * compile until it gets one here. The badge builds its text key from the same mode, as
 * agent.autonomy.supervised, so a new mode needs a text too.
 */
const AUTONOMY: Record<PilotageAgent['autonomyMode'], BadgeVariant> = {
  autonomous: 'success',
  supervised: 'accent',
  approval: 'default',
}

/** What an agent is doing: off, paused, at work or ready. */
function StatusLight({ agent }: { agent: PilotageAgent }) {
  const t = useText()
  const { status, isCurrentlyRunning } = agent
  // The order of the tests matters: disabled and paused win over the running flag, so a paused
  // agent with isCurrentlyRunning still true shows slate and does not pulse. Any other status ends
  // as running or ready. The const pairs keep the second entry a literal text key instead of a
  // plain string.
  const [look, word] =
    status === 'disabled'
      ? (['bg-rose', 'cockpit.agents.statusDisabled'] as const)
      : status === 'paused'
        ? (['bg-slate', 'cockpit.agents.statusPaused'] as const)
        : isCurrentlyRunning
          ? (['bg-emerald motion-safe:animate-pulse-briefly ring-3 ring-emerald/25', 'cockpit.agents.running'] as const)
          : (['bg-emerald', 'cockpit.agents.statusReady'] as const)
  // Colour alone says nothing to a screen reader, so the dot counts as an image named by the
  // translated word.
  return <i role="img" aria-label={t(word)} className={`size-2 shrink-0 rounded-full ${look}`} />
}

/** Below it the orders of one agent would push the next one out of the widget. */
const ORDERS_HEIGHT = 340
/**
 * Both bounds belong to the better colour: 80 is emerald, 79 and 50 are amber, 49 is rose. The
 * score is on a scale of 0 to 100 here, not a fraction.
 */
const reliabilityColour = (score: number) => (score >= 80 ? 'text-emerald' : score >= 50 ? 'text-amber' : 'text-rose')

interface Props {
  agent: PilotageAgent
  /**
   * Governs the cost alone; the token count of the same 30 days stays visible without it.
   */
  showAiCosts: boolean
  /**
   * When left out, the name is plain text, and the hover look and the opening mark go with it.
   */
  onClick?: (() => void) | undefined
}

/** An agent with what it does now and what it did lately. */
export function AgentRow({ agent, showAiCosts, onClick }: Props) {
  const t = useText()
  const language = useLanguage()
  const now = useNow('minute')
  // The mission line needs both a current mission and the running flag, so a mission still set on
  // an idle agent stays hidden. Its text goes from the objective to the card title to the general
  // word for running, stepping on for null or undefined but not for an empty string.
  const { name, avatar, autonomyMode, currentMission, isCurrentlyRunning, stats, standingOrders } = agent
  // Measured against the clock above; an empty result leaves the age out of the row.
  const age = formatAgeShort(stats.lastActiveAt, now)
  // Where little fits, seeing more than one agent matters more than reading the orders of each.
  const height = useWidgetHeight()
  // A height of 0 does not count as small, so then density alone decides. Otherwise 339 gives the
  // compact form and 340 the full one, unless the density is compact already.
  const isCompact = isCompactDensity(useWidgetDensity()) || (height > 0 && height < ORDERS_HEIGHT)
  return (
    <li
      className={`group relative grid gap-1.5 rounded-lg border border-line bg-elevated/40 px-3 py-2.5 ${onClick ? 'transition hover:border-line-strong hover:bg-hover' : ''}`}
    >
      {/* In a narrow widget the name needs the line for itself. */}
      <div className="flex flex-wrap items-center gap-x-2 gap-y-1">
        <div className="flex min-w-0 grow basis-28 items-center gap-2">
          {avatar ? (
            <ApiImage src={avatar} alt="" className="size-7 shrink-0 rounded-full object-cover" />
          ) : (
            <UserAvatar name={name} isAgent size="lg" />
          )}
          {onClick ? (
            <button
              type="button"
              onClick={onClick}
              className="min-w-0 truncate font-medium before:absolute before:inset-0 before:rounded-lg"
            >
              {name}
            </button>
          ) : (
            <span className="min-w-0 truncate font-medium">{name}</span>
          )}
          <StatusLight agent={agent} />
        </div>
        <Badge variant={AUTONOMY[autonomyMode]}>{t(`agent.autonomy.${autonomyMode}`)}</Badge>
      </div>
      {currentMission && isCurrentlyRunning && (
        <p className="flex items-center gap-1.5 text-xs text-blue">
          <Activity size={12} className="shrink-0" aria-hidden />
          <span className="truncate">
            {currentMission.cockpitMissionObjective ?? currentMission.cardTitle ?? t('cockpit.agents.running')}
          </span>
        </p>
      )}
      <p className="flex flex-wrap items-center gap-x-3 text-xs text-muted tabular-nums">
        <span className="flex items-center gap-1">
          <Zap size={12} aria-hidden />
          {t('cockpit.agents.actions', { count: stats.totalExecutions })}
        </span>
        <span>{t('cockpit.agents.rejected', { count: stats.rejectedProposals })}</span>
        <span className={reliabilityColour(stats.reliabilityScore)}>{formatPercent(stats.reliabilityScore)}</span>
        {isCompact && standingOrders.length > 0 && (
          <span
            role="img"
            aria-label={`${t('cockpit.agents.standingOrders')} ${standingOrders.length}`}
            title={t('cockpit.agents.standingOrders')}
            className="flex items-center gap-1"
          >
            <CalendarClock size={12} aria-hidden />
            {standingOrders.length}
          </span>
        )}
      </p>
      <p className="flex flex-wrap items-center gap-x-3 text-xs text-muted tabular-nums">
        {showAiCosts && (
          <span className="flex items-center gap-1">
            <Coins size={12} aria-hidden />
            {formatDollars(stats.estimatedCostLast30d)}
          </span>
        )}
        <span>{t('cockpit.agents.tokens', { amount: formatTokenCount(stats.totalTokensLast30d) })}</span>
        {age && <span className="ml-auto text-faint">{age}</span>}
      </p>
      {!isCompact && standingOrders.length > 0 && (
        <div className="grid gap-1 border-t border-line pt-1.5">
          <p className="text-2xs font-semibold tracking-[0.04em] text-muted uppercase">
            {t('cockpit.agents.standingOrders')}
          </p>
          {standingOrders.map(({ id, enabled, objective, schedule }) => (
            <p
              key={id}
              className={`flex items-center gap-1.5 text-xs ${enabled ? 'text-muted' : 'text-faint line-through'}`}
            >
              <CalendarClock size={12} className={`shrink-0 ${enabled ? 'text-emerald' : ''}`} aria-hidden />
              <span className="min-w-0 flex-1 truncate">{objective}</span>
              <span>{describeCronSchedule(schedule, t, language)}</span>
            </p>
          ))}
        </div>
      )}
      {onClick && <OpensMark className="absolute right-1 bottom-1" />}
    </li>
  )
}
