const MARGIN = 8
const GAP = 8

/** To the right of the rail, as far as the window allows. */
const besideRail = (anchor: DOMRect, width: number) =>
  Math.max(MARGIN, Math.min(anchor.right + GAP, window.innerWidth - width - MARGIN))

/** Downwards from the top of its button. */
export const placeBeside = (width: number) => (anchor: DOMRect) => ({
  left: besideRail(anchor, width),
  top: Math.max(MARGIN, anchor.top),
})

/** Upwards from the bottom of its button. */
export const placeUpwards = (width: number) => (anchor: DOMRect) => ({
  left: besideRail(anchor, width),
  bottom: Math.max(MARGIN, window.innerHeight - anchor.bottom),
})
