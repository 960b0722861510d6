/**
 * Works out where a dropdown goes in the window, in pixels. It weighs an estimated list height
 * against the free space on both sides of the trigger, then keeps the width and the left edge
 * inside the margins.
 */
const OPTION_HEIGHT = 44
const MARGIN = 8
const GAP = 4

interface List {
  count: number
  searchable: boolean
  maxHeight: number
  minWidth: number
}

export const estimateHeight = ({ count, searchable, maxHeight }: List) =>
  Math.min(maxHeight, Math.max(120, count * OPTION_HEIGHT + (searchable ? 72 : 10)))

/** Below its trigger, or above where there is more room. */
export function placeDropdown(trigger: DOMRect, list: List) {
  const page = { width: window.innerWidth, height: window.innerHeight }
  const below = Math.max(0, page.height - trigger.bottom - MARGIN - GAP)
  const above = Math.max(0, trigger.top - MARGIN - GAP)
  // With room for the whole estimate it opens below even where above is larger: 300 px below beats
  // 500 px above for a list of 280.
  const opensBelow = below >= estimateHeight(list) || below >= above
  const width = Math.min(Math.max(trigger.width, list.minWidth), page.width - 2 * MARGIN)
  return {
    left: Math.max(MARGIN, Math.min(trigger.left, page.width - MARGIN - width)),
    width,
    maxHeight: Math.max(96, Math.min(list.maxHeight, opensBelow ? below : above)),
    top: opensBelow ? trigger.bottom + GAP : undefined,
    bottom: opensBelow ? undefined : page.height - trigger.top + GAP,
  }
}
