/*
 * Holds how the list is sorted and which statuses are folded, and derives from that the cards in
 * display order. The cards are sorted first and then dealt into groups, so each group inherits the
 * order; when they can't be grouped, the sorted cards are the list. A separate function redraws
 * the groups during a keyboard move without touching this state.
 */
import { useState } from 'react'
import type { ScopeColumn } from '../../../../api/project-columns.ts'
import type { Ids } from '../../../../ui/rows/choice.ts'
import type { Sort } from '../../../../ui/rows/Table.tsx'
import { useProjectData, useScopeData, type PlacedCard } from '../../page-context.ts'
import type { Carried } from '../useCarry.ts'
import { isByStatus, sortCards } from './order.ts'

export interface StatusGroup {
  column: ScopeColumn
  cards: readonly PlacedCard[]
  isOpen: boolean
}

/** The shown cards in their order, status by status as long as they are sorted by it. */
export function useListed() {
  const { members: people } = useProjectData()
  const { columns, shownCards } = useScopeData()
  const [sort, setSort] = useState<Sort>({ by: 'column', isDown: false })
  // Holds the folded ones, so a status that appears later starts open.
  const [foldedIds, setFolded] = useState<Ids>(new Set())

  const members = new Map(people.map((member) => [member.userId, member]))
  const sorted = sortCards(shownCards, sort, columns, members)
  const isGrouped = isByStatus(shownCards, sort, columns)
  // Grouping waits for isByStatus, because groupsOf expects a known column for each card.
  const groups = isGrouped ? groupsOf(sorted, columns, sort.isDown, foldedIds) : null
  return {
    members,
    sort,
    setSort,
    groups,
    sorted,
    /** In sight, from top to bottom. */
    listed: groups ? groups.flatMap(({ cards, isOpen }) => (isOpen ? cards : [])) : sorted,
    fold(columnId: string, isOpen: boolean) {
      // A fresh set, as React would skip the render if the same one came back.
      const next = new Set(foldedIds)
      if (isOpen) next.delete(columnId)
      else next.add(columnId)
      setFolded(next)
    },
  }
}

function groupsOf(
  sorted: readonly PlacedCard[],
  columns: readonly ScopeColumn[],
  isDown: boolean,
  foldedIds: Ids,
): StatusGroup[] {
  // Starts with an empty list for each column, so statuses without cards get a group as well.
  const members = new Map<string, PlacedCard[]>(columns.map(({ id }) => [id, []]))
  for (const card of sorted) members.get(card.columnId)!.push(card)
  const groups = columns.map((column) => ({
    column,
    cards: members.get(column.id)!,
    isOpen: !foldedIds.has(column.id),
  }))
  // Only the groups are turned here; the cards within them already came reversed from the sort.
  return isDown ? groups.toReversed() : groups
}

/** The groups as they are drawn while a card is carried by keyboard: with it at its new place. */
export function groupsWhileCarrying(groups: readonly StatusGroup[], carried: Carried | null): readonly StatusGroup[] {
  // If the carried card is in none of the groups, they are returned untouched.
  const card = carried && groups.flatMap(({ cards }) => cards).find(({ id }) => id === carried.key)
  if (!card) return groups
  return groups.map((group) => {
    const others = group.cards.filter((other) => other !== card)
    // Groups that don't hold the card keep their identity.
    if (group.column.id !== carried.columnId)
      return others.length < group.cards.length ? { ...group, cards: others } : group
    // The index counts without the card: a carried to 1 in a, b, c gives b, a, c.
    return { ...group, cards: others.toSpliced(carried.index, 0, { ...card, columnId: carried.columnId }) }
  })
}
