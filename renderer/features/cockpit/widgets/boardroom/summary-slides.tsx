/*
 * Draws the four slides that sum up the workspace: cover, focus, status and delivery. Each takes
 * the whole dashboard and works out its counts on every render, without state of its own. Sprint
 * figures come from deliveryOf, so cover, status and delivery agree with the narrative on elapsed
 * time and delivered work. The status slide also takes finished signals, which it shows in the
 * order given and may use for its headline. Missing data has its own look in each place, such as a
 * dash for no health score.
 */
import { Bot, CircleCheck, Target } from 'lucide-react'
import type { PilotageDashboard } from '../../../../api/pilotage-records.ts'
import { useText } from '../../../../core/i18n.ts'
import { Badge } from '../../../../ui/Badge.tsx'
import { formatDate } from '../../../../ui/format/date-format.ts'
import { hueStyle, type Hue } from '../../../../ui/format/hues.ts'
import { formatNumber, formatPercent } from '../../../../ui/format/number-format.ts'
import { useNow } from '../../../../ui/behaviour/useNow.ts'
import { AnimatedNumber } from '../../../../ui/figures/AnimatedNumber.tsx'
import { WidgetPercentRing } from '../../../../ui/figures/rings.tsx'
import { SegmentRing } from '../../../../ui/figures/SegmentRing.tsx'
import { StackedBar } from '../../../../ui/figures/StackedBar.tsx'
import { percentOf } from '../pilotage/modules.ts'
import { deliveryOf, type BoardroomSignal, type SignalTone } from './narrative.ts'
import {
  BoardroomBar,
  Caption,
  Centred,
  Figure,
  healthHue,
  BoardroomLed,
  BoardroomPanel,
  SIGNAL_ICONS,
  Slide,
  BOARDROOM_TONE_STYLES,
} from './parts.tsx'

interface Props {
  dashboard: PilotageDashboard
}

/**
 * Whatever is not done counts as open, so blocked missions and those yet to launch are in the
 * active figures too. It asks for a status and nothing else.
 */
const isOpen = ({ status }: { status: string }) => status !== 'done'

interface CoverProps extends Props {
  workspace: string
  organization: string
}

export function BoardroomCoverSlide({ dashboard, workspace, organization }: CoverProps) {
  const t = useText()
  // Shown only when there is no sprint, but the hook has to run either way, as hooks may not
  // depend on a condition.
  const today = new Date(useNow('day'))
  const { currentSprint, stats, missions, agents } = dashboard
  const open = missions.filter(isOpen).length
  // Null means not measured. The ring is then empty and slate with a dash in the middle, which
  // sets it apart from a real 0, shown as a number in rose.
  const score = stats.healthScore
  return (
    <section className="grid h-full place-content-center justify-items-center gap-3 px-8 text-center">
      <p className="text-2xs font-semibold tracking-[0.12em] text-muted uppercase">{organization}</p>
      <h3 className="max-w-full truncate font-figure text-2xl font-bold">{workspace}</h3>
      {currentSprint ? (
        <p className="flex items-center gap-3 rounded-full border border-line px-3 py-1 text-xs">
          {currentSprint.name}
          <BoardroomBar hue="blue" percent={deliveryOf(dashboard).elapsed} className="w-16" />
          <span className="text-muted">
            {t('cockpit.boardroom.cover.sprintDay', { day: currentSprint.dayNumber, total: currentSprint.totalDays })}
          </span>
        </p>
      ) : (
        <p className="text-muted">
          {formatDate(today, { weekday: 'long', day: 'numeric', month: 'long', year: 'numeric' })}
        </p>
      )}
      <WidgetPercentRing
        size={116}
        pct={score ?? 0}
        hue={healthHue(score)}
        center={score === null ? '—' : <AnimatedNumber value={score} />}
        sub={t('cockpit.boardroom.cover.health')}
      />
      <div className="mt-1 grid grid-cols-3 gap-8">
        <Figure icon={Target} label={t('cockpit.boardroom.cover.activeMissions')}>
          <AnimatedNumber value={open} />
        </Figure>
        <Figure icon={CircleCheck} label={t('cockpit.boardroom.cover.completed')}>
          <AnimatedNumber value={missions.length - open} />
        </Figure>
        <Figure icon={Bot} label={t('cockpit.boardroom.cover.activeAgents')}>
          <AnimatedNumber value={agents.length} />
        </Figure>
      </div>
    </section>
  )
}

