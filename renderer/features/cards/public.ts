import { lazy } from 'react'
import { withTexts } from '../../core/features.ts'
import { lend } from '../../core/lend.ts'

export { CardAttentionPill } from '../../ui/cards/CardAttentionPill.tsx'
/** For what other features put into the slots of an open card. */
export { useArchivedMeanwhile } from './data/archived-meanwhile.ts'
export { isImageAttachment, useAttachmentImage } from './data/attachment-image.ts'
export { useCardComments } from './data/comments.ts'
export { saveWithSteps } from './data/lasting-steps.ts'
export { useCardStructure, type StructureApplyPayload } from './data/structure.ts'
export { useSubtasks } from './data/subtasks.ts'
export { takeCardAway } from './data/take-away.ts'
export {
  keptUntilStored,
  patchOf,
  unsentChanges,
  type UnsentChange,
  type UnsentMove,
  type UnsentPatch,
} from './data/unsent-changes.ts'
export { useCardDetail } from './data/card-context.ts'
export type { CardDetail, CardItem, CardMission, CardProject } from './data/card-context.ts'
export { beginTitle } from './intro/title-draft.ts'
export { cardDocumentHref } from './logic/documents.ts'
export { stepsToReplace } from './logic/structure.ts'
export { restOfPatches } from './logic/unsent-patch.ts'
export { normalizeCardDescription, normalizeIfStructured, splitInlineHeadings } from './logic/description.ts'
export type { CardSurroundings } from './tile/surroundings.ts'

/** An open card with its panels, for a screen that has the card and its project. */
export const CardDetailHost = lend('cards', () => import('./detail/CardDetailHost.tsx'))
export const CardMenu = lend('cards', async () => ({ default: (await import('./tile/CardMenu.tsx')).CardMenu }))
export const loadCardTile = withTexts('cards', () => import('./tile/CardTile.tsx'))
export const CardTile = lazy(loadCardTile)
export const CardTileCopy = lend('cards', () => import('./tile/CardTileCopy.tsx'))
/** The same for any other screen: it needs to know the ids alone. */
export const RemoteCardPanel = lend('cards', () => import('./detail/RemoteCardPanel.tsx'))
/** A picture of the open card, as large as the window allows. */
export const CardImageDialog = lend('cards', async () => ({
  default: (await import('./sections/ImageDialog.tsx')).ImageDialog,
}))
