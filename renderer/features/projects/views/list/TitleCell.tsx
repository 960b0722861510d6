/*
 * Draws the first cell of a card's row: the coloured edge, the button for subtasks, the title or
 * its rename input, the badges and the label bars. It keeps no state, so whether the card is
 * unfolded or being renamed comes from the caller, and clicks and commits go back there.
 */
import { ChevronRight } from 'lucide-react'
import type { ProjectLabel } from '../../../../api/project-settings.ts'
import { InlineRenameInput } from '../../../../shell/tree/InlineRenameInput.tsx'
import { DependencyWaitBadge } from '../../../../ui/cards/DependencyWaitBadge.tsx'
import type { CardDueState } from '../../../../ui/dates/due-state.ts'
import { Tooltip } from '../../../../ui/Tooltip.tsx'
import { CardAttentionPill } from '../../../../ui/cards/CardAttentionPill.tsx'
import type { PlacedCard } from '../../page-context.ts'

const MOST_LABELS = 3

/** The colours of a card's labels. */
function LabelBars({ labels }: { labels: readonly ProjectLabel[] }) {
  // Five labels give three bars and +2. With two labels this is -1, and no figure is drawn.
  const more = labels.length - MOST_LABELS
  return (
    <span className="flex shrink-0 items-center gap-1">
      {labels.slice(0, MOST_LABELS).map(({ id, name, color }) => (
        <i key={id} title={name} className="h-1 w-4 rounded-full" style={{ background: color }} />
      ))}
      {more > 0 && <span className="text-2xs text-faint">+{more}</span>}
    </span>
  )
}

/** Along the row's edge: what makes this card urgent, and which one is unfolded. */
function edgeOf({ cardAttentionState }: PlacedCard, due: CardDueState, isUnfolded: boolean) {
  // The order decides which colour wins. An unfolded card that is blocked and due soon gets the
  // error colour, while the same card folded skips these two tests and shows the warning of its
  // due day.
  if (isUnfolded && cardAttentionState === 'blocked') return 'bg-error'
  if (isUnfolded && cardAttentionState === 'needs_input') return 'bg-warning'
  if (due) return due === 'overdue' ? 'bg-error' : 'bg-warning'
  // False for a folded card with nothing pressing, and then no edge is drawn at all.
  return isUnfolded && 'bg-accent'
}

interface Props {
  card: PlacedCard
  labels: readonly ProjectLabel[]
  due: CardDueState
  /** What the button is called that unfolds the subtasks. */
  unfoldLabel: string
  isUnfolded: boolean
  onUnfold(): void
  isRenamed: boolean
  onRename(title: string): Promise<boolean>
  onRenameEnd(): void
}

/**
 * The button for subtasks sits in the left padding through its negative margin, so titles line up
 * with or without it. The badges have a huge shrink factor and give up their width long before the
 * title does. The two rename callbacks are gathered in rename.
 */
export function TitleCell({ card, labels, due, unfoldLabel, isUnfolded, onUnfold, isRenamed, ...rename }: Props) {
  const { id, title, labelIds, subtaskCount, dependencyState, cardAttentionState, pendingApprovalCount } = card
  const edge = edgeOf(card, due, isUnfolded)
  // Keeps the order of the labels passed in, not that of the card's ids, and drops ids that match
  // no label.
  const own = labelIds.length > 0 ? labels.filter((label) => labelIds.includes(label.id)) : []
  return (
    <div data-card={id} className="flex items-center gap-2 pl-6">
      {edge && <i aria-hidden className={`absolute inset-y-0 left-0 w-0.5 ${edge}`} />}
      {subtaskCount > 0 && (
        <button
          type="button"
          aria-label={unfoldLabel}
          aria-expanded={isUnfolded}
          className="-ml-6 grid h-7 w-4 shrink-0 place-items-center rounded-xs text-faint hover:text-ink"
          onClick={onUnfold}
        >
          <ChevronRight size={14} aria-hidden className={`transition-transform ${isUnfolded ? 'rotate-90' : ''}`} />
        </button>
      )}
      {isRenamed ? (
        <InlineRenameInput name={title} onCommit={rename.onRename} onEnd={rename.onRenameEnd} />
      ) : (
        <Tooltip text={title} onlyWhenTruncated delay={500} className="flex min-w-24">
          <span data-title className="truncate">
            {title}
          </span>
        </Tooltip>
      )}
      {dependencyState.isBlocked && (
        <span className="flex min-w-7 shrink-[99999] overflow-hidden">
          <DependencyWaitBadge card={card} compact />
        </span>
      )}
      {(cardAttentionState !== 'none' || pendingApprovalCount > 0) && (
        <span className="max-w-48 min-w-8 shrink-[99999]">
          <CardAttentionPill card={card} />
        </span>
      )}
      {own.length > 0 && <LabelBars labels={own} />}
    </div>
  )
}
