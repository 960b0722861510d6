import { isCardThere } from '../../../api/cards.ts'
import { changeOnce, sendAgainIfLost } from '../../../ui/forms/change-once.ts'

type Place = Parameters<typeof isCardThere>[0]
type Known = Parameters<typeof isCardThere>[1]

/** Archives or deletes a card. After a failure, too, it is gone when the cloud no longer lists it. */
export const takeCardAway = (at: Place, card: Known, work: () => Promise<unknown>, archived?: 'all') =>
  changeOnce(() => sendAgainIfLost(work), {
    read: () => isCardThere(at, card, archived),
    isDone: (isThere) => !isThere,
  })