/**
 * Active priorities that get a row. The summary line at the bottom counts all active ones, so six
 * active priorities give four rows and a 6.
 */
const PRIORITIES = 4
const DEFERRED = 2

export function BoardroomFocusSlide({ dashboard: { priorities, missions } }: Props) {
  const t = useText()
  // Sorted by position before the cut, so the rows are the four that come first and are numbered
  // 01 to 04 by their place on the slide, not by the stored position.
  const active = priorities
    .filter(({ status }) => status === 'active')
    .toSorted((one, other) => one.position - other.position)
  const deferred = priorities.filter(({ status }) => status === 'deferred').slice(0, DEFERRED)
  // Counts each mission tied to a priority, also when that priority is deferred or has no row
  // here. It can therefore exceed the sum of the totals in the rows.
  const aligned = missions.filter(({ priorityId }) => priorityId).length
  // Tests the whole list, not the active ones: with deferred priorities alone the slide still
  // shows them and the summary.
  if (!priorities.length)
    return (
      <Slide title={t('cockpit.boardroom.focus.title')}>
        <Centred>{t('cockpit.boardroom.focus.noPriorities')}</Centred>
      </Slide>
    )
  return (
    <Slide title={t('cockpit.boardroom.focus.title')}>
      {active.slice(0, PRIORITIES).map(({ id, label, module }, at) => {
        // Matched by priority id across all missions, done ones included, as these are needed for
        // the share: one done out of four gives 25%.
        const own = missions.filter(({ priorityId }) => priorityId === id)
        const done = own.filter((mission) => !isOpen(mission)).length
        // Used further down only when the priority has missions; a priority with none says so in
        // words instead of showing an empty bar.
        const percent = percentOf(done, own.length)
        return (
          <BoardroomPanel key={id} className="flex items-center gap-3">
            <span className="font-figure text-xl text-blue tabular-nums">
              {formatNumber(at + 1, { minimumIntegerDigits: 2 })}
            </span>
            <span className="min-w-0 flex-1 truncate text-base font-semibold">{label}</span>
            <Badge variant="accent">{t('cockpit.boardroom.focus.active')}</Badge>
            {module && <Badge>{module}</Badge>}
            <span className="text-xs text-muted">
              {own.length
                ? t('cockpit.boardroom.focus.missions', { done, total: own.length })
                : t('cockpit.boardroom.focus.noMissions')}
            </span>
            {own.length > 0 && (
              <>
                <BoardroomBar hue="emerald" percent={percent} className="w-20" />
                <span className="w-9 text-right text-xs tabular-nums">{formatPercent(percent)}</span>
              </>
            )}
          </BoardroomPanel>
        )
      })}
      {deferred.map(({ id, label }) => (
        <p key={id} className="flex items-center gap-3 px-3 text-muted">
          <span className="min-w-0 truncate line-through">{label}</span>
          <Badge>{t('cockpit.boardroom.focus.deferred')}</Badge>
        </p>
      ))}
      <p className="mt-auto text-xs text-muted">
        {t('cockpit.boardroom.focus.summary', { active: active.length, missions: aligned })}
      </p>
    </Slide>
  )
}

