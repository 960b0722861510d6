import type { Card, CardPatch } from '../../../api/cards.ts'
import type { CustomField, ProjectLabel } from '../../../api/project-settings.ts'
import type { ProjectMember } from '../../../api/projects.ts'
import type { IsoDate } from '../../../ui/dates/iso-date.ts'

/**
 * What all tiles of a board share. A function that the person has no right to is absent, and so is its control. Each
 * tells of its failure itself.
 */
export interface CardSurroundings {
  members: readonly ProjectMember[]
  labels: readonly ProjectLabel[]
  customFields: readonly CustomField[]
  today: IsoDate
  /** The address of the board, for links to its cards. */
  route: string
  orgSlug: string
  wsSlug: string
  scopeId?: string
  openCard(cardId: string, screen?: 'overview'): void
  /** Rejects. */
  updateCard?: ((cardId: string, changes: CardPatch) => Promise<void>) | undefined
  duplicateCard?: ((card: Card) => Promise<void>) | undefined
  archiveCard?: ((cardId: string) => Promise<void>) | undefined
  deleteCard?: ((cardId: string) => Promise<void>) | undefined
}
