/*
 * Gives a function that makes an untitled card on the map's board, or undefined to those who may
 * not create cards. The card is made through `makeOnce`, then its title is begun, it is reported
 * as saved, and the places of the board are read again before the caller gets it.
 */
import { createCard, createCardInColumn, listCardsPage, type Card } from '../../../../api/cards.ts'
import { useProjectAbilities } from '../../../../contexts/project-abilities.ts'
import { useText } from '../../../../core/i18n.ts'
import { makeOnce } from '../../../../ui/forms/made-once.ts'
import { beginTitle } from '../../../cards/public.ts'
import { useBoardWork, useCardOperations, useProjectData, useScopeData } from '../../../projects/public.ts'

/** Makes a card on the board of the map, in its first column: anywhere else nobody would see it. */
export function useCreateCard(scopeId: string) {
  const t = useText()
  const { orgSlug, wsSlug, projectId } = useProjectData()
  const { createCard: mayCreate } = useProjectAbilities()
  const { columns } = useScopeData()
  const { cardSaved } = useCardOperations()
  const { readPlaces } = useBoardWork()
  // Stands after the hooks, which must run in the same order on every render.
  if (!mayCreate) return undefined
  return async (): Promise<Card> => {
    const at = [orgSlug, wsSlug, projectId] as const
    const title = t('common.untitled')
    const [column] = columns
    // Without a column there is no id to create in, so the board is named instead.
    const make = () =>
      column ? createCardInColumn(...at, column.id, { title }) : createCard(...at, { title, scopeId })
    const card = await makeOnce(['card of the map', ...at, scopeId], make, {
      list: async () => (await listCardsPage(...at, { search: title })).data,
      isIt: (one) => one.title === title,
    })
    beginTitle(card)
    cardSaved(card)
    await readPlaces(scopeId)
    return card
  }
}
