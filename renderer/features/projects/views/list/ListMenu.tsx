/*
 * Opens the card menu for one row at a given point and hands it the card with its surroundings.
 * Label changes run through an optimistic value, while other changes use save directly.
 */
import type { CardPatch } from '../../../../api/cards.ts'
import { buildCardReference } from '../../../../ui/references/references.ts'
import { useSerializedOptimisticValue } from '../../../../ui/behaviour/useSerializedOptimisticValue.ts'
import { CardMenu } from '../../../cards/public.ts'
import type { PlacedCard } from '../../page-context.ts'
import { useCardSurroundings } from '../useCardSurroundings.ts'

interface Props {
  card: PlacedCard
  point: { x: number; y: number }
  onRename: (() => void) | undefined
  onDelete: (() => void) | undefined
  onClose(): void
}

/** What can be done with the card of a row. */
export function ListMenu({ card, point, onRename, onDelete, onClose }: Props) {
  const around = useCardSurroundings()
  const { updateCard } = around
  // Answers true or false and does not reject, so a failed update reaches the menu as a plain
  // result.
  const save = async (changes: CardPatch) => {
    try {
      await updateCard?.(card.id, changes)
      return true
    } catch {
      // The page has told of it.
      return false
    }
  }
  // These ids replace the card's own in what the menu gets, so a changed label shows there before
  // the card itself is updated.
  const [labelIds, changeLabels] = useSerializedOptimisticValue(card.labelIds, (ids) => save({ labelIds: ids }))
  return (
    <CardMenu
      card={{ ...card, labelIds }}
      around={around}
      point={point}
      reference={buildCardReference(card, around)}
      save={updateCard && save}
      changeLabels={changeLabels}
      rename={onRename}
      askToDelete={onDelete}
      onClose={onClose}
    />
  )
}
