/*
 * Turns the portfolio's attention cards into a grouped list, or into a loading state, an empty
 * state or one big number where a list doesn't fit the case. Each card's kind is worked out again
 * against the current time before anything is counted, and every later step reads that kind. The
 * config then limits the cards and chooses whether they are grouped by kind or by project. One
 * grouping function serves both the headings and the list, so that the ids of the headings match
 * those of the rows.
 */
import { CalendarClock, CalendarX, CircleCheck, Flag, FolderKanban, type LucideIcon } from 'lucide-react'
import type { ReactNode } from 'react'
import type { PortfolioAttentionCard } from '../../../../api/projects.ts'
import { textFor, useText } from '../../../../core/i18n.ts'
import { formatShortDate } from '../../../../ui/format/date-format.ts'
import { parseIsoDate } from '../../../../ui/dates/iso-date.ts'
import { Entry } from '../../../../ui/rows/Entry.tsx'
import type { Group } from '../../../../ui/rows/lines.ts'
import { List } from '../../../../ui/rows/List.tsx'
import { useNow } from '../../../../ui/behaviour/useNow.ts'
import { isXsDensity, useWidgetDensity } from '../../kit/density.tsx'
import { formatAgeShort, readConfigOption, readWidgetLimit } from '../../kit/options.ts'
import { WidgetBigNumber, WidgetEmptyState, WidgetLoadingState } from '../../kit/states.tsx'
import { WidgetEyebrow } from '../../kit/tiles.tsx'
import type { CockpitWidgetProps } from '../../registry.ts'
import { endOfDay, kindToday } from './items.ts'

const ATTENTION_GROUP_MODES = ['kind', 'project'] as const
/**
 * The order of the headings when cards are grouped by kind, whatever order the cards arrive in.
 */
const ATTENTION_CARD_KINDS = ['overdue', 'due_soon', 'high_priority'] as const
const LOOKS: Record<PortfolioAttentionCard['kind'], { Icon: LucideIcon; dot: string; words: string; tint: string }> = {
  overdue: { Icon: CalendarX, dot: 'bg-error', words: 'text-error', tint: 'bg-error/12 text-error' },
  due_soon: { Icon: CalendarClock, dot: 'bg-warning', words: 'text-warning', tint: 'bg-warning/12 text-warning' },
  high_priority: { Icon: Flag, dot: 'bg-blue', words: 'text-blue', tint: 'bg-blue/12 text-blue' },
}
/** A newer cloud may know other kinds. */
const OTHER = { Icon: Flag, dot: 'bg-slate', words: 'text-muted', tint: 'bg-slate/12 text-muted' }
/**
 * Looks only at the table's own keys, so that an unknown kind, even one spelled like an inherited
 * property such as `constructor`, gets the neutral look. Without the fallback, reading `dot` or
 * `Icon` of an unknown kind would throw.
 */
const lookOf = (kind: PortfolioAttentionCard['kind']) => (Object.hasOwn(LOOKS, kind) ? LOOKS[kind] : OTHER)

const Dot = ({ kind }: Pick<PortfolioAttentionCard, 'kind'>) => (
  <i aria-hidden className={`size-1.5 shrink-0 rounded-full ${lookOf(kind).dot}`} />
)

const Head = ({
  kind,
  count,
  children,
}: {
  /**
   * Left out when the groups are projects: the heading then has neither dot nor colour.
   */
  kind?: PortfolioAttentionCard['kind']
  count: number
  children: ReactNode
}) => (
  <span className="flex min-w-0 flex-1 items-center gap-2 px-2 text-xs font-semibold">
    {kind && <Dot kind={kind} />}
    <span className={`truncate ${kind ? lookOf(kind).words : ''}`}>{children}</span>
    <span className="font-normal text-muted tabular-nums">{count}</span>
  </span>
)

interface RowProps {
  card: PortfolioAttentionCard
  /**
   * True when the groups are kinds. The heading doesn't name the project then, so the row does,
   * with a tinted icon. Under a project heading the row has one line and a dot for its kind.
   */
  showProject: boolean
  now: number
}

function AttentionCardRow({ card, showProject, now }: RowProps) {
  const t = useText()
  const { kind, title, projectName, dueDate } = card
  const { Icon, tint } = lookOf(kind)
  const due = parseIsoDate(dueDate)
  // Lateness is measured from `endOfDay` of the due date, not from its start, so that the due day
  // itself isn't counted as late. For another kind, or without a due date, this is null and the
  // row shows the short date or no time.
  const late = due && kind === 'overdue' ? formatAgeShort(new Date(endOfDay(due)).toISOString(), now) : null
  return (
    <Entry
      icon={showProject ? <Icon size={14} aria-hidden /> : <Dot kind={kind} />}
      tint={showProject ? tint : ''}
      title={title}
      detail={showProject && projectName}
      time={
        late ? (
          <span className="text-error">{t('cockpit.widgets.projAttn.overdueBy', { time: late })}</span>
        ) : (
          due && formatShortDate(due)
        )
      }
    />
  )
}

