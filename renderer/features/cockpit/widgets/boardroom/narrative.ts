/*
 * Turns one dashboard snapshot into a few ranked, ready-worded sentences for the boardroom slides.
 * buildBoardroomNarrative goes through the data topic by topic, and a topic may push a signal with
 * a tone and a priority. Sorting and cutting come last, so a new sentence competes with the others
 * through its number. The mode adds sentences or shifts a priority. deliveryOf holds the sprint
 * arithmetic and is shared with the summary slides, so both judge delivery from the same figures.
 * The current time is an argument, and nothing is kept between calls.
 */
import type { PilotageDashboard } from '../../../../api/pilotage-records.ts'
import { text } from '../../../../core/i18n.ts'
import { formatDollars, formatPercent } from '../../../../ui/format/number-format.ts'
import { percentOf } from '../pilotage/modules.ts'

/** Whom the slides are for: everybody, or one of three who each ask something else. */
export const BOARDROOM_EXEC_MODES = ['all', 'ceo', 'cto', 'ops'] as const
export type ExecMode = (typeof BOARDROOM_EXEC_MODES)[number]

export type SignalTone = 'positive' | 'warning' | 'critical' | 'neutral'
export type SignalKind = 'alert' | 'insight' | 'decision' | 'people' | 'sprint' | 'progress' | 'health' | 'agent'
export interface BoardroomSignal {
  kind: SignalKind
  tone: SignalTone
  /**
   * Higher comes first. It decides both the order and which signals survive the cut, so weigh a
   * new value against the ones below, which run from 5 to 100.
   */
  priority: number
  text: string
}

const DAY_MS = 86_400_000
const SHOWN = 3

/** How far the sprint and its missions have come. Without missions there is nothing to deliver, and no word on it. */
export function deliveryOf({ missions, currentSprint }: PilotageDashboard) {
  const delivered = percentOf(missions.filter(({ status }) => status === 'done').length, missions.length)
  const elapsed = currentSprint ? percentOf(currentSprint.dayNumber, currentSprint.totalDays) : 0
  // Both a sprint and at least one mission are needed to compare time with work. Without this, a
  // sprint at 70% with no missions planned could pass for off track.
  const isJudged = Boolean(currentSprint) && missions.length > 0
  return { delivered, elapsed, isOffTrack: isJudged && elapsed > 60 && delivered < 30, isJudged }
}

