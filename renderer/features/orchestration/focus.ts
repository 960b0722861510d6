import { useEffect, useEffectEvent, useRef, useState, type RefObject } from 'react'

const nextFrame = (act: () => void) => void requestAnimationFrame(() => requestAnimationFrame(act))

/** Nobody has moved the focus since: it is where it was, or what had it is gone. */
const isStill = (before: Element | null) =>
  !document.activeElement || document.activeElement === document.body || document.activeElement === before

const isSeen = (element: HTMLElement | null | undefined): element is HTMLElement =>
  Boolean(element?.isConnected && element.checkVisibility() && !element.matches(':disabled'))

/** Moves the focus there, unless the person has moved it since `before` had it. */
export function arriveAt(
  find: () => HTMLElement | null | undefined,
  before: Element | null,
  place?: HTMLElement | null,
) {
  nextFrame(() => {
    const target = find()
    if (!isSeen(target) || (!isStill(before) && document.activeElement !== target)) return
    const around = place ?? target
    around.scrollIntoView({ block: 'nearest' })
    target.focus({ preventScroll: true })
  })
}

/** Marks what can get the focus after something has changed. */
export const FOCUS = { title: 'title', attention: 'attention', newRun: 'new-run', objective: 'objective' } as const
type Place = keyof typeof FOCUS | { cardId: string }

const selectorOf = (place: Place) =>
  typeof place === 'string'
    ? `[data-orchestration-focus="${FOCUS[place]}"]`
    : `[data-orchestration-card="${CSS.escape(place.cardId)}"]`

/**
 * Where the focus goes once the view shows what an action changed: to its title when that place is gone. The person goes
 * first: whoever has moved on meanwhile keeps their place.
 */
export function useFocusAfterwards(view: RefObject<HTMLElement | null>) {
  const [wish, setWish] = useState<{ place: Place; before: Element | null } | null>(null)
  useEffect(() => {
    if (!wish) return
    const find = (place: Place) => view.current?.querySelector<HTMLElement>(selectorOf(place))
    arriveAt(() => {
      const target = find(wish.place)
      return isSeen(target) ? target : find('title')
    }, wish.before)
  }, [view, wish])
  return (place: Place, before = document.activeElement) => setWish({ place, before })
}

/** Gives the focus back to what opened a card, once that is closed. */
export function useFocusBack(isOpen: boolean, toTitle: () => void) {
  const opener = useRef<Element>(null)
  const goBack = useEffectEvent(() => {
    const { current } = opener
    opener.current = null
    if (current instanceof HTMLElement && isSeen(current)) arriveAt(() => current, null)
    else toTitle()
  })
  useEffect(() => {
    if (!isOpen && opener.current) goBack()
  }, [isOpen])
  return () => {
    opener.current = document.activeElement
  }
}
