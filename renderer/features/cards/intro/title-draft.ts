import type { Card } from '../../../api/cards.ts'
import { keepUnsavedText } from '../../../ui/editor/unsaved-text.ts'

/** The title of a card that somebody is writing. */
export const titleDraft = (cardId: string) => `card-title:${cardId}`

/** A new card comes with a made-up title: its maker writes over it as soon as it is opened. */
export const beginTitle = ({ id, title }: Pick<Card, 'id' | 'title'>) =>
  keepUnsavedText(titleDraft(id), { text: title, base: title })
