/*
 * Draws the two slides that deal with risk and with the written briefing. The risks slide picks
 * blocked missions, proposed decisions and high-severity insights from the dashboard, puts each
 * group that has entries in its own column, and adds suggested actions from the last briefing at
 * the bottom. The briefing slide lays out one briefing as a summary over three columns. Both run
 * the briefing's lines through linesOf before drawing: the line itself is the React key, so a
 * repeated line would give two siblings the same key.
 */
import { ArrowRight, CircleCheck, Sparkles, TriangleAlert, type LucideIcon } from 'lucide-react'
import type { PilotageBriefing, PilotageDashboard } from '../../../../api/pilotage-records.ts'
import { textFor, useText } from '../../../../core/i18n.ts'
import { compareNames } from '../../../../core/names.ts'
import { Badge } from '../../../../ui/Badge.tsx'
import { formatDateTime } from '../../../../ui/format/date-format.ts'
import { hueStyle, type Hue } from '../../../../ui/format/hues.ts'
import { formatNumber } from '../../../../ui/format/number-format.ts'
import { useNow } from '../../../../ui/behaviour/useNow.ts'
import { Caption, Centred, BoardroomPanel, Slide } from './parts.tsx'

const DAY_MS = 86_400_000
/**
 * Caps the cards for blockers and decisions as well as the suggested actions. The captions still
 * count the whole list, so seven blockers read as 7 above three cards.
 */
const SHOWN = 3
/**
 * Alerts are cut when they are picked, not when they are drawn, and their caption carries no
 * count.
 */
const ALERTS = 2

/** The first ones; a model may write the same line twice. */
const linesOf = (lines: readonly string[], most: number) => [...new Set(lines)].slice(0, most)

export function BoardroomRisksSlide({ dashboard }: { dashboard: PilotageDashboard }) {
  const t = useText()
  // Both hooks stand above the early return further down, because React needs the same hooks in
  // the same order on each render.
  const now = useNow('minute')
  const { missions, decisions, insights, lastBriefing } = dashboard
  const blockers = missions.filter(({ status }) => status === 'blocked')
  // The order decides which three decisions get a card. It compares the createdAt strings rather
  // than parsed times, so it follows the dates only as long as they share one sortable format.
  const pending = decisions
    .filter(({ status }) => status === 'proposed')
    .toSorted((one, other) => compareNames(one.createdAt, other.createdAt))
  const alerts = insights.filter(({ severity }) => severity === 'high').slice(0, ALERTS)
  // There may be no briefing yet; the empty list then simply leaves the section out.
  const actions = linesOf(lastBriefing?.suggestedActions ?? [], SHOWN)
  const title = t('cockpit.boardroom.risks.title')
  // Suggested actions do not count here: with no blocker, no pending decision and no alert the
  // slide says all clear, even if the last briefing proposed something.
  if (!blockers.length && !pending.length && !alerts.length)
    return (
      <Slide title={title}>
        <Centred>
          <CircleCheck size={40} aria-hidden className="text-emerald" />
          {t('cockpit.boardroom.risks.allClear')}
        </Centred>
      </Slide>
    )
  // Limits are exclusive: 3 days is still plain, 4 and 5 are a warning, 6 and more an error.
  const ageVariant = (days: number) => (days > 5 ? 'error' : days > 3 ? 'warning' : 'default')
  return (
    <Slide title={title}>
      <div className="grid grid-flow-col gap-4">
        {blockers.length > 0 && (
          <div className="grid content-start gap-2">
            <Caption hue="rose">{`${t('cockpit.boardroom.risks.blockers')} ${formatNumber(blockers.length)}`}</Caption>
            {blockers.slice(0, SHOWN).map(({ id, objective, blockedReason, module, blockedByCount }) => (
              <BoardroomPanel key={id} hue="rose" className="grid gap-1">
                <span className="line-clamp-2 font-medium">{objective}</span>
                {blockedReason && <span className="line-clamp-2 text-xs text-muted italic">{blockedReason}</span>}
                <span className="flex flex-wrap gap-2 text-xs text-muted empty:hidden">
                  {module && <Badge>{module}</Badge>}
                  {blockedByCount > 0 && t('cockpit.boardroom.risks.blockedBy', { count: blockedByCount })}
                </span>
              </BoardroomPanel>
            ))}
          </div>
        )}
        {pending.length > 0 && (
          <div className="grid content-start gap-2">
            <Caption hue="amber">{`${t('cockpit.boardroom.risks.pendingDecisions')} ${formatNumber(pending.length)}`}</Caption>
            {pending.slice(0, SHOWN).map(({ id, title: decision, createdAt, impact }) => {
              // Rounded to whole days, so 3.5 days becomes 4 and shows as a warning. A date
              // slightly ahead of the local clock gives 0 instead of a negative age. An unreadable
              // date stays NaN, since Math.max passes NaN through, and the check below then drops
              // the badge but keeps the card.
              const days = Math.max(0, Math.round((now - Date.parse(createdAt)) / DAY_MS))
              return (
                <BoardroomPanel key={id} hue="amber" className="grid gap-1">
                  <span className="line-clamp-2 font-medium">{decision}</span>
                  {impact && <span className="line-clamp-1 text-xs text-muted">{impact}</span>}
                  {!Number.isNaN(days) && (
                    <Badge variant={ageVariant(days)} className="justify-self-start">
                      {t('cockpit.boardroom.risks.daysAgo', { count: days })}
                    </Badge>
                  )}
                </BoardroomPanel>
              )
            })}
          </div>
        )}
        {alerts.length > 0 && (
          <div className="grid content-start gap-2">
            <Caption>
              <Sparkles size={12} aria-hidden className="text-rose" />
              {t('cockpit.boardroom.risks.aiAlerts')}
            </Caption>
            {alerts.map(({ id, title: alert, description, confidence }) => (
              <BoardroomPanel key={id} hue="rose" className="grid gap-1">
                <span className="line-clamp-2 font-medium">{alert}</span>
                <span className="line-clamp-2 text-xs text-muted">{description}</span>
                {confidence && (
                  <span className="text-2xs font-semibold tracking-[0.04em] text-muted uppercase">
                    {textFor(`cockpit.insights.confidence.${confidence}`, confidence)}
                  </span>
                )}
              </BoardroomPanel>
            ))}
          </div>
        )}
      </div>
      {actions.length > 0 && (
        <div className="mt-auto grid gap-1">
          <Caption>{t('cockpit.boardroom.risks.suggestedActions')}</Caption>
          {actions.map((action) => (
            <p key={action} className="flex items-center gap-2 text-xs">
              <ArrowRight size={12} aria-hidden className="shrink-0 text-blue" />
              <span className="truncate">{action}</span>
            </p>
          ))}
        </div>
      )}
    </Slide>
  )
}

