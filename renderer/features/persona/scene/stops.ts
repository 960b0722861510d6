import { scrollerOf } from '../../../ui/behaviour/scroller.ts'

export interface FairyStop {
  el: HTMLElement
  /** People press it: she invites them to. */
  cta: boolean
  left: number
  docTop: number
  width: number
  height: number
}

const MARKED = '[data-fairy-stop]'
const PRESSED = '[data-fairy-cta]'
const HEADING = 'h2[class*="text-display-sm"]'
const LEAST_MARKED = 4

/** Beyond the edge of what scrolls around it: she would stand on whatever lies there. */
function isScrolledAway(el: HTMLElement, middle: number) {
  const around = scrollerOf(el)?.getBoundingClientRect()
  return around !== undefined && (middle < around.top || middle > around.bottom)
}

/** The places of the page at which she stands. Where few are marked, its headings serve too. */
export function collectFairyStops(): FairyStop[] {
  const all = (...selectors: string[]) => [...document.querySelectorAll<HTMLElement>(selectors.join())]
  const marked = all(MARKED, HEADING, PRESSED)
  const found = marked.length < LEAST_MARKED ? all(MARKED, PRESSED, HEADING, 'main h2', 'main h1') : marked
  return found.flatMap((el) => {
    const { left, top, width, height } = el.getBoundingClientRect()
    // What isn't shown is no place to stand.
    if ((!width && !height) || isScrolledAway(el, top + height / 2)) return []
    const cta = el.matches(PRESSED) || el.querySelector(PRESSED) !== null
    return [{ el, cta, left, docTop: top + window.scrollY, width, height }]
  })
}

export function fairyStopPoint({ cta, left, docTop, height }: Omit<FairyStop, 'el'>, scrollY: number) {
  const top = docTop - scrollY
  if (cta) return { x: Math.max(26, left - 44), y: top + height / 2 }
  return left >= 88 ? { x: left - 46, y: top + Math.min(height / 2, 30) } : { x: left + 16, y: top - 68 }
}

/** The one nearest to where people read; the present one is kept unless another is much nearer. */
export function chooseStop(stops: readonly FairyStop[], current: HTMLElement | undefined) {
  const distance = ({ cta, docTop, height }: FairyStop) =>
    Math.abs(docTop - window.scrollY + height / 2 - 0.48 * window.innerHeight) * (cta ? 0.55 : 1)
  const best = stops.toSorted((a, b) => distance(a) - distance(b))[0]
  const kept = stops.find(({ el }) => el === current)
  return kept && best && distance(kept) < 1.35 * distance(best) ? kept : best
}
