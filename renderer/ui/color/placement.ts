/**
 * Places the popover below its button if it fits there, otherwise above, and holds it within the
 * margins: in a window 800 high, a button may end at 518.
 */
export const POPOVER_WIDTH = 268
const HEIGHT = 264
const MARGIN = 10
const GAP = 8

export function placeColorPopover(button: Pick<DOMRect, 'left' | 'right' | 'top' | 'bottom'>, align: 'left' | 'right') {
  const wanted = align === 'left' ? button.left : button.right - POPOVER_WIDTH
  const below = button.bottom + GAP
  const fits = below + HEIGHT <= window.innerHeight - MARGIN
  return {
    left: Math.max(MARGIN, Math.min(wanted, window.innerWidth - POPOVER_WIDTH - MARGIN)),
    top: fits ? below : Math.max(MARGIN, button.top - HEIGHT - GAP),
  }
}
