/*
 * Draws three boardroom slides from one pilotage dashboard: who works on which open mission, what
 * happened lately, and how the agents run. Each slide derives its lists and totals from the
 * dashboard again at each render and keeps no state of its own apart from the clock of useNow,
 * against which ages are shown. Lists are cut to a fixed number of rows, while the totals beside
 * them look at the uncut arrays. Hues and badge variants come from small lookups, so that a row
 * and its legend agree.
 */
import { Bot } from 'lucide-react'
import type { CockpitEvent, CockpitPerson, PilotageAgent, PilotageDashboard } from '../../../../api/pilotage-records.ts'
import { useLanguage, useText } from '../../../../core/i18n.ts'
import { Badge } from '../../../../ui/Badge.tsx'
import type { Hue } from '../../../../ui/format/hues.ts'
import { formatDollars, formatNumber, formatPercent } from '../../../../ui/format/number-format.ts'
import { useNow } from '../../../../ui/behaviour/useNow.ts'
import { eventSummaryText } from '../../activity/summary.ts'
import { AnimatedNumber } from '../../../../ui/figures/AnimatedNumber.tsx'
import { StackedBar } from '../../../../ui/figures/StackedBar.tsx'
import { formatAgeShort } from '../../kit/options.ts'
import { describeCronSchedule } from '../agents/schedule.ts'
import { Caption, Face, Figure, BoardroomLed, BoardroomPanel, Slide } from './parts.tsx'

interface Props {
  dashboard: PilotageDashboard
}

/**
 * The members column tells how many people it leaves out; the agents column has the full count in
 * its caption and no such line.
 */
const PEOPLE = 8
const AGENTS = 6
/**
 * Both bounds belong to the better grade: 80 is a success, 79 and 50 are a warning, 49 is an
 * error. The result names a Badge variant, not a Hue.
 */
const reliability = (score: number) => (score >= 80 ? 'success' : score >= 50 ? 'warning' : 'error')

/**
 * The members are gathered from the assignees of open missions, so a person whose missions are all
 * done is not listed. Agents come straight from the dashboard, busy or not.
 */
