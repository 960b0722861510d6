import type { Document } from '../../../api/documents.ts'
import { keepUnsavedText } from '../../../ui/editor/unsaved-text.ts'

/** Where a title waits that was typed and is not stored. */
export const titleDraft = (id: string) => `document-title:${id}`

/** A document that was just made opens with its title to be written over. */
export const beginTitle = ({ id, title }: Document) => keepUnsavedText(titleDraft(id), { text: title, base: title })