export function BoardroomStatusSlide({ dashboard, signals }: Props & { signals: readonly BoardroomSignal[] }) {
  const t = useText()
  const { missions, stats, currentSprint, agents } = dashboard
  const blocked = missions.filter(({ status }) => status === 'blocked').length
  // Taken from the shared judgement rather than worked out here, so the headline calls a sprint at
  // risk under the same condition as the critical sprint signal.
  const { delivered, elapsed, isOffTrack } = deliveryOf(dashboard)
  // The first match wins, so the order is the rule. One blocked mission outranks a health score of
  // 95, and a score of 85 outranks a sprint that is off track. The tone is returned along with the
  // sentence because it picks the colour of the headline.
  const [headline, tone] = ((): [string, SignalTone] => {
    if (blocked) return [t('cockpit.boardroom.headlineBlocked', { count: blocked }), 'critical']
    // A missing score counts as 0 here, so it can never bring up the good headline.
    if ((stats.healthScore ?? 0) >= 80) return [t('cockpit.boardroom.headlineNominal'), 'positive']
    // isOffTrack already implies a sprint, but TypeScript cannot tell, and the name is read below.
    if (currentSprint && isOffTrack) {
      const values = { missionPct: formatPercent(delivered), sprintPct: formatPercent(elapsed) }
      return [t('cockpit.boardroom.headlineSprintRisk', { name: currentSprint.name, ...values }), 'warning']
    }
    // Relies on the signals arriving with the most urgent first, as buildBoardroomNarrative
    // returns them. The same sentence then stands in the headline and on its card.
    const [first] = signals
    return first ? [first.text, first.tone] : [t('cockpit.boardroom.allClear'), 'positive']
  })()
  return (
    <Slide title={t('cockpit.boardroom.status.title')}>
      <p
        style={hueStyle(BOARDROOM_TONE_STYLES[tone])}
        className="text-xl leading-tight font-semibold text-balance text-(--hue)"
      >
        {headline}
      </p>
      {currentSprint?.goal && <p className="text-muted italic">{currentSprint.goal}</p>}
      <ul className="grid flex-1 grid-flow-col content-center gap-3">
        {signals.map(({ kind, tone: own, text }) => {
          const Icon = SIGNAL_ICONS[kind]
          return (
            <li key={`${kind} ${text}`} className="grid">
              <BoardroomPanel hue={BOARDROOM_TONE_STYLES[own]} className="grid content-start gap-2 py-3">
                <span className="flex items-center gap-2 text-2xs font-semibold tracking-[0.06em] text-(--hue) uppercase">
                  <Icon size={16} aria-hidden />
                  {t(`cockpit.boardroom.tone.${own}`)}
                </span>
                <span className="line-clamp-5">{text}</span>
              </BoardroomPanel>
            </li>
          )
        })}
      </ul>
      <div className="grid grid-cols-4 gap-3">
        <Figure label={t('cockpit.boardroom.kpi.health')}>
          {stats.healthScore === null ? '—' : formatPercent(stats.healthScore)}
        </Figure>
        <Figure label={t('cockpit.boardroom.kpi.active')}>{formatNumber(missions.filter(isOpen).length)}</Figure>
        <Figure label={t('cockpit.boardroom.kpi.blocked')}>{formatNumber(blocked)}</Figure>
        <Figure label={t('cockpit.boardroom.kpi.agents')}>
          {`${formatNumber(agents.filter((agent) => agent.isCurrentlyRunning).length)}/${formatNumber(agents.length)}`}
        </Figure>
      </div>
    </Slide>
  )
}

/**
 * The order here is the order of the ring, the list and the module bars. status is matched against
 * the missions, while name completes the translation key, which is why the two differ in spelling.
 * The const assertion keeps the exact strings for that key, and satisfies still checks the hues.
 */
const STATUSES = [
  { status: 'done', name: 'done', hue: 'emerald' },
  { status: 'in_progress', name: 'inProgress', hue: 'amber' },
  { status: 'blocked', name: 'blocked', hue: 'rose' },
  { status: 'to_launch', name: 'toLaunch', hue: 'slate' },
] as const satisfies { status: string; name: string; hue: Hue }[]
/**
 * Modules that get a bar. The section appears only from two modules on, as a single one would
 * repeat the ring above.
 */
const MODULES = 5

