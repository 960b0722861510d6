/*
 * Draws one card of the map in the form that its display mode asks for. MindmapCardNode picks a
 * tile from a table, passes it the node's data and the name to show, and adds the handles where
 * edges begin and end. The tiles keep no state of their own: folding goes out through
 * FoldsContext, and the highlight comes in from a store. Mode, highlight and status colour are set
 * on the outer element as attributes and a CSS variable, where the stylesheet can reach them.
 */
import type { NodeProps } from '@xyflow/react'
import {
  CalendarClock,
  Check,
  ChevronsDownUp,
  ChevronsUpDown,
  GitBranch,
  MessageSquare,
  Paperclip,
  SquareCheck,
  TriangleAlert,
  User,
  Waypoints,
} from 'lucide-react'
import { use, type CSSProperties, type ReactNode } from 'react'
import { useText } from '../../../../core/i18n.ts'
import { formatShortDate } from '../../../../ui/format/date-format.ts'
import { formatPercent } from '../../../../ui/format/number-format.ts'
import { isBlockedCard, progressOf } from '../model/stats.ts'
import { CardHandles } from './CardHandles.tsx'
import type { MapNode, MindmapNodeData } from './elements.ts'
import { FoldsContext } from './hanging.ts'
import { useHighlight } from './highlight.ts'
import { cardStatusColor } from './looks.ts'

const Mark = ({
  icon,
  label,
  tone = '',
  children,
}: {
  icon: ReactNode
  /**
   * Becomes the title that appears on hovering; without it the mark has only its icon and content.
   */
  label?: string
  tone?: string
  children?: ReactNode
}) => (
  <span title={label} className={`mindmap-mark ${tone}`}>
    {icon}
    {children}
  </span>
)

/** The first of them; the others are told where it is pointed at. */
const Assignees = ({ names }: { names: readonly string[] }) =>
  names.length > 0 && (
    <Mark icon={<User aria-hidden />} {...(names.length > 1 && { label: names.join(', ') })}>
      {names[0]}
    </Mark>
  )

/**
 * Folds or unfolds the branch below a card. The button is kept out of the tab order, and its
 * nodrag and nopan classes stop a press on it from dragging the card or moving the canvas.
 */
function FoldButton({ data }: { data: MindmapNodeData }) {
  const t = useText()
  const { toggle } = use(FoldsContext)
  const { card, hiddenCount, isCollapsed } = data
  // The count has to be above 0 for an open branch as well, or the button to collapse it would be
  // missing. A count of 0 means that there is nothing to fold.
  if (!hiddenCount) return null
  // A collapsed branch of 5 cards reads +5 on the button, with the count in the label too; an open
  // one has a fixed text.
  const label = isCollapsed ? t('mindmap.expandBranch', { count: hiddenCount }) : t('mindmap.collapseBranch')
  return (
    <button
      type="button"
      tabIndex={-1}
      title={label}
      aria-label={label}
      className="nodrag nopan mindmap-fold"
      onClick={(event) => {
        // Without this the click would go on to the node, and the canvas would open the card as
        // well as fold its branch.
        event.stopPropagation()
        toggle(card.id)
      }}
    >
      {isCollapsed ? <ChevronsUpDown aria-hidden /> : <ChevronsDownUp aria-hidden />}
      {isCollapsed ? `+${hiddenCount}` : t('mindmap.collapseShort')}
    </button>
  )
}

/**
 * The fullest tile, used for roots in the overview and in focus. Marks for blocked, overdue and
 * related cards appear only above 0, while the number of subcards is always shown.
 */
function RootTile({ data, name }: { data: MindmapNodeData; name: string }) {
  const t = useText()
  // Of labelColors only the first four are drawn; with six labels the last two are left out. The
  // colour is the React key there, so colours within one card should differ.
  const { card, columnName, stats, relationCount, labelColors, assigneeNames } = data
  // Counts cover all descendants and not just the direct children. With a total of 0, both the
  // percentage and the progress bar are left out.
  const { descendantCount: total, doneDescendantCount: done } = stats
  // The order decides between states: a card that is done gets the check mark even if
  // isBlockedCard would hold for it too.
  const Icon = card.status === 'done' ? Check : isBlockedCard(card) ? TriangleAlert : SquareCheck
  return (
    <>
      <header>
        <span className="mindmap-badge">
          <Icon aria-hidden />
        </span>
        <div>
          <small>
            {card.number !== null && `#${card.number} · `}
            {columnName || t('mindmap.noStatus')}
          </small>
          <b>{name}</b>
        </div>
      </header>
      <p>
        <Mark icon={<GitBranch aria-hidden />} label={t('mindmap.subcardCount', { count: total })}>
          {total}
        </Mark>
        {total > 0 && (
          <Mark icon={<Check aria-hidden />} label={t('mindmap.progressValue', { done, total })}>
            {formatPercent(progressOf(card, stats))}
          </Mark>
        )}
        {stats.blockedDescendantCount > 0 && (
          <Mark
            icon={<TriangleAlert aria-hidden />}
            label={t('mindmap.blockedCount', { count: stats.blockedDescendantCount })}
            tone="text-rose"
          >
            {stats.blockedDescendantCount}
          </Mark>
        )}
        {stats.overdueDescendantCount > 0 && (
          <Mark
            icon={<CalendarClock aria-hidden />}
            label={t('mindmap.overdueCount', { count: stats.overdueDescendantCount })}
            tone="text-amber"
          >
            {stats.overdueDescendantCount}
          </Mark>
        )}
        {relationCount > 0 && <Mark icon={<Waypoints aria-hidden />}>{relationCount}</Mark>}
        <FoldButton data={data} />
      </p>
      {total > 0 && (
        <div aria-hidden className="mindmap-progress">
          <i style={{ width: `${progressOf(card, stats)}%` }} />
        </div>
      )}
      <p className="mindmap-meta">
        {labelColors.slice(0, 4).map((color) => (
          <i key={color} className="size-2 rounded-full" style={{ background: color }} />
        ))}
        {card.dueDate && <Mark icon={<CalendarClock aria-hidden />}>{formatShortDate(card.dueDate)}</Mark>}
        <Assignees names={assigneeNames} />
        {card.commentCount > 0 && <MessageSquare aria-hidden className="ml-auto" />}
        {card.attachmentCount > 0 && <Paperclip aria-hidden />}
      </p>
    </>
  )
}

