import type { Card } from '../../../api/cards.ts'
import { getCardDueState } from '../../../ui/dates/due-state.ts'
import { sortedChecklist } from '../logic/checklist.ts'
import { CardTileBody } from './CardTileBody.tsx'
import type { CardSurroundings } from './surroundings.ts'
import { tileClass } from './tile-class.ts'

/** The picture of a tile that follows the pointer while the card is dragged. */
const CardTileCopy = ({ card, around }: { card: Card; around: CardSurroundings }) => (
  <div
    inert
    className={`pointer-events-none scale-102 rotate-2 shadow-float ${tileClass(card, getCardDueState(card, around.today))}`}
  >
    <CardTileBody card={card} items={sortedChecklist(card)} around={around} />
  </div>
)
export default CardTileCopy
