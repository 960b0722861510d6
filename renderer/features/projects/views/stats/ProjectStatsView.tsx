/*
 * Counts the cards of the open scope once per render with countCards, then shows the result as
 * four tiles and four panels. Each panel receives all the figures and takes the ones it draws, so
 * no card is counted here a second time. The panels read columns, statuses and members from the
 * page context, to put names and colours to the ids that the figures are keyed by.
 */
import { Activity, CalendarClock, CircleCheckBig, Kanban, TriangleAlert } from 'lucide-react'
import type { ReactNode } from 'react'
import { useText } from '../../../../core/i18n.ts'
import { toIsoDate } from '../../../../ui/dates/iso-date.ts'
import { hueStyle, type HueOrColour } from '../../../../ui/format/hues.ts'
import { Callout } from '../../../../ui/layout/Callout.tsx'
import { FigureTile } from '../../../../ui/layout/FigureTile.tsx'
import { ScrollArea } from '../../../../ui/layout/ScrollArea.tsx'
import { displayName } from '../../../../ui/people/assignees.ts'
import { UserAvatar } from '../../../../ui/people/UserAvatar.tsx'
import { ProgressBar } from '../../../../ui/ProgressBar.tsx'
import { Surface } from '../../../../ui/Surface.tsx'
import { useNow } from '../../../../ui/behaviour/useNow.ts'
import { useProjectData, useProjectPlace, useScopeData } from '../../page-context.ts'
import { PRIORITY_HUES, statusColours } from '../looks.ts'
import { countCards } from './figures.ts'

/**
 * Follows the return type of countCards, so a figure added there reaches the panels without a
 * second declaration.
 */
type Figures = ReturnType<typeof countCards>

const Panel = ({ title, children }: { title: string; children: ReactNode }) => (
  <Surface className="flex min-w-0 flex-col gap-3 p-4">
    <h2 className="font-semibold">{title}</h2>
    {children}
  </Surface>
)

interface BarProps {
  name: string
  /**
   * Shown as it is, while the length of the bar comes from percent alone. The caller decides what
   * the whole is: the fullest column for statuses, all cards for priorities.
   */
  count: number
  /** Of the whole length. */
  percent: number
  hue: HueOrColour
}

/**
 * The outer track clips the fill to its rounded ends, and the fill is drawn in the --hue variable.
 */
const Bar = ({ name, count, percent, hue }: BarProps) => (
  <li className="grid gap-1.5">
    <span className="flex justify-between gap-3">
      <span className="truncate">{name}</span>
      <span className="text-muted tabular-nums">{count}</span>
    </span>
    <span className="h-1 overflow-hidden rounded-full bg-press">
      <span className="block h-full rounded-full bg-(--hue)" style={{ ...hueStyle(hue), width: `${percent}%` }} />
    </span>
  </li>
)

/**
 * An empty whole gives 0, where the division would give NaN. Shares are rounded one by one, so
 * they need not add up to 100: three parts of 1 in 3 give 33 each.
 */
const percentOf = (part: number, whole: number) => (whole ? Math.round((part / whole) * 100) : 0)

function ByStatus({ byColumn }: Figures) {
  const t = useText()
  const { progressStatuses } = useProjectData()
  const { columns } = useScopeData()
  // Worked out before the columns are sorted for display, because a colour can depend on a
  // column's position in the list as it was given.
  const colours = statusColours(columns, progressStatuses)
  // Bars are measured against the fullest column, not against all cards: counts of 8, 4 and 0 give
  // 100, 50 and 0 percent. The 1 keeps the result from being -Infinity when there are no columns,
  // and from being 0 when all of them are empty.
  const most = Math.max(1, ...columns.map(({ id }) => byColumn.get(id) ?? 0))
  return (
    <Panel title={t('stats.distributionByStatus')}>
      {columns.length === 0 && <p className="text-muted">{t('project.noStatus')}</p>}
      <ul className="grid gap-3">
        {columns
          .toSorted((a, b) => a.order - b.order)
          .map(({ id, name }) => {
            // A column without cards has no entry in the map, since only the ids met on cards are
            // counted.
            const count = byColumn.get(id) ?? 0
            // The colours were made from these same columns, so each id has one.
            return <Bar key={id} name={name} count={count} percent={percentOf(count, most)} hue={colours.get(id)!} />
          })}
      </ul>
    </Panel>
  )
}

/**
 * The order of the rows. Null is the key under which countCards puts cards without a priority, so
 * it has to stay null here for the lookup to find them.
 */
const PRIORITIES = [
  ['high', 'stats.high'],
  ['medium', 'stats.medium'],
  ['low', 'stats.low'],
  [null, 'stats.undefined'],
] as const

/**
 * Shares are of all cards, archived ones included: one card of high priority among five fills 20
 * percent.
 */
function ByPriority({ byPriority, total }: Figures) {
  const t = useText()
  return (
    <Panel title={t('stats.distributionByPriority')}>
      <ul className="grid gap-3">
        {PRIORITIES.map(([priority, name]) => {
          const count = byPriority.get(priority) ?? 0
          // Cards without a priority share their hue with the low ones, so only the name tells the
          // two rows apart.
          const hue = priority ? PRIORITY_HUES[priority] : 'slate'
          return <Bar key={name} name={t(name)} count={count} percent={percentOf(count, total)} hue={hue} />
        })}
      </ul>
    </Panel>
  )
}

