import { useEffect, useRef, type MouseEvent } from 'react'
import type { PlacedCard } from '../../page-context.ts'

/** How long a click on a title waits for a second one. */
const DOUBLE_CLICK_MS = 160

const titleAt = (event: MouseEvent) => (event.target as Element).closest('[data-title]')

/** A double click on a title renames the card; a single one opens it, as everywhere in its row. */
export function useTitleClicks(open: (cardId: string) => void, rename: ((cardId: string) => void) | undefined) {
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined)
  const isOnTitle = useRef(false)
  useEffect(() => () => clearTimeout(timer.current), [])
  return {
    onClickCapture(event: MouseEvent) {
      isOnTitle.current = titleAt(event) !== null
    },
    onDoubleClick(event: MouseEvent) {
      const cardId = titleAt(event)?.closest<HTMLElement>('[data-card]')?.dataset['card']
      if (!cardId || !rename) return
      clearTimeout(timer.current)
      rename(cardId)
    },
    openRow({ id }: PlacedCard, how: 'by key' | 'by click') {
      clearTimeout(timer.current)
      if (how === 'by click' && isOnTitle.current && rename) timer.current = setTimeout(() => open(id), DOUBLE_CLICK_MS)
      else open(id)
    },
  }
}
