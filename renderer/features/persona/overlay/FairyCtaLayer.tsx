/*
 * Puts an animated glass panel inside a button of the page when a touch event on the window names
 * an element, and takes it off shortly after the leave event. The event detail goes through dress,
 * which measures the button and appends a host span to it; the layer keeps the result in state,
 * and the panel is drawn into that host through a portal. Host and classes are changed by hand
 * outside React, so each dress needs its undress, also on unmount.
 */
import { useEffect, useRef, useState, type CSSProperties } from 'react'
import { createPortal } from 'react-dom'
import { FairyPanelAura, FairyPanelFrame, FairyPanelThread } from './FairyPanel.tsx'
import { FAIRY_CTA_LOOK, type FairyPanelState } from './looks.ts'
import { roundedPath } from './paths.ts'
import { useFairyPanelAnimation } from './useFairyPanelAnimation.ts'

const PRESSED = 'button, a[href]'
/**
 * After it appears the panel animates this long by itself; later only while the pointer or the
 * focus is on the button.
 */
const FRESH_MS = 5600
/**
 * The time between marking the panel with data-part and taking it off. A touch within it cancels
 * the removal.
 */
const LEAVING_MS = 420
const LEAST = 8
const MOST_HEIGHT = 396
const STATES = ['normal', 'survol'] as const

interface Dressed {
  host: HTMLElement
  target: HTMLElement
  path: string
  box: readonly [number, number]
  style: CSSProperties
}

/** An element of its own in the button: the page may change its words, and take the element with them, at any time. */
function dress(detail: { el?: unknown; x?: unknown; y?: unknown }): Dressed | undefined {
  const { el, x, y } = detail
  // The detail comes typed as unknown, so nothing is changed in the page until element and point
  // are checked.
  if (!(el instanceof HTMLElement) || typeof x !== 'number' || typeof y !== 'number') return undefined
  // The element itself if it can be pressed, otherwise the first button or link in it, otherwise
  // the element after all.
  const target = el.matches(PRESSED) ? el : (el.querySelector<HTMLElement>(PRESSED) ?? el)
  const { left, top, width, height } = target.getBoundingClientRect()
  if (width < LEAST || height < LEAST || height > MOST_HEIGHT || width > window.innerWidth) return undefined
  const { borderTopLeftRadius, borderTopWidth, position } = getComputedStyle(target)
  const host = document.createElement('span')
  host.className = 'pell-cta-habillage'
  host.setAttribute('aria-hidden', 'true')
  target.append(host)
  target.classList.add('pell-cta-habille', ...(position === 'static' ? ['pell-cta-hote'] : []))
  // The touch point as a percentage of one side, kept between 8 and 92. With a side of 200 and its
  // middle at 100, a touch at 0 gives -50, held at -42, so 8%.
  const towards = (from: number, middle: number, size: number) =>
    50 + Math.min(42, Math.max(-42, ((from - middle) / size) * 100))
  const [cx, cy] = [left + width / 2, top + height / 2]
  // The angle points from the touch to the middle, with 0deg upwards and 90deg to the right, as
  // CSS counts it. A touch level with the middle and right of it gives -90, which the added 360
  // turns into 270.
  const style = {
    '--pell-sens': `${((Math.atan2(cx - x, y - cy) * 180) / Math.PI + 360) % 360}deg`,
    '--pell-bord': borderTopWidth,
    '--pell-x': `${towards(x, cx, width)}%`,
    '--pell-y': `${towards(y, cy, height)}%`,
    '--pell-eclat': '#818cf8',
    '--pell-portee': `${Math.hypot(width, height) * 1.14}px`,
  } as CSSProperties
  const radius = Number.parseFloat(borderTopLeftRadius) || 0
  return { host, target, box: [width, height], path: roundedPath(width, height, radius, [width, height]), style }
}

function undress({ host, target }: Dressed) {
  host.remove()
  target.classList.remove('pell-cta-habille', 'pell-cta-hote')
}

function Dress({ dressed: { host, target, path, box, style }, isLeaving }: { dressed: Dressed; isLeaving: boolean }) {
  const [state, setState] = useState<FairyPanelState>('normal')
  const [isFresh, setFresh] = useState(true)
  const root = useRef<HTMLSpanElement>(null)
  // Both states are drawn at once and data-actif names the current one; the animation rests when
  // the panel is neither fresh nor hovered.
  useFairyPanelAnimation(root, FAIRY_CTA_LOOK, isFresh || state === 'survol')
  useEffect(() => {
    const timer = setTimeout(() => setFresh(false), FRESH_MS)
    // One signal takes all four listeners off the target together.
    const ended = new AbortController()
    const hear = (names: string[], next: FairyPanelState) => {
      for (const name of names) target.addEventListener(name, () => setState(next), { signal: ended.signal })
    }
    hear(['pointerenter', 'focus'], 'survol')
    hear(['pointerleave', 'blur'], 'normal')
    return () => {
      clearTimeout(timer)
      ended.abort()
    }
  }, [target])
  return createPortal(
    <span
      ref={root}
      className="pell-cta-couche"
      style={style}
      data-actif={state}
      data-frais={isFresh || undefined}
      data-part={isLeaving || undefined}
    >
      {STATES.map((etatId) => (
        <span key={etatId} className="pell-cta-etat" data-pour={etatId}>
          <FairyPanelAura i={0} q={FAIRY_CTA_LOOK[etatId]} etatId={etatId} chemin={path} boite={box} />
          <FairyPanelFrame i={0} q={FAIRY_CTA_LOOK[etatId]} etatId={etatId} chemin={path} boite={box} />
          <FairyPanelThread i={0} q={FAIRY_CTA_LOOK[etatId]} etatId={etatId} chemin={path} boite={box} />
        </span>
      ))}
    </span>,
    host,
  )
}

/** Dresses the button that she touches, for as long as she stands by it. */
export function FairyCtaLayer() {
  const [dressed, setDressed] = useState<Dressed>()
  const [isLeaving, setLeaving] = useState(false)
  useEffect(() => {
    // The same value as the state, held where the handlers can read it: the effect runs once, so
    // they would otherwise see only the state of the first render.
    let worn: Dressed | undefined
    let timer: ReturnType<typeof setTimeout> | undefined
    const take = (next: Dressed | undefined) => {
      clearTimeout(timer)
      setLeaving(false)
      const last = worn
      worn = next
      setDressed(next)
      if (last) queueMicrotask(() => undress(last))
    }
    // An element that dress refuses gives undefined, and take then removes the former panel at
    // once, without the leaving time.
    const onTouch = ({ detail }: WindowEventMap['quillon:pell-touche']) => take(dress(detail))
    const onLeave = () => {
      setLeaving(true)
      clearTimeout(timer)
      timer = setTimeout(() => take(undefined), LEAVING_MS)
    }
    window.addEventListener('quillon:pell-touche', onTouch)
    window.addEventListener('quillon:pell-lache', onLeave)
    return () => {
      window.removeEventListener('quillon:pell-touche', onTouch)
      window.removeEventListener('quillon:pell-lache', onLeave)
      clearTimeout(timer)
      if (worn) undress(worn)
    }
  }, [])
  return dressed && <Dress key={dressed.path} dressed={dressed} isLeaving={isLeaving} />
}
