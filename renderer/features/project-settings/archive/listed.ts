import type { Card } from '../../../api/cards.ts'
import type { ProjectLabel } from '../../../api/project-settings.ts'

export const ARCHIVED_CARDS_PAGE_SIZE = 50

export interface Listed {
  cards: readonly Card[]
  total: number
}

export const withPage = ({ cards }: Listed, more: readonly Card[], total: number): Listed => ({
  cards: [...cards, ...more.filter(({ id }) => !cards.some((known) => known.id === id))],
  total,
})

export const without = (listed: Listed, cardId: string): Listed =>
  listed.cards.some(({ id }) => id === cardId)
    ? { cards: listed.cards.filter(({ id }) => id !== cardId), total: Math.max(0, listed.total - 1) }
    : listed

/** The page in which the list ends: what was restored since has moved the others up. */
export const nextPage = ({ cards }: Listed) => Math.floor(cards.length / ARCHIVED_CARDS_PAGE_SIZE) + 1

/** What the loaded cards say to a search, until the cloud has answered it. */
export function matching(cards: readonly Card[], labels: readonly ProjectLabel[], typed: string): readonly Card[] {
  const wanted = typed.trim().toLowerCase()
  if (!wanted) return cards
  return cards.filter(({ title, description, assignees, labelIds }) =>
    [
      title,
      description,
      ...assignees.flatMap(({ name, email }) => [name, email]),
      ...labels.flatMap(({ id, name }) => (labelIds.includes(id) ? [name] : [])),
    ]
      .join(' ')
      .toLowerCase()
      .includes(wanted),
  )
}
