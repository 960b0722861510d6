import { useEffect, useEffectEvent, useState } from 'react'
import { useText } from '../../../../core/i18n.ts'
import { movesOfOthers } from '../../data/live.ts'
import { useScopeData } from '../../page-context.ts'

/** On a lively board, only how many have moved is told, once it is calm. */
const CALM_MS = 1000

/** Reads out which card somebody else has moved on the open board. */
export function OthersMoves() {
  const t = useText()
  const { columns, placedCards } = useScopeData()
  const [said, setSaid] = useState({ words: '', count: 0 })
  const tell = useEffectEvent((moved: ReadonlyMap<string, string>) => {
    // One that this person has moved on meanwhile is theirs.
    const cards = placedCards.filter(({ id, columnId }) => moved.get(id) === columnId)
    const [card] = cards
    const column = columns.find(({ id }) => id === card?.columnId)
    if (!card || !column) return
    const words =
      cards.length > 1
        ? t('board.movedByOthers', { count: cards.length })
        : t('board.dnd.end', { item: card.title, column: column.name })
    setSaid(({ count }) => ({ words, count: count + 1 }))
  })
  useEffect(() => {
    let timer: ReturnType<typeof setTimeout> | undefined
    const moved = new Map<string, string>()
    const stop = movesOfOthers.subscribe(() => {
      const { cardId, columnId } = movesOfOthers.get()
      moved.set(cardId, columnId)
      clearTimeout(timer)
      timer = setTimeout(() => {
        tell(moved)
        moved.clear()
      }, CALM_MS)
    })
    return () => {
      stop()
      clearTimeout(timer)
    }
  }, [])
  return (
    <p role="status" className="sr-only">
      {/* A new element is read again, even when it says the same. */}
      <span key={said.count}>{said.words}</span>
    </p>
  )
}