export function BoardroomCrewSlide({ dashboard: { missions, agents } }: Props) {
  const t = useText()
  // Whatever is not done counts as open. The same list feeds the members and the number of
  // missions in the summary.
  const open = missions.filter(({ status }) => status !== 'done')
  // Keyed by person, because one person can be assigned to several missions. The first open
  // mission wins: somebody on the first and the third shows up once, with the objective of the
  // first.
  const people = new Map<string, CockpitPerson & { objective: string }>()
  // Assignees that are agents are passed over here, since they have a column of their own.
  for (const { objective, assignees } of open)
    for (const person of assignees)
      if (!person.isAgent && !people.has(person.id)) people.set(person.id, { ...person, objective })
  // A Map keeps the order of insertion, so people stand in the order in which the missions name
  // them.
  const all = [...people.values()]
  // With 11 people, 3 are hidden: the caption reads 8+ and a line below the rows counts the other
  // 3. With 8 or fewer it is 0, and both the plus and the line go away.
  const hidden = Math.max(0, all.length - PEOPLE)
  // The fallbacks use || and not ??, so an empty objective also gives way to the card's title, and
  // an empty title to the ellipsis. An agent that runs without a current mission gets the ellipsis
  // too.
  const doing = ({ isCurrentlyRunning, currentMission }: PilotageAgent) =>
    isCurrentlyRunning
      ? t('cockpit.boardroom.team.running', {
          objective: currentMission?.cockpitMissionObjective || currentMission?.cardTitle || '…',
        })
      : t('cockpit.boardroom.team.idle')
  return (
    <Slide title={t('cockpit.boardroom.team.title')}>
      <div className="grid flex-1 grid-cols-2 gap-6">
        <div className="grid content-start gap-2">
          <Caption>{`${t('cockpit.boardroom.team.members')} ${formatNumber(Math.min(all.length, PEOPLE))}${hidden ? '+' : ''}`}</Caption>
          {all.slice(0, PEOPLE).map(({ id, name, avatar, objective }) => (
            <p key={id} className="flex items-center gap-2">
              <Face name={name} seed={id} avatar={avatar} />
              <span className="shrink-0 font-medium">{name}</span>
              <BoardroomLed hue="emerald" isLit={Boolean(objective)} />
              <span className="min-w-0 truncate text-xs text-muted">
                {objective || t('cockpit.boardroom.team.available')}
              </span>
            </p>
          ))}
          {hidden > 0 && (
            <p className="text-xs text-muted">{t('cockpit.boardroom.team.othersCount', { count: hidden })}</p>
          )}
          {!all.length && <p className="text-muted">{t('cockpit.boardroom.team.nobody')}</p>}
        </div>
        <div className="grid content-start gap-2">
          <Caption>{`${t('cockpit.boardroom.team.agents')} ${formatNumber(agents.length)}`}</Caption>
          {agents.slice(0, AGENTS).map((agent) => (
            <div key={agent.agentId} className="grid grid-cols-[auto_1fr_auto] items-center gap-x-2">
              <Face name={agent.name} avatar={agent.avatar} isAgent />
              <span className="grid min-w-0">
                <span className="flex items-center gap-2 font-medium">
                  <span className="truncate">{agent.name}</span>
                  <BoardroomLed hue="emerald" isLit={agent.isCurrentlyRunning} />
                </span>
                <span className="truncate text-xs text-muted">{doing(agent)}</span>
              </span>
              <Badge variant={reliability(agent.stats.reliabilityScore)}>
                {formatPercent(agent.stats.reliabilityScore)}
              </Badge>
            </div>
          ))}
          {!agents.length && <p className="text-muted">{t('cockpit.narrative.noAgents')}</p>}
        </div>
      </div>
      <p className="text-xs text-muted">
        {t('cockpit.boardroom.team.summary', { humans: all.length, agents: agents.length, missions: open.length })}
      </p>
    </Slide>
  )
}

/**
 * Cuts the rows only. With 12 recent events the list shows 8, while the three counts in the legend
 * add up to 12.
 */
const EVENTS = 8
/**
 * The satisfies clause checks that each value is a Hue and still keeps the exact keys, which
 * actorOf and the legend index with.
 */
const ACTORS = { human: 'blue', agent: 'violet', system: 'slate' } as const satisfies Record<string, Hue>
/**
 * An unknown actor type counts as system, so each event has a hue and falls into exactly one
 * legend count. Object.hasOwn keeps inherited names such as toString from passing as a type.
 */
const actorOf = ({ actorType }: CockpitEvent) => (Object.hasOwn(ACTORS, actorType) ? actorType : 'system')

/**
 * An event without an actor name still gets a face, under the name System, but its text starts
 * right at the summary.
 */
export function BoardroomActivitySlide({ dashboard: { recentEvents } }: Props) {
  const t = useText()
  // One moment for the whole list, so that the ages of its rows can be compared.
  const now = useNow('minute')
  return (
    <Slide title={t('cockpit.boardroom.activity.title')}>
      <ul className="grid flex-1 content-start gap-2">
        {recentEvents.slice(0, EVENTS).map((event) => (
          <li key={event.id} className="flex items-center gap-3">
            <BoardroomLed hue={ACTORS[actorOf(event)]} />
            <Face name={event.actorName || 'System'} seed={event.actorId} isAgent={event.actorIsAgent} />
            <span className="min-w-0 flex-1 truncate">
              {event.actorName && <span className="font-medium">{event.actorName} </span>}
              {eventSummaryText(event)}
            </span>
            <span className="shrink-0 text-xs text-muted tabular-nums">{formatAgeShort(event.createdAt, now)}</span>
          </li>
        ))}
      </ul>
      <ul className="flex gap-6 text-xs text-muted">
        {(['human', 'agent', 'system'] as const).map((actor) => (
          <li key={actor} className="flex items-center gap-2">
            <BoardroomLed hue={ACTORS[actor]} />
            {t(`cockpit.boardroom.activity.${actor}`)}
            <span className="tabular-nums">
              {formatNumber(recentEvents.filter((event) => actorOf(event) === actor).length)}
            </span>
          </li>
        ))}
      </ul>
    </Slide>
  )
}