/**
 * A card for several people counts once for each of them, so the numbers can add up to more than
 * there are cards. Cards for nobody get a row of their own at the end, and the note about no cards
 * appears only when both kinds are missing.
 */
function ByMember({ byMember, unassigned }: Figures) {
  const t = useText()
  const { members } = useProjectData()
  const known = new Map(members.map((member) => [member.userId, member]))
  return (
    <Panel title={t('stats.workloadByMember')}>
      {byMember.length + unassigned === 0 && <p className="text-muted">{t('stats.noCards')}</p>}
      <ul>
        {byMember.map(({ userId, count }) => {
          // Undefined for a person who has cards but is not among the members. The row stays, with
          // the bare user id as its name, so that the work is not lost from the panel.
          const member = known.get(userId)
          return (
            <li key={userId} className="flex h-9 items-center gap-3">
              <UserAvatar
                name={member?.name ?? null}
                email={member?.email ?? null}
                seed={userId}
                isAgent={member?.isAgent ?? false}
              />
              <span className="min-w-0 flex-1 truncate">{(member && displayName(member)) || userId}</span>
              <span className="text-muted tabular-nums">{t('stats.cardCount', { count })}</span>
            </li>
          )
        })}
        {unassigned > 0 && (
          <li className="flex h-9 items-center gap-3">
            <span
              aria-hidden
              className="grid size-6 place-items-center rounded-full bg-press text-2xs font-bold text-muted"
            >
              ?
            </span>
            <span className="min-w-0 flex-1 truncate text-muted">{t('stats.unassigned')}</span>
            <span className="text-muted tabular-nums">{t('stats.cardCount', { count: unassigned })}</span>
          </li>
        )}
      </ul>
    </Panel>
  )
}

/**
 * The exact numbers stand beside the name, and the bar's own text uses only the percentage.
 */
function Share({ name, done, total }: { name: string; done: number; total: number }) {
  const t = useText()
  return (
    <div className="grid gap-1">
      <span className="flex justify-between gap-3">
        <span className="truncate">{name}</span>
        <span className="shrink-0 text-muted tabular-nums">
          {done} / {total}
        </span>
      </span>
      <ProgressBar
        done={done}
        total={total}
        countFormatter={(_, __, percent) => t('boardColumn.progress', { percent })}
      />
    </div>
  )
}

/**
 * The share of cards with a due date is always drawn, even at 0 of 0. The two callouts and the
 * checklist share appear only when there is something to count.
 */
function DatesAndLists({ dated, total, overdue, dueSoon, items, itemsDone }: Figures) {
  const t = useText()
  return (
    <Panel title={t('stats.dueDateAndChecklist')}>
      <Share name={t('stats.cardsWithDueDate')} done={dated} total={total} />
      {overdue > 0 && <Callout tone="error">{t('stats.cardsOverdue', { count: overdue })}</Callout>}
      {dueSoon > 0 && <Callout tone="warning">{t('stats.cardsDueSoon', { count: dueSoon })}</Callout>}
      {items > 0 && <Share name={t('stats.checklistProgress')} done={itemsDone} total={items} />}
    </Panel>
  )
}

/** The open board in figures. */
export default function ProjectStatsView() {
  const t = useText()
  const { placedCards } = useScopeData()
  const { view } = useProjectPlace()
  const now = useNow('minute')
  // The day and the moment come from one reading of the clock, so they cannot fall on different
  // sides of midnight.
  const figures = countCards(placedCards, toIsoDate(new Date(now)), now)
  // Also chooses the look of its tile: at 0 it is a slate calendar, above that a rose warning.
  const { overdue } = figures
  // The labels serve as React keys below, so no two tiles may share one. The const assertion keeps
  // each hue a literal, where it would otherwise widen to string.
  const tiles = [
    { label: t('stats.activeCards'), value: figures.active, icon: <Kanban aria-hidden />, hue: 'blue' },
    {
      label: t('board.defaultColumns.done'),
      value: figures.done,
      icon: <CircleCheckBig aria-hidden />,
      hue: 'emerald',
    },
    {
      label: t('stats.overdue'),
      value: overdue,
      icon: overdue ? <TriangleAlert aria-hidden /> : <CalendarClock aria-hidden />,
      hue: overdue ? 'rose' : 'slate',
    },
    { label: t('stats.updatedThisWeek'), value: figures.updatedThisWeek, icon: <Activity aria-hidden />, hue: 'cyan' },
  ] as const
  return (
    <ScrollArea place={`stats ${view?.id}`} label={view?.name ?? ''} className="@container">
      <div className="grid gap-3 p-4 @4xl:grid-cols-2">
        <div className="grid grid-cols-2 gap-3 @3xl:grid-cols-4 @4xl:col-span-2">
          {tiles.map((tile) => (
            <div key={tile.label} role="group" aria-label={tile.label} className="grid">
              <FigureTile {...tile} />
            </div>
          ))}
        </div>
        <ByStatus {...figures} />
        <ByPriority {...figures} />
        <ByMember {...figures} />
        <DatesAndLists {...figures} />
      </div>
    </ScrollArea>
  )
}
