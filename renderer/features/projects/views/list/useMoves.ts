/*
 * Lets cards be moved by dragging and by keyboard, and brings both to the same form: a Beside,
 * which says next to which card the moved one comes to stand. From that `place` computes the index
 * among all cards of the status and calls moveCard. Folded groups take no part, neither as source
 * nor as target.
 */
import { useEffect, useState, type RefObject } from 'react'
import { useText } from '../../../../core/i18n.ts'
import { useCardOperations, useScopeData } from '../../page-context.ts'
import { useCarry } from '../useCarry.ts'
import { columnIdOf } from '../board/lanes.ts'
import { computeListDropIndex, type Beside } from './order.ts'
import type { StatusGroup } from './useListed.ts'
import { useRowDrag, type RowName } from './useRowDrag.tsx'

interface Options {
  list: RefObject<HTMLElement | null>
  groups: readonly StatusGroup[]
  /** The last status stands first. */
  isDown: boolean
}

/** Beside which card one comes to stand as the `index`th of the others. Null where it is alone: it stands there already. */
function besideAt({ column, cards }: StatusGroup, cardId: string, index: number): Beside | null {
  const others = cards.filter(({ id }) => id !== cardId)
  // An empty status passes this test and yields a Beside with a null cardId.
  if (cards.length > 0 && others.length === 0) return null
  // With b and c as the others, index 1 means above c, while 2 finds nothing and means below c.
  const next = others[index]
  return { columnId: column.id, cardId: (next ?? others.at(-1))?.id ?? null, isBelow: !next }
}

/** Moves cards within their status and to another one, with mouse and keyboard. */
export function useMoves({ list, groups, isDown }: Options) {
  const t = useText()
  const { columns, placedCards, scopeTasks } = useScopeData()
  const { moveCard } = useCardOperations()
  const [spoken, say] = useState('')
  const open = groups.filter(({ isOpen }) => isOpen)
  const groupOf = (cardId: string) => open.find(({ cards }) => cards.some(({ id }) => id === cardId))

  // The index is counted in scopeTasks and not in the shown cards, since a filter may hide some.
  // Without moveCard nothing happens.
  const place = (cardId: string, to: Beside) =>
    void moveCard?.(cardId, to.columnId, computeListDropIndex(scopeTasks, cardId, to, isDown))

  const placeOn = (cardId: string, row: RowName): Beside | null => {
    // Over the foot of a group the card goes to its end as shown; Infinity is past any index.
    if ('columnId' in row) {
      const group = open.find(({ column }) => column.id === row.columnId)
      return group ? besideAt(group, cardId, Infinity) : null
    }
    const group = groupOf(row.cardId)
    if (!group || row.cardId === cardId) return null
    const at = (wanted: string) => group.cards.findIndex(({ id }) => id === wanted)
    // In a, b, c, dragging a onto c gives 0 < 2, so below c; c onto a goes above it. A card from
    // another status gives -1 and lands above the row.
    const from = at(cardId)
    // Within its status a card that goes down pushes the others up.
    return { columnId: group.column.id, cardId: row.cardId, isBelow: from >= 0 && from < at(row.cardId) }
  }
  const drag = useRowDrag({ list, placeOn, onDrop: place })

  const nameOf = (key: string) => {
    // A key may name a column or a card, so the column is tried first.
    const columnId = columnIdOf(key)
    if (columnId) return columns.find(({ id }) => id === columnId)?.name ?? ''
    return placedCards.find(({ id }) => id === key)?.title?.trim() || t('common.untitled')
  }
  const { carried, onKeyDown } = useCarry({
    columns: open.map(({ column }) => column),
    lanes: new Map(open.map(({ column, cards }) => [column.id, cards])),
    nameOf,
    say,
    dropCard(cardId, { columnId, index }) {
      // Expects the column to be one of the open groups, which are the ones handed to useCarry.
      const to = besideAt(
        open.find(({ column }) => column.id === columnId)!,
        cardId,
        index,
      )
      // Null means the card is alone in its status and stays where it is.
      if (to) place(cardId, to)
    },
  })
  // Keeps the carried row in view as it changes place; 'nearest' leaves the list still while the
  // row is already visible.
  useEffect(() => {
    if (!carried) return
    const card = list.current?.querySelector(`[data-card="${CSS.escape(carried.key)}"]`)
    card?.closest('.quillon-row')?.scrollIntoView({ block: 'nearest' })
  }, [carried, list])
  return { drag, carried, onKeyDown, spoken }
}