/**
 * Lines per column in the briefing, counted after repeats are removed: five lines of which two are
 * equal still fill all four places.
 */
const POINTS = 4

interface ColumnProps {
  hue: Hue
  icon: LucideIcon
  title: string
  /**
   * Lines as the briefing holds them; Column removes repeats and cuts them itself, so callers pass
   * the full list.
   */
  points: readonly string[]
}
/**
 * The hue set on the outer element colours both the top border and the icons, which read --hue
 * from it. With no points the title still stands, so the three columns keep their places.
 */
const Column = ({ hue, icon: Icon, title, points }: ColumnProps) => (
  <div style={hueStyle(hue)} className="grid content-start gap-2 border-t-2 border-(--hue) pt-2">
    <Caption>{title}</Caption>
    {linesOf(points, POINTS).map((point) => (
      <p key={point} className="flex gap-2">
        <Icon size={14} aria-hidden className="mt-0.5 shrink-0 text-(--hue)" />
        <span className="line-clamp-3 min-w-0">{point}</span>
      </p>
    ))}
  </div>
)

/**
 * Needs a briefing that exists; BoardroomSlide checks for one before it draws this. The briefing's
 * suggested actions appear here up to four, while the risks slide shows at most three of them.
 */
export function BoardroomBriefingSlide({ briefing }: { briefing: PilotageBriefing }) {
  const t = useText()
  const { summary, highlights, concerns, suggestedActions, generatedAt } = briefing
  return (
    <Slide title={t('cockpit.boardroom.briefing.title')}>
      <p className="flex items-center gap-2 text-xs text-violet">
        <Sparkles size={14} aria-hidden />
        {t('cockpit.boardroom.briefing.generatedBy')}
      </p>
      <p className="line-clamp-4 text-base">{summary}</p>
      <div className="grid flex-1 grid-cols-3 gap-4">
        <Column
          hue="emerald"
          icon={CircleCheck}
          title={t('cockpit.boardroom.briefing.highlights')}
          points={highlights}
        />
        <Column hue="amber" icon={TriangleAlert} title={t('cockpit.boardroom.briefing.concerns')} points={concerns} />
        <Column
          hue="blue"
          icon={ArrowRight}
          title={t('cockpit.boardroom.briefing.actions')}
          points={suggestedActions}
        />
      </div>
      <p className="text-2xs text-muted">
        {t('cockpit.boardroom.briefing.generatedAt', { date: formatDateTime(generatedAt) })}
      </p>
    </Slide>
  )
}