/** The cards of all projects that are late, due or important. */
export default function ProjectsAttentionWidget({ data, actions, config }: CockpitWidgetProps) {
  const t = useText()
  const now = useNow('minute')
  const isXs = isXsDensity(useWidgetDensity())
  // Spreads each card into a new object, so that the loaded data stays as it is. Since `now` moves
  // on, a card can change its kind and its group while the widget is open, without new data.
  const cards = (data.portfolio?.attentionCards ?? []).map((card) => ({ ...card, kind: kindToday(card, now) }))
  // Waits only while there is no portfolio yet: once there is one, loading again leaves the list
  // in sight. No portfolio and no loading ends in the empty state below.
  if (!data.portfolio && data.tier2Loading) return <WidgetLoadingState label={t('cockpit.widgets.projAttn.loading')} />
  if (!cards.length)
    return (
      <WidgetEmptyState
        icon={CircleCheck}
        tone="positive"
        title={t('cockpit.widgets.projAttn.empty')}
        hint={t('cockpit.widgets.projAttn.emptyHint')}
      />
    )
  // Counts all cards, before the configured limit applies. One overdue card is enough for the
  // danger tone.
  if (isXs)
    return (
      <WidgetBigNumber
        icon={FolderKanban}
        value={cards.length}
        label={t('cockpit.widgets.projAttn.glance')}
        tone={cards.some(({ kind }) => kind === 'overdue') ? 'danger' : 'warning'}
      />
    )

  // Cut before grouping, so that the headings count only the rows in the list, while the eyebrow
  // counts all cards. With 12 cards and a limit of 5, the eyebrow says 12 and the headings add up
  // to 5.
  const shown = cards.slice(0, readWidgetLimit(config, cards.length))
  const isByKind = readConfigOption(config, 'groupMode', ATTENTION_GROUP_MODES, 'kind') === 'kind'
  const groupOf = ({ kind, projectId }: PortfolioAttentionCard) => (isByKind ? kind : projectId)
  // A Map keeps the order in which keys were added, so project groups stand in the order of their
  // first shown card.
  const members = new Map<string, { first: PortfolioAttentionCard; count: number }>()
  for (const card of shown) {
    // The first card of a group is kept to the end: it supplies the kind or the project name for
    // the heading.
    const { first, count } = members.get(groupOf(card)) ?? { first: card, count: 0 }
    members.set(groupOf(card), { first, count: count + 1 })
  }
  const known = isByKind ? ATTENTION_CARD_KINDS.filter((kind) => members.has(kind)) : []
  // A Set drops repeats but keeps first places, so known kinds come first and unknown ones follow.
  // Members found as due_soon, other, overdue become overdue, due_soon, other. Grouped by project,
  // `known` is empty and the order of the Map stands.
  const ids = new Set<string>([...known, ...members.keys()])
  const groups = [...ids].map((id): Group => {
    // Never undefined: each id is a key of `members`, or was kept because `members` has it.
    const { first, count } = members.get(id)!
    const { kind, projectName } = first
    const head = isByKind ? (
      <Head kind={kind} count={count}>
        {textFor(`cockpit.widgets.projAttn.kind.${kind}`, kind)}
      </Head>
    ) : (
      <Head count={count}>{projectName}</Head>
    )
    return { id, head }
  })
  const { openCard, openProject } = actions
  return (
    <>
      <WidgetEyebrow
        icon={FolderKanban}
        hue="amber"
        label={t('cockpit.widgets.projectsAttention')}
        meta={cards.length}
      />
      <div className="-mx-4 -mb-4 min-h-0 flex-1 [--ground:var(--quillon-surface)]">
        <List
          label={t('cockpit.widgets.projectsAttention')}
          place={`projectsAttention ${data.wsBase} ${isByKind}`}
          rows={shown.map((card) => ({ id: card.taskId, card }))}
          groupOf={({ card }) => groupOf(card)}
          groups={groups}
          nameOf={({ card }) => card.title}
          rowHeight={isByKind ? 44 : 32}
          onOpen={({ card: { projectId, taskId } }) => {
            // Both actions are optional. Where single cards can't be opened, the row leads to the
            // project, and without either it does nothing.
            if (openCard) openCard({ projectId, cardId: taskId })
            else openProject?.(projectId)
          }}
          end={<p className="px-4 py-2 text-xs text-faint">{t('cockpit.widgets.projAttn.footnote')}</p>}
        >
          {({ card }) => <AttentionCardRow card={card} showProject={isByKind} now={now} />}
        </List>
      </div>
    </>
  )
}