/**
 * Applied after the disabled orders are gone, so those never use up a row.
 */
const ORDERS = 4
const AUTONOMY = { autonomous: 'emerald', supervised: 'amber', approval: 'slate' } as const satisfies Record<
  string,
  Hue
>

/**
 * The costs are shown only if the caller allows it through showAiCosts; the other figures do not
 * depend on it.
 */
export function BoardroomAiOpsSlide({ dashboard: { agents, stats }, showAiCosts }: Props & { showAiCosts: boolean }) {
  const t = useText()
  const language = useLanguage()
  const now = useNow('minute')
  // The start value of 0 makes the sum 0 when there are no agents.
  const executions = agents.reduce((sum, agent) => sum + agent.stats.totalExecutions, 0)
  const mean = Math.round(agents.reduce((sum, agent) => sum + agent.stats.reliabilityScore, 0) / agents.length)
  // Each order takes the name of its agent along, since flattening would lose the owner. Orders
  // stay grouped by agent, so a first agent with four enabled ones fills the whole list.
  const orders = agents
    .flatMap(({ name, standingOrders }) => standingOrders.map((order) => ({ ...order, agent: name })))
    .filter(({ enabled }) => enabled)
    .slice(0, ORDERS)
  // Modes without agents stay in as 0: three autonomous agents and one on approval give 3, 0, 1.
  // The bar gets all three shares, the legend leaves out the zero, and the section goes away if
  // all are 0. An agent in another mode is counted nowhere.
  const shares = (['autonomous', 'supervised', 'approval'] as const).map((mode) => ({
    key: mode,
    hue: AUTONOMY[mode],
    value: agents.filter(({ autonomyMode }) => autonomyMode === mode).length,
  }))
  return (
    <Slide title={t('cockpit.boardroom.aiops.title')}>
      <div className="grid grid-flow-col gap-3 py-2">
        <Figure icon={Bot} label={t('cockpit.boardroom.aiops.executions')}>
          <AnimatedNumber value={executions} />
        </Figure>
        {showAiCosts && (
          <Figure label={t('cockpit.boardroom.aiops.cost')}>{formatDollars(stats.totalAgentCostLast30d)}</Figure>
        )}
        <Figure label={t('cockpit.boardroom.aiops.reliability')}>{formatPercent(mean)}</Figure>
      </div>
      {orders.length > 0 && (
        <div className="grid gap-2">
          <Caption>{t('cockpit.boardroom.aiops.standingOrders')}</Caption>
          {orders.map(({ id, objective, schedule, agent, lastRunAt }) => (
            <BoardroomPanel key={id} className="flex items-center gap-3">
              <BoardroomLed hue="violet" />
              <span className="min-w-0 flex-1 truncate">{objective}</span>
              <span className="text-xs text-muted">{describeCronSchedule(schedule, t, language)}</span>
              <span className="text-xs text-muted">{agent}</span>
              {lastRunAt && <span className="text-xs text-muted tabular-nums">{formatAgeShort(lastRunAt, now)}</span>}
            </BoardroomPanel>
          ))}
        </div>
      )}
      {shares.some(({ value }) => value > 0) && (
        <div className="mt-auto grid gap-2">
          <Caption>{t('cockpit.boardroom.aiops.autonomy')}</Caption>
          <StackedBar shares={shares} />
          <ul className="flex gap-6 text-xs text-muted">
            {shares.map(
              ({ key, hue, value }) =>
                value > 0 && (
                  <li key={key} className="flex items-center gap-2">
                    <BoardroomLed hue={hue} />
                    {t(`agent.autonomy.${key}`)}
                    <span className="tabular-nums">{formatNumber(value)}</span>
                  </li>
                ),
            )}
          </ul>
        </div>
      )}
    </Slide>
  )
}
