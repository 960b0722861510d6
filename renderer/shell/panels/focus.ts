import { useEffect, useEffectEvent, useRef, type RefObject } from 'react'
import { keepFocus } from '../../ui/behaviour/dialog-focus.ts'
import { focusHeirOf } from '../../ui/behaviour/focus-heir.ts'
import { isTabStop, tabStops } from '../../ui/behaviour/tab-stops.ts'

const HOST = '[data-testid="stacked-panel-container"]'
const OVERLAY_PANEL = '[data-testid="stacked-panel"][aria-modal="true"]'
const PORTAL = '[data-quillon-portal="true"], [data-beside-panels]'

/** Several hosts can be open: the panel that comes last in the document covers the others and has the keyboard. */
export const topmostPanel = () => [...document.querySelectorAll<HTMLElement>(OVERLAY_PANEL)].at(-1) ?? null

const focusQuietly = (element: HTMLElement | null | undefined) => element?.focus({ preventScroll: true })

interface Memory {
  /** What had the focus last inside the panel. */
  last: HTMLElement | null
  /** What the panel opened elsewhere in the document. */
  portals: Set<Element>
}

/** Keeps the focus in the top panel of a host, and in what it opens, and gives it back when the panel comes back. */
export function usePanelFocus(host: RefObject<HTMLElement | null>, topKey: string | null, keys: readonly string[]) {
  const memories = useRef(new Map<string, Memory>())
  const previous = useRef<HTMLElement | null>(null)
  /** What had the focus before the first panel opened, and who gets it if that is gone by then. */
  const opener = useRef<{ element: Element | null; heir: ReturnType<typeof focusHeirOf> } | null>(null)
  /** How the focus is about to move. */
  const move = useRef<'pointer' | 'forward' | 'back' | null>(null)

  const topPanel = () => host.current?.querySelector<HTMLElement>(OVERLAY_PANEL) ?? null
  const memoryOf = (key: string): Memory => {
    const memory = memories.current.get(key) ?? { last: null, portals: new Set() }
    memories.current.set(key, memory)
    return memory
  }
  const isInOwnPortal = (element: Element | null) =>
    element !== null && topKey !== null && [...memoryOf(topKey).portals].some((portal) => portal.contains(element))

  const restore = (panel: HTMLElement) => {
    const last = topKey === null ? null : memoryOf(topKey).last
    focusQuietly(last && panel.contains(last) && isTabStop(last) ? last : panel)
  }

  /** A card that was archived in its panel may have left the board by now, or leaves it in a moment. */
  const giveFocusBack = (panel: HTMLElement) => {
    const next = topmostPanel() ?? opener.current?.element
    if (next instanceof HTMLElement && next.isConnected && next !== document.body) {
      focusQuietly(next)
      if (next === opener.current?.element) opener.current.heir.watch()
      return
    }
    // Still sliding out, it would hold on to the focus and take it along.
    if (panel.contains(document.activeElement)) (document.activeElement as HTMLElement).blur()
    opener.current?.heir.inherit()
  }

  const follow = useEffectEvent(() => {
    for (const key of memories.current.keys()) if (!keys.includes(key)) memories.current.delete(key)
    const panel = topPanel()
    const before = previous.current
    previous.current = panel
    const active = document.activeElement
    if (!before && panel) opener.current = { element: active, heir: focusHeirOf(active) }
    if (!panel) {
      if (before && (active === document.body || before.contains(active))) giveFocusBack(before)
    } else if (panel === topmostPanel() && !panel.contains(active) && !isInOwnPortal(active)) {
      restore(panel)
    }
  })
  useEffect(() => follow(), [topKey, keys.length])
  // A screen may drop the whole host with its open panel.
  const leave = useEffectEvent(() => {
    const panel = previous.current
    previous.current = null
    if (panel && document.activeElement === document.body) giveFocusBack(panel)
  })
  useEffect(() => () => leave(), [])

  const onFocus = useEffectEvent((target: Element) => {
    const panel = topPanel()
    const by = move.current
    move.current = null
    if (!panel || topKey === null || panel !== topmostPanel()) return
    const memory = memoryOf(topKey)
    if (panel.contains(target)) {
      memory.last = target as HTMLElement
      return
    }
    const portal = target.closest(PORTAL)
    if (portal && !portal.matches(HOST)) return void memory.portals.add(portal)
    // Whoever presses something beside the panel means it.
    if (by === 'pointer') return
    const inside = tabStops(panel)
    if (by) focusQuietly((by === 'back' ? inside.at(-1) : inside[0]) ?? panel)
    else restore(panel)
  })

  const onTab = useEffectEvent((event: KeyboardEvent) => {
    const panel = topPanel()
    if (event.key !== 'Tab' || event.defaultPrevented || event.isComposing || panel !== topmostPanel()) return
    const active = document.activeElement
    if (!panel || isInOwnPortal(active)) return
    const inside = tabStops(panel)
    const isOutside = active === panel || !panel.contains(active)
    const edge = event.shiftKey ? inside[0] : inside.at(-1)
    if (inside.length > 0 && !isOutside && active !== edge) return
    event.preventDefault()
    focusQuietly((event.shiftKey ? inside.at(-1) : inside[0]) ?? panel)
  })

  const keep = useEffectEvent(() => {
    const panel = topPanel()
    return panel ? keepFocus(panel) : undefined
  })
  useEffect(() => keep(), [topKey])

  const isOpen = topKey !== null
  useEffect(() => {
    if (!isOpen) return
    const listening = new AbortController()
    const options = { signal: listening.signal }
    const early = { ...options, capture: true }
    document.addEventListener('pointerdown', () => (move.current = 'pointer'), early)
    document.addEventListener(
      'keydown',
      ({ key, shiftKey }) => (move.current = key === 'Tab' ? (shiftKey ? 'back' : 'forward') : null),
      early,
    )
    document.addEventListener('focusin', ({ target }) => onFocus(target as Element), options)
    document.addEventListener('keydown', (event) => onTab(event), options)
    return () => listening.abort()
  }, [isOpen])

  return { isInOwnPortal }
}