/**
 * A one-line tile for the narrow rail. Blocked and overdue descendants shrink to coloured dots
 * without a number, and the percentage is shown even for a root without subcards.
 */
function RailTile({ data, name }: { data: MindmapNodeData; name: string }) {
  const t = useText()
  const { card, stats } = data
  return (
    <div className="mindmap-line">
      <i className="mindmap-dot" />
      <div>
        <b>{name}</b>
        <small>
          {t('mindmap.subcardCount', { count: stats.descendantCount })}
          {stats.blockedDescendantCount > 0 && <i className="mindmap-dot bg-rose!" />}
          {stats.overdueDescendantCount > 0 && <i className="mindmap-dot bg-amber!" />}
        </small>
      </div>
      <small>{formatPercent(progressOf(card, stats))}</small>
    </div>
  )
}

/**
 * Serves both sizes of a card below the root. The fold button stands outside the part that the
 * small size drops, so a small card can still be folded.
 */
function BranchTile({ data, name }: { data: MindmapNodeData; name: string }) {
  const t = useText()
  // Here childCount is shown, which counts direct children, unlike the descendant counts on the
  // root tiles.
  const { card, stats, relationCount, displayMode, assigneeNames } = data
  // The small size leaves out the whole second line: number, depth, assignees and marks.
  const isMini = displayMode === 'branchMini'
  return (
    <div className="mindmap-line">
      <i className="mindmap-dot" />
      <div>
        <b>{name}</b>
        {!isMini && (
          <small className="mindmap-meta">
            <span className="shrink-0">
              {card.number !== null && `#${card.number} · `}
              {t('mindmap.depth', { depth: card.mindmap.depth })}
            </span>
            <Assignees names={assigneeNames} />
            {stats.childCount > 0 && <Mark icon={<GitBranch aria-hidden />}>{stats.childCount}</Mark>}
            {relationCount > 0 && <Waypoints aria-hidden />}
            {card.commentCount > 0 && <MessageSquare aria-hidden />}
            {card.attachmentCount > 0 && <Paperclip aria-hidden />}
          </small>
        )}
      </div>
      <FoldButton data={data} />
    </div>
  )
}

/**
 * The keys have to cover each display mode, since a mode without an entry would give React nothing
 * to render. Modes that share a tile can still look different, as the mode is also written to
 * data-mode.
 */
const TILES = {
  overviewRoot: RootTile,
  focusRoot: RootTile,
  railRoot: RailTile,
  branchChild: BranchTile,
  branchMini: BranchTile,
}

/** One card of the map, as much of it as its place in the tree has room for. */
export function MindmapCardNode({ data }: NodeProps<MapNode>) {
  const t = useText()
  const { card, displayMode, isFocused } = data
  const { id } = card
  // Gives a plain word and not an object, so equal answers compare as equal. A word from here wins
  // over focused in data-state, which is used only when the answer is empty.
  const state = useHighlight(({ path, edge }) => {
    // The chosen edge goes before the path. With an edge from a to b, b is the child and a the
    // parent, even when both also lie on the highlighted path.
    if (edge?.target === id) return 'child'
    if (edge?.source === id) return 'parent'
    return path.has(id) ? 'path' : ''
  })
  // Worked out once and given to both the card and its handles, so the two can't differ in colour.
  const color = cardStatusColor(card)
  const Tile = TILES[displayMode]
  return (
    <div
      data-mode={displayMode}
      data-state={state || (isFocused ? 'focused' : undefined)}
      className="mindmap-card"
      style={{ '--status': color } as CSSProperties}
    >
      <Tile data={data} name={card.title || t('common.untitled')} />
      <CardHandles data={data} color={color} />
    </div>
  )
}
