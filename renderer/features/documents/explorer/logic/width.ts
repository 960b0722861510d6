/**
 * Works out the sidebar's size from keys, a reset or a drag, without touching the DOM. Functions
 * return a new size, or undefined where nothing is to change. A drag keeps its own state between
 * moves, so each one needs its own startSidebarDrag.
 */
export const SIDEBAR_DEFAULT_WIDTH_PX = 320
export const SIDEBAR_MIN_WIDTH_PX = 240
export const SIDEBAR_MAX_WIDTH_PX = 560
/** At this width and below it folds. */
const SIDEBAR_COLLAPSE_WIDTH_PX = 300
export const SIDEBAR_RAIL_WIDTH_PX = 40
const SIDEBAR_EXPAND_DRAG_PX = 48
/** One hasty move folds nothing. */
const SIDEBAR_COLLAPSE_MOVES = 2
const STEP_PX = 16

export interface SidebarSize {
  width: number
  isCollapsed: boolean
}

export const clampSidebarWidth = (width: number) =>
  Math.min(SIDEBAR_MAX_WIDTH_PX, Math.max(SIDEBAR_MIN_WIDTH_PX, Math.round(width)))

/**
 * Folding and unfolding both give the default width, so the width before folding is not
 * remembered.
 */
const folded = (isCollapsed: boolean): SidebarSize => ({ width: SIDEBAR_DEFAULT_WIDTH_PX, isCollapsed })

/** The size after a key on the edge; undefined for a key that means nothing there. */
export function sizeAfterKey(key: string, { width, isCollapsed }: SidebarSize): SidebarSize | undefined {
  if (isCollapsed) return key === 'ArrowRight' ? folded(false) : undefined
  if (key === 'ArrowRight') return { width: clampSidebarWidth(width + STEP_PX), isCollapsed }
  if (key !== 'ArrowLeft') return undefined
  const next = clampSidebarWidth(width - STEP_PX)
  return next <= SIDEBAR_COLLAPSE_WIDTH_PX ? folded(true) : { width: next, isCollapsed }
}

export const sizeAfterReset = ({ isCollapsed }: SidebarSize) => folded(!isCollapsed)

/** Follows one drag of the edge. `left` is where the column begins. */
export function startSidebarDrag(size: SidebarSize, left: number, pointer: number) {
  let { isCollapsed } = size
  // The gap between the pointer and the true edge. With width 320, left 100 and the pointer at 423
  // it is -3, which keeps the edge from jumping by those 3px on the first move.
  let offset = isCollapsed ? 0 : size.width - (pointer - left)
  let moves = 0
  const widthAt = (x: number) => Math.round(x + offset - left)
  const turn = (to: boolean, x: number) => {
    isCollapsed = to
    moves = 0
    // Makes the pointer's present place count as the new edge. After folding it counts as 40, so
    // it takes 9px to the right to pass 48 and unfold, which keeps the column from flickering.
    offset = left + (to ? SIDEBAR_RAIL_WIDTH_PX : SIDEBAR_DEFAULT_WIDTH_PX) - x
    return folded(to)
  }
  return {
    move(x: number): SidebarSize | undefined {
      const raw = widthAt(x)
      if (isCollapsed) return raw > SIDEBAR_EXPAND_DRAG_PX ? turn(false, x) : undefined
      // Only narrow moves in a row count; a wider one starts again from 0.
      moves = raw <= SIDEBAR_COLLAPSE_WIDTH_PX ? moves + 1 : 0
      return moves >= SIDEBAR_COLLAPSE_MOVES ? turn(true, x) : { width: clampSidebarWidth(raw), isCollapsed }
    },
    // Letting go in the narrow range folds without a second move.
    end: (x: number): SidebarSize | undefined =>
      !isCollapsed && widthAt(x) <= SIDEBAR_COLLAPSE_WIDTH_PX ? folded(true) : undefined,
  }
}
