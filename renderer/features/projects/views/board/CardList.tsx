import {
  Suspense,
  useEffectEvent,
  useLayoutEffect,
  useRef,
  useState,
  type FocusEvent,
  type KeyboardEvent,
  type ReactNode,
} from 'react'
import { useText } from '../../../../core/i18n.ts'
import { fadeIn } from '../../../../ui/behaviour/fade-in.ts'
import { isInPortal } from '../../../../ui/behaviour/layers.ts'
import { rovingFocus } from '../../../../ui/behaviour/roving.ts'
import { Skeleton } from '../../../../ui/Skeleton.tsx'
import { useDrawn } from '../../../../ui/rows/useDrawn.ts'
import { usePointed } from '../../../../ui/rows/usePointed.ts'
import { hasKeyboardFocus } from '../../../../ui/behaviour/tab-stops.ts'
import { useLater } from '../../../../ui/behaviour/useLater.ts'
import { useMediaQuery } from '../../../../ui/behaviour/useMediaQuery.ts'
import type { CardSurroundings } from '../../../cards/public.ts'
import type { PlacedCard } from '../../page-context.ts'
import { BoardCard } from './BoardCard.tsx'
import { guessTileHeight } from './tile-height.ts'
import { useSteadyList } from './useSteadyList.ts'

interface CardListProps {
  /** Names the column: who comes back to the board finds it where they left it. */
  place: string
  cards: readonly PlacedCard[]
  around: CardSurroundings
  canMove: boolean
  /** The card whose detail is open. */
  openId: string | null
  /** What happens in this column alone, each named by the card's id. */
  draggedId: string | null
  overId: string | null
  carriedId: string | null
  settlingId: string | null
  /** The keyboard goes to it. */
  wanted: { id: string } | null
  onKeyDown(event: KeyboardEvent<HTMLElement>): void
}

const GAP = 8
/** Cards that are drawn ahead of a turning wheel. */
const AHEAD = 4
/** For which there is a place while the tiles load. */
const FIRST_SHOWN = 5
const CARD = '[data-card]'
const idAt = (element: Element) => element.closest<HTMLElement>(CARD)?.dataset['card']
/** While a card hangs on the pointer, those below it offer nothing. */
const pointedAt = (element: Element) => (element.closest('[data-board="dragging"]') ? undefined : idAt(element))

const SETTLE: Keyframe[] = [{ scale: 1.02, boxShadow: 'var(--quillon-shadow-float)' }, {}]
const SETTLE_MS = 280

/** How high the columns were the last time: with it, the right cards are drawn before there is anything to measure. */
let lastHeight = window.innerHeight
/** How high each card was. A board that is opened again needn't be laid out twice. */
const cardHeights = new Map<string, number>()
/** How far down each column was. */
const offsets = new Map<string, number>()

/** Each is followed once: the card may change its column while the person writes elsewhere. */
const followed = new WeakSet<object>()

