/*
 * Keeps an unseen button on her while she moves and opens a menu around her place. Position events
 * decide whether the button exists and move it, reading the shared fairyPlace. Opening fixes a
 * point inside the window and reads the items once, so the menu stays put while she may move on.
 * Escape, Tab, a press outside, scrolling and choosing all end in close, which announces the
 * closing and hands the focus on.
 */
import { useEffect, useRef, useState, type KeyboardEvent } from 'react'
import { createPortal } from 'react-dom'
import { useNavigate } from 'react-router'
import { useText } from '../../../core/i18n.ts'
import { emitPellEvent } from '../../../core/persona.ts'
import { useEscapeToClose } from '../../../ui/behaviour/escape.ts'
import { PORTAL } from '../../../ui/behaviour/layers.ts'
import { useMediaQuery } from '../../../ui/behaviour/useMediaQuery.ts'
import { fairyPlace } from '../stage/stage.ts'
import { FairyMenuList, FairyMenuPetals } from './FairyMenuShapes.tsx'
import { readMenu, type MenuItem } from './menu-items.ts'
import { useDialogCard } from './useDialogCard.ts'

/**
 * The button is taken to be this many pixels wide and high when it is centred on her.
 */
const BUTTON = 44
const CLOSING_SCROLL = 48

/** Where people go on without her. */
const pageFocus = () =>
  document.querySelector<HTMLElement>('[data-pell-focus]') ??
  document.querySelector<HTMLElement>('[data-pell-modal-card], main')

interface Point {
  x: number
  y: number
}

/** An invisible button on her, which goes where she goes. */
export function FairyOrbMenu({ z = 97 }: { z?: number }) {
  const t = useText()
  const navigate = useNavigate()
  const card = useDialogCard()
  const button = useRef<HTMLButtonElement>(null)
  const menu = useRef<HTMLDivElement>(null)
  const [isHere, setHere] = useState(false)
  const [opened, setOpened] = useState<{ at: Point; items: readonly MenuItem[] }>()
  const isPetals = useMediaQuery('(pointer: fine) and (prefers-reduced-motion: no-preference)')

  // Does nothing when the menu is shut, so callers need not ask first and each opening is
  // announced as closed once. Without an heir the focus returns to her button.
  const close = (heir?: HTMLElement | null) => {
    if (!opened) return
    emitPellEvent('menu', { open: false })
    setOpened(undefined)
    ;(heir ?? button.current)?.focus({ preventScroll: true })
  }
  const open = () => {
    // Keeps a value at least edge away from both ends. With a size of 1000 and an edge of 200, 950
    // becomes 800. With a size of 300 the upper bound of 100 is raised to 200, so every value
    // gives 200.
    const inside = (value: number, size: number, edge: number) =>
      Math.min(Math.max(edge, size - edge), Math.max(edge, value))
    const at = { x: inside(fairyPlace.x, window.innerWidth, 200), y: inside(fairyPlace.y, window.innerHeight, 256) }
    emitPellEvent('menu', { open: true, ...at })
    // The items are a snapshot from the moment of opening; later changes show at the next opening.
    setOpened({ at, items: readMenu((route) => void navigate(route)) })
  }
  useEscapeToClose(opened !== undefined, () => close())

  useEffect(() => {
    const onPosition = ({ detail }: WindowEventMap['quillon:pell-position']) => setHere(!detail.docked)
    const onHidden = () => setHere(false)
    window.addEventListener('quillon:pell-position', onPosition)
    window.addEventListener('quillon:pell-hidden', onHidden)
    return () => {
      window.removeEventListener('quillon:pell-position', onPosition)
      window.removeEventListener('quillon:pell-hidden', onHidden)
    }
  }, [])
  // Moved by hand: she changes her place with every frame.
  useEffect(() => {
    if (!isHere) return
    const follow = () => {
      // While there is no button, a throwaway element takes the writes.
      const { style } = button.current ?? document.createElement('i')
      style.translate = `${Math.round(fairyPlace.x - BUTTON / 2)}px ${Math.round(fairyPlace.y - BUTTON / 2)}px`
      // When she is not interactive, presses go through to what lies below.
      style.pointerEvents = fairyPlace.interactive ? 'auto' : 'none'
    }
    // Places the new button at once, without waiting for the next position event.
    follow()
    window.addEventListener('quillon:pell-position', follow)
    return () => window.removeEventListener('quillon:pell-position', follow)
  }, [isHere])

  // The listeners below are bound once per opening, while close is made anew in each render.
  // Through the ref they reach the latest one.
  const closeNow = useRef(close)
  useEffect(() => {
    closeNow.current = close
  })
  useEffect(() => {
    if (!opened) return
    // The arrow keys move on from the focused item, so the first enabled one gets the focus.
    menu.current?.querySelector<HTMLElement>('[role=menuitem]:not([disabled])')?.focus()
    const from = window.scrollY
    const onDown = ({ target }: PointerEvent) => {
      // Her button lies within data-pell-menu too. Otherwise the press would close the menu and
      // the click after it would open it again.
      if (!(target instanceof Element) || !target.closest('[data-pell-menu]')) closeNow.current()
    }
    // Counts the distance from where the page stood at opening, in either direction, so small
    // scrolls add up only if they lead away.
    const onScroll = () => Math.abs(window.scrollY - from) > CLOSING_SCROLL && closeNow.current()
    // In the capture phase, so that the press is heard even if an element of the page stops it
    // from bubbling.
    window.addEventListener('pointerdown', onDown, true)
    window.addEventListener('scroll', onScroll, { passive: true })
    return () => {
      window.removeEventListener('pointerdown', onDown, true)
      window.removeEventListener('scroll', onScroll)
    }
  }, [opened])

  const onKeyDown = (event: KeyboardEvent) => {
    const step = { ArrowDown: 1, ArrowRight: 1, ArrowUp: -1, ArrowLeft: -1 }[event.key]
    // The default is not prevented: close puts the focus on her button, and the browser moves on
    // from there.
    if (event.key === 'Tab') return close()
    if (!step) return
    event.preventDefault()
    const items = [...(menu.current?.querySelectorAll<HTMLElement>('[role=menuitem]:not([disabled])') ?? [])]
    const at = items.indexOf(document.activeElement as HTMLElement)
    // Wraps at both ends: of four items, one step back from 0 is (0 - 1 + 4) % 4 = 3. With no
    // enabled item the index is NaN and nothing is focused.
    items.at((at + step + items.length) % items.length)?.focus()
  }
  const choose = (item: MenuItem) => {
    // Her button goes with her: the page gets the keyboard back.
    close(item.id === 'silence' ? pageFocus() : undefined)
    // Runs after close, so that an item that moves the focus or leaves the page has the last word.
    item.onChoose?.()
  }
  const Shape = isPetals ? FairyMenuPetals : FairyMenuList
  return createPortal(
    <div {...PORTAL} data-pell-menu="" className="pell-menu" style={{ zIndex: z }}>
      {isHere && (
        <button
          ref={button}
          type="button"
          className="pell-orbe"
          aria-label={t('pell.fairy.menu.open')}
          aria-haspopup="menu"
          aria-expanded={opened !== undefined}
          onClick={() => (opened ? close() : open())}
        />
      )}
      {opened && (
        <div
          ref={menu}
          role="menu"
          tabIndex={-1}
          aria-label={t('pell.fairy.menu.title')}
          className="pell-menu-place"
          style={{ left: opened.at.x, top: opened.at.y }}
          onKeyDown={onKeyDown}
        >
          <Shape items={opened.items} onChoose={choose} />
        </div>
      )}
    </div>,
    card ?? document.body,
  )
}
