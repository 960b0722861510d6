import { createContext, use } from 'react'
import type { CardAttachment } from '../../../api/card-attachments.ts'
import type { Card, CardPatch, ChecklistItem } from '../../../api/cards.ts'
import type { CardDocumentsByLevel } from '../../../api/documents.ts'
import type { MediaAsset } from '../../../api/media.ts'
import type { CardMissionOptions } from '../../../api/missions.ts'
import type { CustomField, ProjectLabel } from '../../../api/project-settings.ts'
import type { ProjectMember } from '../../../api/projects.ts'
import type { TextKey } from '../../../core/texts.ts'
import type { ChecklistChange } from '../logic/checklist.ts'

/** What a card is made of. Each can be a panel of its own over the card. */
export const CARD_ITEMS = [
  'checklist',
  'subtasks',
  'customFields',
  'dependencies',
  'documents',
  'attachments',
  'activity',
  'assignee',
  'dates',
  'priority',
  'labels',
] as const
export type CardItem = (typeof CARD_ITEMS)[number]

/** The project around a card, whichever screen has opened it. */
export interface CardProject {
  orgSlug: string
  wsSlug: string
  projectId: string
  /** The board on which the card was opened. */
  scopeId: string | null
  members: readonly ProjectMember[]
  labels: readonly ProjectLabel[]
  customFields: readonly CustomField[]
  /** Every top-level card of the project that is not archived. */
  cards: readonly Card[]
}

/** The steps inside a card. Changes show at once; a failure has been told when they go back. */
export interface CardChecklist {
  /** In their order. */
  items: readonly ChecklistItem[]
  /** What is typed for the next step. It comes back when the step could not be saved. */
  newTitle: string
  setNewTitle(title: string): void
  /** Adds what is typed. */
  add(): void
  setDone(id: string, done: boolean): void
  rename(id: string, title: string): void
  remove(id: string): void
  /** Several at once, to the list as it is when they are sent. Rejects, after the failure has been told. */
  change(make: ChecklistChange): Promise<void>
}

export interface CardFiles {
  /** Newest first. */
  attachments: readonly CardAttachment[]
  mediaAssets: readonly MediaAsset[]
  isLoading: boolean
  isUploading: boolean
  /** Why the last load, upload or removal failed. */
  error: string | null
  retry(): void
  /** One after the other, behind those on their way. False when one could not be stored. */
  upload?(files: readonly File[]): Promise<boolean>
  remove?(attachmentId: string): Promise<void>
}

export interface CardDocumentsState {
  /** By the level that they come from; null while they load, and when that failed. */
  byLevel: CardDocumentsByLevel | null
  isLoading: boolean
  error: string | null
  /** After a document was linked, taken off or reviewed. */
  reload(): Promise<void>
}

/** An agent's work on a card. */
export interface CardMission {
  status: 'queued' | 'running' | null
  /** The run that goes on, or the last one. */
  runId: string | null
  /** Settles when the agent is done, or waits for its turn. Tells of a failure itself, as `cancel` does. */
  run?(options?: CardMissionOptions): Promise<void>
  cancel?(): Promise<void>
}

/** An open card, for everything inside its panel. A subtask over its card has one of its own. */
export interface CardDetail {
  /** With this person's own changes that are still being saved. */
  card: Card
  /** Where it stands on the board from which it was opened. */
  columnName: string | null
  project: CardProject
  /** Without a right its controls are not there; without `edit` values are shown as text. */
  can: { edit: boolean; comment: boolean; attach: boolean; removeAttachments: boolean; runAgents: boolean }
  /**
   * Shows lists and choices at once. Rejects, after the failure has been told in the given words: callers show no second
   * message, unless they ask for none with null.
   */
  save(changes: CardPatch, failure?: TextKey | null): Promise<void>
  /**
   * For what is typed: sent at once, and not shown before. Leaves a conflict of descriptions to the caller, and every
   * failure whose words are null.
   */
  saveText(
    changes: Pick<CardPatch, 'title' | 'description' | 'baseDescription'>,
    failure?: TextKey | null,
  ): Promise<Card>
  /** The roadmap has given the card another deliverable, which no save of the card tells of. */
  deliverableLinked(deliverableId: string | null): void
  checklist: CardChecklist
  files: CardFiles
  documents: CardDocumentsState
  mission: CardMission
  /** Over this panel: a subtask, or another card of the project. */
  openCard(card: Card): void
  /** Over this panel, and by itself. */
  openItem(item: CardItem): void
  /** What waits for somebody, over this panel. */
  openAttention(attentionId?: string): void
  /** The item that fills this panel; null in the card's own panel. */
  item: CardItem | null
}

export const CardDetailContext = createContext<CardDetail | null>(null)

export function useCardDetail(): CardDetail {
  const detail = use(CardDetailContext)
  if (!detail) throw new Error('useCardDetail must be used inside the panel of a card')
  return detail
}