export function BoardroomDeliverySlide({ dashboard }: Props) {
  const t = useText()
  const { missions, currentSprint } = dashboard
  // Used for all missions and again for each module, so the same status has the same colour and
  // label in both. Statuses without missions stay in with 0: the list shows them with an unlit
  // dot, and the ring filters them out itself.
  const sharesOf = (own: typeof missions) =>
    STATUSES.map(({ status, name, hue }) => ({
      key: status,
      hue,
      label: t(`cockpit.boardroom.delivery.${name}`),
      value: own.filter((mission) => mission.status === status).length,
    }))
  const shares = sharesOf(missions)
  const byModule = new Map<string, typeof missions>()
  for (const mission of missions) {
    // An empty module name falls under the same label as a missing one, because || is used here
    // and not ??.
    const name = mission.module || t('cockpit.widgets.noModule')
    byModule.set(name, [...(byModule.get(name) ?? []), mission])
  }
  // Largest module first, which decides who is among the five shown. Equal sizes keep the order in
  // which they first turned up, since a Map remembers insertion and the sort is stable.
  const modules = [...byModule].toSorted(([, one], [, other]) => other.length - one.length)
  const { delivered, elapsed, isJudged } = deliveryOf(dashboard)
  // Delivery may trail time by up to 15 points. At 50% elapsed, 35% delivered is still on track
  // and 34% is behind. It is read only where isJudged holds, so a sprint without missions gets no
  // verdict. The narrative uses a margin of its own, 20 points, so a change here does not alter
  // its sentences.
  const isBehind = delivered < elapsed - 15
  return (
    <Slide title={t('cockpit.boardroom.delivery.title')}>
      <div className="flex items-center gap-6">
        <div className="flex h-36 w-36 shrink-0">
          <SegmentRing
            label={t('cockpit.boardroom.delivery.title')}
            total={missions.length}
            unit={t('cockpit.boardroom.delivery.missions')}
            segments={shares
              .filter(({ value }) => value > 0)
              .map(({ key, hue, label, value }) => ({
                key,
                hue,
                size: value,
                tip: { title: label, value: formatNumber(value) },
              }))}
          />
        </div>
        <ul className="grid flex-1 gap-2">
          {shares.map(({ key, hue, label, value }) => (
            <li key={key} className="grid grid-cols-[auto_8rem_2rem_1fr] items-center gap-3">
              <BoardroomLed hue={hue} isLit={value > 0} />
              <span className="truncate">{label}</span>
              <span className="text-right font-semibold tabular-nums">{formatNumber(value)}</span>
              {missions.length > 0 && <BoardroomBar hue={hue} percent={percentOf(value, missions.length)} />}
            </li>
          ))}
        </ul>
      </div>
      {currentSprint && isJudged && (
        <div className="grid grid-cols-[7rem_1fr_3rem_auto] items-center gap-x-3 gap-y-1.5 text-xs">
          <span className="text-muted">{t('cockpit.boardroom.delivery.time')}</span>
          <BoardroomBar hue="blue" percent={elapsed} />
          <span className="text-right tabular-nums">{formatPercent(elapsed)}</span>
          <span />
          <span className="text-muted">{t('cockpit.boardroom.delivery.delivered')}</span>
          <BoardroomBar hue={isBehind ? 'rose' : 'emerald'} percent={delivered} />
          <span className="text-right tabular-nums">{formatPercent(delivered)}</span>
          <Badge variant={isBehind ? 'error' : 'success'}>
            {isBehind ? t('cockpit.boardroom.delivery.behind') : t('cockpit.boardroom.delivery.onTrack')}
          </Badge>
        </div>
      )}
      {modules.length > 1 && (
        <div className="grid gap-1.5">
          <Caption>{t('cockpit.boardroom.delivery.modules')}</Caption>
          {modules.slice(0, MODULES).map(([name, own]) => (
            <p key={name} className="grid grid-cols-[7rem_1fr_2rem] items-center gap-3 text-xs">
              <span className="truncate">{name}</span>
              <StackedBar shares={sharesOf(own)} />
              <span className="text-right tabular-nums">{formatNumber(own.length)}</span>
            </p>
          ))}
        </div>
      )}
    </Slide>
  )
}
