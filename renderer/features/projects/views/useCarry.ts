import { useEffect, useEffectEvent, useLayoutEffect, useRef, useState, type KeyboardEvent } from 'react'
import type { ScopeColumn } from '../../../api/project-columns.ts'
import { useText } from '../../../core/i18n.ts'
import type { PlacedCard } from '../page-context.ts'
import { columnIdOf, columnKey, EMPTY_LANE, type Lanes } from './board/lanes.ts'

/** Where a card, or a whole column, stands while it is carried by keyboard. The board draws it there. */
export interface Carried {
  key: string
  columnId: string
  index: number
}

interface Options {
  columns: readonly ScopeColumn[]
  lanes: Lanes
  nameOf(key: string): string
  say(text: string): void
  /** Absent for who may not move cards. */
  dropCard?: ((cardId: string, place: { columnId: string; index: number }) => void) | undefined
  /** These are for boards: a list has rows, which know their own keys. */
  dropColumn?(columnId: string, index: number): void
  openCard?(cardId: string): void
  /** Gives the focus to another card. */
  goTo?(cardId: string): void
}

const STEPS: Record<string, number> = { ArrowUp: -1, ArrowDown: 1, ArrowLeft: -1, ArrowRight: 1 }
/** They lead to the first card of a column, and to the last. */
const ENDS: Record<string, number> = { Home: 0, End: -1 }
const isSideways = (key: string) => key === 'ArrowLeft' || key === 'ArrowRight'

/**
 * Moves by keyboard, decided on the lists alone: cards that are not drawn have no measures. Space picks up and puts
 * down, arrows move, Escape puts back. Nothing is sent before it is put down. At rest, arrows lead to the next card.
 */