/** The cards in sight, and those that somebody has in hand wherever the list scrolls. */
function Cards({ place, cards, ...props }: CardListProps) {
  const t = useText()
  const { around, canMove, openId, draggedId, overId, carriedId, settlingId, wanted, onKeyDown } = props
  const body = useRef<HTMLDivElement>(null)
  const [focused, setFocused] = useState<{ id: string; byKey: boolean } | null>(null)
  /** Tab comes to the card where the keyboard was the last time, or to the first one. */
  const [lastId, setLastId] = useState<string | null>(null)
  const [openedAt] = useState(() => offsets.get(place) ?? 0)
  const getScroller = () => body.current!.parentElement!
  const [pointedId, onPointer] = usePointed(getScroller, body, pointedAt, CARD)
  const isTouched = useMediaQuery('(hover: none)')
  const ahead = useLater() ? AHEAD : 0

  const indexOf = new Map(cards.map(({ id }, index) => [id, index]))
  const at = (id: string | null | undefined) => indexOf.get(id ?? '') ?? -1
  const stopAt = Math.max(0, at(lastId))
  const inHand = [at(draggedId), at(carriedId), at(focused?.id), at(wanted?.id), stopAt].filter(
    (index) => index >= 0 && index < cards.length,
  )
  const { virtualizer, drawn, height } = useDrawn({
    count: cards.length,
    getScrollElement: () => body.current && getScroller(),
    getItemKey: (index) => cards[index]!.id,
    estimateSize: (index) => cardHeights.get(cards[index]!.id) ?? guessTileHeight(cards[index]!),
    around({ startIndex, endIndex }) {
      const first = Math.max(0, startIndex - ahead)
      const last = Math.min(cards.length - 1, endIndex + ahead)
      const shown = Array.from({ length: last - first + 1 }, (_, index) => first + index)
      return [...new Set([...shown, ...inHand])].toSorted((a, b) => a - b)
    },
    gap: GAP,
    initialHeight: lastHeight,
    ...(openedAt > 0 && { initialOffset: openedAt }),
  })
  useSteadyList({ getScroller, virtualizer, drawn, cards, isPaused: draggedId !== null || settlingId !== null })

  const carriedAt = at(carriedId)
  useLayoutEffect(() => {
    if (carriedAt >= 0) virtualizer.scrollToIndex(carriedAt, { align: 'auto' })
  }, [carriedAt, virtualizer])
  const tileOf = (id: string) => body.current?.querySelector<HTMLElement>(`[data-card="${CSS.escape(id)}"] [data-drag]`)
  const goTo = useEffectEvent((id: string) => {
    virtualizer.scrollToIndex(at(id), { align: 'auto' })
    tileOf(id)?.focus({ preventScroll: true })
    body.current?.closest('[data-column]')?.scrollIntoView({ block: 'nearest', inline: 'nearest' })
  })
  useLayoutEffect(() => {
    if (!wanted || followed.has(wanted)) return
    followed.add(wanted)
    goTo(wanted.id)
  }, [wanted])
  const isSettling = at(settlingId) >= 0
  useLayoutEffect(() => {
    const tile = isSettling && body.current?.querySelector(`[data-card="${CSS.escape(settlingId!)}"] > *`)
    if (tile && !matchMedia('(prefers-reduced-motion: reduce)').matches) tile.animate(SETTLE, SETTLE_MS)
  }, [isSettling, settlingId])
  useLayoutEffect(() => {
    if (openedAt > 0) body.current!.parentElement!.scrollTo({ top: openedAt })
  }, [openedAt])
  useLayoutEffect(() => {
    // What was seen before is there at once.
    if (!virtualizer.getVirtualItems().some(({ key }) => cardHeights.has(key))) fadeIn(body.current)
    lastHeight = body.current!.parentElement!.clientHeight
    return () => {
      for (const [id, height] of virtualizer.itemSizeCache) cardHeights.set(id, height)
      offsets.set(place, virtualizer.scrollOffset ?? 0)
    }
  }, [virtualizer, place])

  // Whoever archives one card after the other by keyboard goes on with the next.
  const focusedAt = useRef(-1)
  useLayoutEffect(() => {
    if (!focused?.byKey) return
    if (at(focused.id) >= 0) focusedAt.current = at(focused.id)
    else if (focusedAt.current >= 0 && document.activeElement === document.body) {
      const next = cards[Math.min(focusedAt.current, cards.length - 1)]
      focusedAt.current = -1
      // It may only have changed its column, or be back in the one that it came from.
      const moved = document.querySelector<HTMLElement>(`[data-drag="${CSS.escape(focused.id)}"]`)
      const tile = moved ?? (next && tileOf(next.id))
      tile?.focus({ preventScroll: true })
    }
  })

  const onFocus = ({ target }: FocusEvent<HTMLElement>) => {
    // A dialog that a card has opened keeps its card.
    const id = idAt(target)
    if (!id) return
    setFocused({ id, byKey: hasKeyboardFocus(target) })
    setLastId(id)
  }
  const onBlur = ({ currentTarget, target, relatedTarget }: FocusEvent<HTMLElement>) => {
    // The button of a dialog that is busy loses the focus to nobody.
    if (!currentTarget.contains(target)) return
    if (!currentTarget.contains(relatedTarget) && !isInPortal(relatedTarget)) setFocused(null)
  }
  const [untitled, roleName] = [t('common.untitled'), t('board.dnd.role')]
  const isInFocus = (id: string) => focused?.byKey === true && focused.id === id
  return (
    <div ref={body} className="relative" style={{ height }} onFocus={onFocus} onBlur={onBlur} {...onPointer}>
      {drawn.map(({ index, start }) => {
        const card = cards[index]!
        const { id } = card
        // A card that is dragged down lands below the one under the pointer.
        const line =
          id !== overId || id === draggedId ? '' : at(draggedId) >= 0 && at(draggedId) < index ? 'below' : 'above'
        return (
          <div
            key={id}
            ref={virtualizer.measureElement}
            data-index={index}
            data-card={id}
            data-line={line || undefined}
            {...rovingFocus}
            className="absolute inset-x-0 before:absolute before:inset-x-0 before:h-0.5 before:rounded-full data-line:before:bg-accent data-[line=above]:before:-top-1.25 data-[line=below]:before:-bottom-1.25"
            style={{ top: start }}
          >
            <BoardCard
              card={card}
              around={around}
              canMove={canMove}
              name={card.title || untitled}
              roleName={roleName}
              isOpen={id === openId}
              isStop={index === stopAt}
              hasFocus={focused?.id === id}
              hasTools={isTouched || id === pointedId || isInFocus(id)}
              look={id === draggedId ? 'dragged' : id === carriedId ? 'carried' : 'resting'}
              onKeyDown={onKeyDown}
            />
          </div>
        )
      })}
    </div>
  )
}

interface Props extends CardListProps {
  /** Something that can be dropped here is over it. */
  isOver: boolean
  /** The board has to be scrolled to see it: its cards come after the others. */
  isBeyond: boolean
  /** Below the last card. */
  children: ReactNode
}

/** The part of a column that scrolls. */
export function CardList({ isOver, isBeyond, children, ...list }: Props) {
  const t = useText()
  const isLater = useLater()
  return (
    <div
      data-lane
      className={`relative -mr-2.5 -ml-1 min-h-0 flex-1 scroll-py-2 overflow-y-auto rounded-lg bg-floor px-1 pt-2 pb-4 [overflow-anchor:none] [scrollbar-gutter:stable] ${isOver ? 'bg-surface' : ''}`}
    >
      {list.cards.length === 0 && !isOver && (
        <p className="mb-2 rounded-lg border border-dashed border-line-strong px-3 py-5 text-center text-xs text-faint">
          {t('boardColumn.dropHere')}
        </p>
      )}
      {/* The tiles load apart. Waiting further up would hide the list that they ask for its size. */}
      <Suspense
        fallback={list.cards.slice(0, FIRST_SHOWN).map((card) => (
          <Skeleton key={card.id} className="mb-2 rounded-lg!" style={{ height: guessTileHeight(card) }} />
        ))}
      >
        {(isLater || !isBeyond) && <Cards {...list} />}
      </Suspense>
      {children}
    </div>
  )
}
