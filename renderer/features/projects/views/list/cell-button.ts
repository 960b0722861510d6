/** What a cell holds that opens a choice: it fills the cell, and shows what it is when pointed at. */
export const CELL_BUTTON =
  '-mx-1.5 flex h-7 w-[calc(100%+12px)] min-w-0 items-center gap-1.5 rounded-sm px-1.5 -outline-offset-2 hover:bg-press aria-expanded:bg-press'