export function useCarry({ columns, lanes, nameOf, say, dropCard, dropColumn, openCard, goTo }: Options) {
  const t = useText()
  const [carried, setCarried] = useState<Carried | null>(null)
  /** Read at once: a key that is held down repeats faster than the board is drawn. */
  const now = useRef<Carried | null>(null)
  const carry = (next: Carried | null) => {
    now.current = next
    setCarried(next)
  }
  const cancel = (key: string) => {
    say(t('board.dnd.cancel', { item: nameOf(key) }))
    carry(null)
  }

  const pickUp = (key: string) => {
    const columnId = columnIdOf(key)
    const at = columnId
      ? columns.findIndex(({ id }) => id === columnId)
      : columns.findIndex(({ id }) => lanes.get(id)?.some((card) => card.id === key))
    const column = columns[at]
    if (!column) return
    const index = columnId ? at : lanes.get(column.id)!.findIndex(({ id }) => id === key)
    carry({ key, columnId: column.id, index })
    say(t('board.dnd.start', { item: nameOf(key) }))
  }
  const putDown = ({ key, columnId, index }: Carried) => {
    const column = columnIdOf(key) ? columns[index]!.id : columnId
    say(t('board.dnd.end', { item: nameOf(key), column: nameOf(columnKey(column)) }))
    if (columnIdOf(key)) dropColumn?.(columnId, index)
    else dropCard?.(key, { columnId, index })
    // The board draws the new order in a moment: until then it stays where it is.
    setTimeout(() => carry(null))
  }
  const move = (from: Carried, pressed: string) => {
    const step = STEPS[pressed]!
    const item = nameOf(from.key)
    if (columnIdOf(from.key)) {
      const column = columns[from.index + step]
      if (!column || !isSideways(pressed)) return
      carry({ ...from, index: from.index + step })
      return say(t('board.dnd.over', { item, column: column.name }))
    }
    const at = columns.findIndex(({ id }) => id === from.columnId)
    const column = isSideways(pressed) ? columns[at + step] : columns[at]
    if (!column) return
    const others = lanes.get(column.id)!.filter(({ id }) => id !== from.key).length
    const index = isSideways(pressed) ? Math.min(from.index, others) : from.index + step
    if (index < 0 || index > others) return
    carry({ ...from, columnId: column.id, index })
    say(t('board.dnd.place', { item, column: column.name, place: index + 1, total: others + 1 }))
  }

  /** The next card up or down, or the one beside it in the next column that has any. */
  const neighbourOf = (key: string, pressed: string) => {
    const step = STEPS[pressed]!
    const at = columns.findIndex(({ id }) => lanes.get(id)?.some((card) => card.id === key))
    const lane = laneOf(lanes, columns[at]?.id ?? '')
    if (Object.hasOwn(ENDS, pressed)) return lane.at(ENDS[pressed]!)
    const index = lane.findIndex(({ id }) => id === key)
    if (!isSideways(pressed)) return lane[index + step]
    const beyond = step > 0 ? columns.slice(at + 1) : columns.slice(0, at).toReversed()
    const next = beyond.map(({ id }) => laneOf(lanes, id)).find(({ length }) => length > 0)
    return next?.[Math.min(index, next.length - 1)]
  }
  /** Answers whether the key means something while nothing is carried. */
  const rest = (key: string, { key: pressed, repeat }: KeyboardEvent) => {
    const isCard = columnIdOf(key) === undefined
    if (isCard && goTo && (Object.hasOwn(STEPS, pressed) || Object.hasOwn(ENDS, pressed))) {
      const next = neighbourOf(key, pressed)
      if (next) goTo(next.id)
      return true
    }
    if (repeat || (pressed !== ' ' && pressed !== 'Enter')) return false
    // Who may not move it can only open it.
    if (isCard && openCard && (pressed === 'Enter' || !dropCard)) openCard(key)
    else if (!isCard || dropCard) pickUp(key)
    return true
  }

  const onKeyDown = (event: KeyboardEvent<HTMLElement>) => {
    // What stands inside a card keeps its own keys.
    const key = event.currentTarget.dataset['drag']
    if (event.target !== event.currentTarget || !key) return
    const from = now.current
    const picks = event.key === ' ' || event.key === 'Enter'
    if (from && !picks && event.key !== 'Tab' && event.key !== 'Escape' && !Object.hasOwn(STEPS, event.key)) return
    if (!from && !rest(key, event)) return
    event.preventDefault()
    event.stopPropagation()
    if (!from) return
    if (event.key === 'Escape') cancel(from.key)
    else if (picks || event.key === 'Tab') putDown(from)
    else move(from, event.key)
  }

  // A card that changes its column is drawn anew: it gets the focus back.
  const inHand = useRef<string>(undefined)
  useLayoutEffect(() => {
    const key = carried?.key ?? inHand.current
    inHand.current = carried?.key
    const element = key && document.querySelector<HTMLElement>(`[data-drag="${CSS.escape(key)}"]`)
    if (!element) return
    element.focus({ preventScroll: true })
    element.closest('[data-column]')?.scrollIntoView({ block: 'nearest', inline: 'nearest' })
  }, [carried])
  const leave = useEffectEvent(() => {
    if (now.current) cancel(now.current.key)
  })
  /** Somebody has deleted the card out of the person's hands. */
  const isGone =
    carried !== null &&
    !columnIdOf(carried.key) &&
    ![...lanes.values()].some((cards) => cards.some(({ id }) => id === carried.key))
  const letGo = useEffectEvent(() => {
    say(t('api.error.cardGone'))
    carry(null)
  })
  useEffect(() => {
    if (!isGone) return
    const timer = setTimeout(() => letGo())
    return () => clearTimeout(timer)
  }, [isGone])
  const isCarrying = carried !== null
  useEffect(() => {
    if (!isCarrying) return
    const listener = () => leave()
    window.addEventListener('pointerdown', listener)
    return () => window.removeEventListener('pointerdown', listener)
  }, [isCarrying])
  return { carried, onKeyDown }
}

/** A column's cards as they are drawn while one is carried: without it, or with it at its new place. */
export function laneWhileCarrying(
  lane: readonly PlacedCard[],
  columnId: string,
  carried: Carried | null,
  card: PlacedCard | undefined,
): readonly PlacedCard[] {
  if (!carried || !card || (carried.columnId !== columnId && !lane.includes(card))) return lane
  const others = lane.filter((other) => other !== card)
  return carried.columnId === columnId ? others.toSpliced(carried.index, 0, card) : others
}

export function columnsWhileCarrying(columns: readonly ScopeColumn[], carried: Carried | null): readonly ScopeColumn[] {
  const column = carried && columns.find(({ id }) => columnKey(id) === carried.key)
  return column ? columns.filter((other) => other !== column).toSpliced(carried.index, 0, column) : columns
}

export const laneOf = (lanes: Lanes, columnId: string) => lanes.get(columnId) ?? EMPTY_LANE
