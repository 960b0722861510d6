/*
 * Confirms the deletion of a column and, when it still holds cards and the board has other
 * columns, asks which of them takes the cards. The columns are sorted by their order, a neighbour
 * is chosen in advance, and the choice is checked at each render against the columns that remain.
 * The dialog moves and deletes nothing itself: it hands the target's id, or no argument, to
 * onConfirm.
 */
import { Check } from 'lucide-react'
import { useId, useState } from 'react'
import { statusForColumn } from '../../../api/progress-status-rules.ts'
import type { ProgressStatus } from '../../../api/progress-statuses.ts'
import type { ScopeColumn } from '../../../api/project-columns.ts'
import { useText } from '../../../core/i18n.ts'
import { ConfirmDialog } from '../../../ui/ConfirmDialog.tsx'

interface Props {
  column: ScopeColumn
  cardsCount: number
  /** All columns of its board. */
  boardColumns: readonly ScopeColumn[]
  progressStatuses: readonly ProgressStatus[]
  /** Gets the column to which the cards go, if there are any. */
  onConfirm(targetColumnId?: string): unknown
  onCancel(): void
}

/** Asks before a column is deleted, and where its cards go. Give it the column's id as key. */
export function ColumnDeleteDialog({ column, cardsCount, boardColumns, progressStatuses, ...answers }: Props) {
  const t = useText()
  // One id names the radio inputs and prefixes the label, so two such dialogs don't share a radio
  // group.
  const id = useId()
  // toSorted copies, which leaves the caller's array in its order.
  const sorted = boardColumns.toSorted((a, b) => a.order - b.order)
  const at = sorted.findIndex((other) => other.id === column.id)
  const others = sorted.filter((other) => other.id !== column.id)
  // The column before it is preferred, then the one after: of A, B, C, deleting B proposes A, and
  // deleting A proposes B. If the column is missing from the board, at is -1 and sorted[0] is
  // proposed. This runs at mount only, so without a key per column the choice made for an earlier
  // column would stay.
  const [chosenId, choose] = useState(() => (sorted[at - 1] ?? sorted[at + 1] ?? others[0])?.id)
  // Somebody else may have deleted it meanwhile.
  const targetId = others.some((other) => other.id === chosenId) ? chosenId : undefined

  const { name } = column
  // Cards in the only column have nowhere to go: then no choice is shown, the message says so with
  // a text of its own, and onConfirm gets no target.
  const mustMove = cardsCount > 0 && others.length > 0
  const message = mustMove
    ? t('column.deleteWithCards', { name, count: cardsCount })
    : t(cardsCount > 0 ? 'column.deleteLastWithCards' : 'column.deleteEmpty', { name })
  return (
    <ConfirmDialog
      isOpen
      danger
      title={t('column.deleteTitle')}
      message={message}
      confirmLabel={mustMove ? t('column.deleteMoveAndDelete', { count: cardsCount }) : t('common.delete')}
      confirmDisabled={mustMove && !targetId}
      onConfirm={() => (mustMove ? answers.onConfirm(targetId) : answers.onConfirm())}
      onCancel={answers.onCancel}
    >
      {mustMove && (
        <div role="radiogroup" aria-labelledby={`${id}-label`} className="grid gap-0.5">
          <p id={`${id}-label`} className="mb-1 text-xs font-semibold text-muted">
            {t('column.deleteMoveTo')}
          </p>
          {others.map((other) => {
            // Place and length are counted with the doomed column still in, so colour and
            // percentage are those of the board before the deletion. indexOf works because others
            // holds the same objects as sorted.
            const status = statusForColumn(progressStatuses, other, sorted.length, sorted.indexOf(other), sorted)
            const isChosen = other.id === targetId
            const color = other.color ?? status.color
            return (
              <label
                key={other.id}
                className="flex h-8 items-center gap-2 rounded-md px-2 transition hover:bg-hover has-checked:bg-press has-focus-visible:outline-2 has-focus-visible:outline-focus"
              >
                <input
                  type="radio"
                  name={id}
                  className="sr-only"
                  checked={isChosen}
                  onChange={() => choose(other.id)}
                />
                <i
                  aria-hidden
                  className="size-2 shrink-0 rounded-full"
                  style={{ background: color, boxShadow: isChosen ? `0 0 8px ${color}` : undefined }}
                />
                <span className="min-w-0 flex-1 truncate">{other.name}</span>
                <span className="text-2xs text-muted tabular-nums">
                  {t('boardColumn.progress', { percent: status.progress })}
                </span>
                <Check size={14} aria-hidden className={`text-accent-text ${isChosen ? '' : 'invisible'}`} />
              </label>
            )
          })}
        </div>
      )}
    </ConfirmDialog>
  )
}