/** What needs attention most, in at most three sentences. */
export function buildBoardroomNarrative(
  dashboard: PilotageDashboard,
  mode: ExecMode,
  now: number,
  showAiCosts = false,
): BoardroomSignal[] {
  const { missions, decisions, todos, stats, agents, insights } = dashboard
  const signals: BoardroomSignal[] = []
  const say = (kind: SignalKind, tone: SignalTone, priority: number, sentence: string) =>
    signals.push({ kind, tone, priority, text: sentence })
  const open = missions.filter(({ status }) => status !== 'done')
  const blocked = missions.filter(({ status }) => status === 'blocked')
  const running = missions.filter(({ status }) => status === 'in_progress')
  const { delivered, elapsed, isOffTrack, isJudged } = deliveryOf(dashboard)

  const [first] = blocked
  if (first && blocked.length === 1)
    say('alert', 'critical', 100, text('cockpit.narrative.oneBlocked', { name: first.objective }))
  else if (first)
    say('alert', 'critical', 100, text('cockpit.narrative.deliveryFullBlock', { blocked: blocked.length }))

  const alarm = insights.find(({ severity }) => severity === 'high')
  if (alarm) say('insight', 'critical', 95, text('cockpit.narrative.aiAlert', { title: alarm.title }))

  const proposed = decisions.filter(({ status }) => status === 'proposed')
  // Dates that cannot be parsed are dropped, since a single NaN would make Math.min return NaN.
  const since = proposed.map(({ createdAt }) => Date.parse(createdAt)).filter((time) => !Number.isNaN(time))
  // Age of the oldest proposal in rounded days, so 2.5 days already counts as 3 and turns the
  // sentence critical. With no usable date it stays 0, and the milder sentence is said.
  const days = since.length ? Math.round((now - Math.min(...since)) / DAY_MS) : 0
  if (proposed.length && days >= 3)
    say('decision', 'critical', 90, text('cockpit.narrative.decisionStale', { count: proposed.length, days }))
  else if (proposed.length)
    say('decision', 'warning', 60, text('cockpit.narrative.decisionsWaiting', { count: proposed.length }))

  const unassigned = open.filter(({ assignees }) => !assignees.length).length
  if (unassigned)
    say('people', 'warning', mode === 'ops' ? 80 : 55, text('cockpit.narrative.unassigned', { count: unassigned }))

  const way = { sprintPct: formatPercent(elapsed), missionPct: formatPercent(delivered) }
  // At 65% elapsed and 25% delivered the sprint is off track. At 50% and 25% it is merely behind,
  // as 25 is below 50 - 20. The critical case is tested first, so the two are never said together.
  if (isOffTrack) say('sprint', 'critical', 85, text('cockpit.narrative.sprintOffTrack', way))
  else if (isJudged && elapsed > 40 && delivered < elapsed - 20)
    say('sprint', 'warning', 50, text('cockpit.narrative.sprintBehind', way))

  // Running missions are good news only while nothing is blocked; otherwise this would contradict
  // the alert above.
  if (running.length && !first)
    say('progress', 'positive', 30, text('cockpit.narrative.deliveryOnTrack', { count: running.length }))

  const { healthScore: score } = stats
  // No score means no sentence, whereas a score of 0 is a real one and critical.
  if (score !== null) {
    const [tone, priority, key] =
      score >= 80
        ? (['positive', 20, 'healthStrong'] as const)
        : score >= 50
          ? (['warning', 70, 'healthFragile'] as const)
          : (['critical', 92, 'healthCritical'] as const)
    say('health', tone, priority, text(`cockpit.narrative.${key}`, { score }))
  }

  const atWork = agents.filter((agent) => agent.isCurrentlyRunning).length
  const total = agents.length
  // Agents are a topic for everybody and for the cto. The last branch is reached by the cto alone
  // when there are no agents at all.
  if (total && (mode === 'all' || mode === 'cto')) {
    if (atWork) say('agent', 'positive', 25, text('cockpit.narrative.agentsActive', { count: atWork, total }))
    else say('agent', 'neutral', 10, text('cockpit.narrative.agentsIdle', { total }))
  } else if (mode === 'cto') say('agent', 'neutral', 5, text('cockpit.narrative.noAgents'))

  // Both limits are inclusive: with 70 and 40, a value of 70 is positive, 40 is neutral and 39 a
  // warning.
  const between = (percent: number, good: number, fair: number): SignalTone =>
    percent >= good ? 'positive' : percent >= fair ? 'neutral' : 'warning'
  if (mode === 'ops' && todos.length) {
    const done = todos.filter(({ status }) => status === 'done').length
    const pct = percentOf(done, todos.length)
    const values = { done, total: todos.length, pct: formatPercent(pct) }
    say('progress', between(pct, 70, 40), 15, text('cockpit.narrative.todoProgress', values))
  }
  if (mode === 'ceo') {
    const cost = stats.totalAgentCostLast30d
    // Costs stay out unless the caller asks for them, and the default is not to show them.
    if (showAiCosts && cost > 0)
      say('progress', 'neutral', 40, text('cockpit.narrative.agentCost', { cost: formatDollars(cost) }))
    const pct = formatPercent(delivered)
    if (missions.length && delivered >= 80)
      say('progress', 'positive', 45, text('cockpit.narrative.ceoDeliveryStrong', { pct }))
    // Three missions are the least for this verdict: none done out of three is told, none done out
    // of two is not.
    if (missions.length >= 3 && delivered < 30)
      say('sprint', 'warning', 65, text('cockpit.narrative.ceoDeliveryLow', { pct }))
  }
  const waiting = open.filter(({ blockedByCount }) => blockedByCount > 0).length
  if (mode === 'cto' && waiting >= 2)
    say('alert', 'warning', 70, text('cockpit.narrative.ctoDependencyRisk', { count: waiting }))
  if (mode === 'ops') {
    const all = running.reduce((sum, { todoCount }) => sum + todoCount, 0)
    const done = running.reduce((sum, { todoDoneCount }) => sum + todoDoneCount, 0)
    const pct = percentOf(done, all)
    if (all)
      say(
        'progress',
        between(pct, 60, 30),
        45,
        text('cockpit.narrative.opsThroughput', { done, total: all, pct: formatPercent(pct) }),
      )
  }
  return signals.toSorted((one, other) => other.priority - one.priority).slice(0, SHOWN)
}
