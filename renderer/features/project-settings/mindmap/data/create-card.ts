import { createCard, createCardInColumn, type Card } from '../../../../api/cards.ts'
import { useProjectAbilities } from '../../../../contexts/project-abilities.ts'
import { useText } from '../../../../core/i18n.ts'
import { useBoardWork, useCardOperations, useProjectData, useScopeData } from '../../../projects/public.ts'

/** Makes a card on the board of the map, in its first column: anywhere else nobody would see it. */
export function useCreateCard(scopeId: string) {
  const t = useText()
  const { orgSlug, wsSlug, projectId } = useProjectData()
  const { createCard: mayCreate } = useProjectAbilities()
  const { columns } = useScopeData()
  const { cardSaved } = useCardOperations()
  const { readPlaces } = useBoardWork()
  if (!mayCreate) return undefined
  return async (): Promise<Card> => {
    const at = [orgSlug, wsSlug, projectId] as const
    const title = t('common.untitled')
    const card = columns[0]
      ? await createCardInColumn(...at, columns[0].id, { title })
      : await createCard(...at, { title, scopeId })
    cardSaved(card)
    await readPlaces(scopeId)
    return card
  }
}
