import { type GridLayoutItem, stackMobileLayout, toGridLayout, toMobileGridLayout } from './layout.ts'
import type { CockpitLayout } from '../../../api/cockpit-views.ts'

const GRID_BREAKPOINTS = { lg: 1024, md: 768, sm: 640, xs: 480, xxs: 0 }
/** Nobody arranges the six columns: they follow from the twelve. */
const GRID_EDIT_BREAKPOINTS = { lg: 1024, md: 640, xs: 480, xxs: 0 }
const GRID_COLS_BY_BREAKPOINT = { lg: 12, md: 12, sm: 6, xs: 1, xxs: 1 } as const

/** The width class: layouts are made for a number of columns, and kept under it. */
export type Columns = 12 | 6 | 1

/** From the measured width alone: a class that a grid reports comes later than the layout that belongs to it. */
export function columnsAt(width: number, editing: boolean): Columns {
  const breakpoints = Object.entries(editing ? GRID_EDIT_BREAKPOINTS : GRID_BREAKPOINTS)
  const [name] = breakpoints.find(([, from]) => width >= from) ?? ['xxs']
  return GRID_COLS_BY_BREAKPOINT[name as keyof typeof GRID_COLS_BY_BREAKPOINT]
}

const inReadingOrder = (items: GridLayoutItem[]) => items.toSorted((one, other) => one.y - other.y || one.x - other.x)

/** On six columns each widget is a third, a half or the whole of the width, and goes where the column is shortest. */
function fold(items: GridLayoutItem[]): GridLayoutItem[] {
  const bottoms = [0, 0, 0, 0, 0, 0]
  return inReadingOrder(items).map((item) => {
    const w = item.w <= 2 ? 2 : item.w <= 6 ? 3 : 6
    const tops = bottoms.slice(w - 1).map((_, x) => Math.max(...bottoms.slice(x, x + w)))
    const y = Math.min(...tops)
    const x = tops.indexOf(y)
    bottoms.fill(y + item.h, x, x + w)
    return { ...item, x, y, w, minW: 1 }
  })
}

/** The widgets as the grid places them on so many columns. */
export function layoutFor({ items, mobile }: CockpitLayout, columns: Columns, editing: boolean): GridLayoutItem[] {
  const wide = toGridLayout(items)
  if (columns === 12) return wide
  if (columns === 6) return fold(wide)
  const hidden = new Set(editing ? [] : items.filter(({ config }) => config?.hideOnMobile === true).map(({ i }) => i))
  const column = mobile?.length
    ? toMobileGridLayout(mobile, items)
    : inReadingOrder(wide).map((item, y) => ({ ...item, y, minW: 1 }))
  return stackMobileLayout(column.filter(({ i }) => !hidden.has(i)))
}

/** The layout after somebody arranged it on so many columns: the other arrangement stays as it was. */
export function arranged(layout: CockpitLayout, columns: Columns, finished: readonly GridLayoutItem[]): CockpitLayout {
  if (columns === 1)
    return { ...layout, mobile: stackMobileLayout(finished).map(({ i, x, y, w, h }) => ({ i, x, y, w, h })) }
  const places = new Map(finished.map(({ i, x, y, w, h }) => [i, { x, y, w, h }]))
  return { ...layout, items: layout.items.map((item) => ({ ...item, ...places.get(item.i) })) }
}
