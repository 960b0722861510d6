import type { Cutout } from '../motion/pose.ts'

/** What people press, fill in or look at. */
const SOLID = 'button, a[class*="bg-"], input, textarea, select, img, video, [role="button"]'
/** What people read. Only the words hide her: beside them she is free. */
const WORDS = 'h1, h2, h3, h4, h5, p, li, label, a, :is(div, span):not(:has(*))'
/** A panel as high as the window is the page, and hides nobody. */
const MOST_SHARE = 0.55

function boxOfWords(el: HTMLElement) {
  const words = document.createRange()
  words.selectNodeContents(el)
  return words.getBoundingClientRect()
}

/** The boxes behind which she passes, on the screen as it was read last. */
export function readSolids(): Cutout[] {
  const most = window.innerWidth * window.innerHeight * MOST_SHARE
  return [...document.querySelectorAll<HTMLElement>(`${SOLID}, ${WORDS}`)].flatMap((el) => {
    if (el.closest('[data-fairy-front], [data-pell-menu], [data-pell-bulle-hote]')) return []
    const box = el.matches(WORDS) ? boxOfWords(el) : el.getBoundingClientRect()
    const { left: x, top: y, width: w, height: h } = box
    const isSeen = w > 1 && h > 1 && w * h < most && y < window.innerHeight && y + h > 0
    if (!isSeen || !el.checkVisibility({ opacityProperty: true, visibilityProperty: true })) return []
    return [{ x, y, w, h, rayon: Number.parseFloat(getComputedStyle(el).borderTopLeftRadius) || 0 }]
  })
}

export const near = (solids: readonly Cutout[], x: number, y: number, reach: number) =>
  solids.filter(
    (box) => box.x < x + reach && box.x + box.w > x - reach && box.y < y + reach && box.y + box.h > y - reach,
  )

export const covers = (solids: readonly Cutout[], x: number, y: number) => near(solids, x, y, 0).length > 0
