import type { Card } from '../../../../api/cards.ts'
import type { ScopeColumn } from '../../../../api/project-columns.ts'
import type { ProjectMember } from '../../../../api/projects.ts'
import type { ScopeTask } from '../../../../api/scopes.ts'
import { PRIORITY_WEIGHTS } from '../../../../ui/cards/priority.ts'
import { displayName, type Assignable } from '../../../../ui/people/assignees.ts'
import type { Sort } from '../../../../ui/rows/Table.tsx'
import { tasksInColumn } from '../../logic/placements.ts'
import type { PlacedCard } from '../../page-context.ts'

export type Members = ReadonlyMap<string, ProjectMember>

/** Older cards name a single person, who counts as long as the list is empty. */
export function assigneesOf({ assignees, assigneeId }: Pick<Card, 'assignees' | 'assigneeId'>, members: Members) {
  if (assignees.length) return assignees as readonly Assignable[]
  const member = assigneeId && members.get(assigneeId)
  return member ? [member] : []
}

/** The assignees after somebody was chosen as the first of them; the empty id stands for nobody. */
export function withFirstAssignee(ids: readonly string[], chosenId: string): string[] {
  if (!chosenId) return []
  const others = ids.includes(chosenId) ? ids.filter((id) => id !== chosenId) : ids.slice(1)
  return [chosenId, ...others]
}

const names = new Intl.Collator('fr')
const asText = (one: string, other: string) => (one < other ? -1 : Number(one > other))
const dayOf = ({ dueDate }: PlacedCard) => dueDate ?? ''

type Compare = (one: PlacedCard, other: PlacedCard) => number

function comparisonOf(by: string, columns: readonly ScopeColumn[], members: Members): Compare {
  switch (by) {
    case 'title':
      return (one, other) => names.compare(one.title, other.title)
    case 'priority': {
      const weightOf = ({ priority }: PlacedCard) => (priority ? PRIORITY_WEIGHTS[priority] : 0)
      return (one, other) => weightOf(one) - weightOf(other)
    }
    case 'dueDate':
      // Without a date: after the last one.
      return (one, other) => Number(!dayOf(one)) - Number(!dayOf(other)) || asText(dayOf(one), dayOf(other))
    case 'assignee': {
      const known = new Map<PlacedCard, string>()
      const peopleOf = (card: PlacedCard) => {
        const people =
          known.get(card) ??
          assigneesOf(card, members)
            .map((person) => displayName(person) || person.userId)
            .join(', ')
        known.set(card, people)
        return people
      }
      return (one, other) => names.compare(peopleOf(one), peopleOf(other))
    }
    case 'updatedAt':
      return (one, other) => asText(one.updatedAt, other.updatedAt)
    default: {
      const orders = new Map(columns.map(({ id, order }) => [id, order]))
      const orderOf = ({ columnId }: PlacedCard) => orders.get(columnId) ?? 0
      return (one, other) => orderOf(one) - orderOf(other) || one.order - other.order
    }
  }
}

export function sortCards(
  cards: readonly PlacedCard[],
  { by, isDown }: Sort,
  columns: readonly ScopeColumn[],
  members: Members,
): readonly PlacedCard[] {
  const compare = comparisonOf(by, columns, members)
  return cards.toSorted((one, other) => (isDown ? -compare(one, other) : compare(one, other)))
}

/** Whether the rows stand status by status. One card without a known status would have no place there. */
export function isByStatus(cards: readonly PlacedCard[], { by }: Sort, columns: readonly ScopeColumn[]): boolean {
  const known = new Set(columns.map(({ id }) => id))
  return by === 'column' && columns.length > 0 && cards.every(({ columnId }) => known.has(columnId))
}

/** Beside which card of a status another one comes to stand, as the list shows them. */
export interface Beside {
  columnId: string
  /** None in an empty status. */
  cardId: string | null
  isBelow: boolean
}

/**
 * The place in a status, counted without the moved card. Filters may hide some of its cards, and with the last status
 * first each status stands upside down.
 */
export function computeListDropIndex(
  scopeTasks: readonly ScopeTask[],
  movedId: string,
  { columnId, cardId, isBelow }: Beside,
  isDown: boolean,
): number {
  // Where a search hides all cards of a status, it looks empty.
  if (cardId === null) return 0
  const others = tasksInColumn(scopeTasks, columnId, movedId)
  const at = others.findIndex(({ taskId }) => taskId === cardId)
  return at < 0 ? others.length : at + Number(isBelow !== isDown)
}

/** Chosen cards as they are listed, then those in folded groups. */
export const inListOrder = (chosen: ReadonlySet<string>, listed: readonly PlacedCard[]): string[] => {
  const seen = listed.filter(({ id }) => chosen.has(id)).map(({ id }) => id)
  return [...new Set([...seen, ...chosen])]
}
