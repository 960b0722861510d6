/*
 * Draws the unfolded subtasks of a card as grid rows on the table's own tracks, so that each cell
 * stands under its column. The title is built here, and the other cells come from the columns
 * passed in. No state is kept: ticking and opening go back to the caller.
 */
import type { ReactNode } from 'react'
import type { Subtask } from '../../../../api/cards.ts'
import { Checkbox } from '../../../../ui/Checkbox.tsx'
import { fadeIn } from '../../../../ui/behaviour/fade-in.ts'
import type { Column } from '../../../../ui/rows/Table.tsx'
import type { Unfolded } from './useUnfolded.ts'

/**
 * Sets the height of each row and is also what CardTable multiplies to reserve the room, so the
 * two agree. The h-9 of BRANCH is the same 36 pixels and has to change with it.
 */
export const SUBTASK_HEIGHT = 36

/** Leads from the card above to its subtask. */
const BRANCH =
  'relative h-9 w-4 shrink-0 before:absolute before:left-2 before:border-l before:border-line-strong after:absolute after:top-1/2 after:left-2 after:w-2 after:border-t after:border-line-strong'

interface Props extends Pick<Unfolded, 'subtasks' | 'error' | 'tick'> {
  /** What the table shows of a card beside its title. */
  columns: readonly Column<Subtask>[]
  /**
   * Puts an empty cell first where the table has its marks; without it the cells would slip one
   * track to the left.
   */
  hasMark: boolean
  isLeaving: boolean
  onOpen(subtask: Subtask): void
}

/** The subtasks of a card, below its row and in the same columns. */
export function SubtaskRows({ subtasks, error, tick, columns, hasMark, isLeaving, onOpen }: Props) {
  // Subtasks that are already there win over an error, which is shown only when there is nothing
  // else to draw.
  if (error && !subtasks.length)
    return (
      <p role="alert" className="pl-12 text-xs text-error">
        {error}
      </p>
    )
  const last = subtasks.at(-1)
  // The button's after layer reaches beyond its text, so a click beside the title opens the
  // subtask too. The checkbox is lifted with z-1 to stay above that layer. The branch line of the
  // last subtask stops at half height, where it turns to the title.
  const titleOf = (subtask: Subtask): ReactNode => {
    const isDone = subtask.status === 'done'
    return (
      <span className="flex items-center gap-2">
        <span aria-hidden className={`${BRANCH} ${subtask === last ? 'before:h-1/2' : 'before:h-full'}`} />
        {tick && (
          <Checkbox
            checked={isDone}
            variant="success"
            size="xs"
            ariaLabel={subtask.title}
            className="z-1"
            onChange={(next) => tick(subtask, next)}
          />
        )}
        <button
          type="button"
          className={`truncate -outline-offset-2 after:absolute after:inset-0 ${isDone ? 'text-faint line-through' : ''}`}
          onClick={() => onOpen(subtask)}
        >
          {subtask.title}
        </button>
      </span>
    )
  }
  // The negative margin pulls the block out by 16 pixels on each side, and the extra 32 in the
  // width make up for both.
  return (
    <div ref={fadeIn} className={`-mx-4 w-[calc(100%+32px)] bg-surface ${isLeaving ? 'animate-fade-out' : ''}`}>
      {subtasks.map((subtask) => (
        <div
          key={subtask.id}
          className="relative grid items-center border-b border-line hover:bg-hover"
          style={{ height: SUBTASK_HEIGHT, gridTemplateColumns: 'var(--tracks)' }}
        >
          {hasMark && <span />}
          <div className="quillon-cell">{titleOf(subtask)}</div>
          {columns.map(({ id, atEnd, cell }) => (
            <div key={id} className="quillon-cell" data-end={atEnd}>
              {cell(subtask)}
            </div>
          ))}
        </div>
      ))}
    </div>
  )
}
