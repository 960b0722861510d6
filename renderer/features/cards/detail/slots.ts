import type { CardAiStructure } from '../../../api/card-structure.ts'
import type { CardDetailScreen } from '../logic/screens.ts'

/** The steps in which AI structures a card. */
export type StructureScreen = Extract<CardDetailScreen, 'context' | 'refinement' | 'result'>

/** Where the structuring of a card goes on. */
export function getStructureScreen(structure: CardAiStructure | null): StructureScreen {
  if (structure?.status === 'proposal') return 'result'
  return structure?.status === 'refining' || structure?.status === 'ready_for_proposal' ? 'refinement' : 'context'
}

declare module '../../../core/features.ts' {
  /** These read the card itself with `useCardDetail` of `public.ts`. */
  interface Slots {
    /** The talk on a card, and what agents did. Stays while other screens of the card are shown. */
    cardActivity: {
      /** The start of a workflow stands open above it. */
      isLaunchOpen: boolean
      onLaunchClose(): void
      onWriteDescription?(): void
      onOpenAttention(attentionId?: string): void
    }
    /** What the workflow of a card starts with, below the choice of it. Comes anew with another workflow. */
    cardWorkflow: object
    cardStructure: { screen: StructureScreen; onShow(screen: CardDetailScreen): void }
    /** What waits for somebody on a card, in a panel over it. */
    cardAttention: { attentionId: string | null; onClose(): void }
  }
}
