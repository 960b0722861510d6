import type { PresetWidget } from '../../../api/cockpit-presets.ts'
import type { CockpitLayoutItem, MobileLayoutEntry } from '../../../api/cockpit-views.ts'
import { definitionOf } from '../registry.ts'

const GRID_COLUMNS = 12
export const GRID_ROW_HEIGHT = 72
export const GRID_MARGIN = 12
const MOBILE_MIN_HEIGHT = 2
export const MOBILE_MAX_HEIGHT = 12
const SEARCH_REACH = 24

interface Rect {
  x: number
  y: number
  w: number
  h: number
}
type Loose = Partial<Rect>

export interface GridLayoutItem extends Rect {
  i: string
  minW: number
  minH: number
}

export const within = (value: number, least: number, most: number) => Math.max(least, Math.min(value, most))

const normalizeLayoutRect = ({ x = 0, y = 0, w = 1, h = 4 }: Loose): Rect => ({
  x,
  y,
  w: Math.max(1, w),
  h: Math.max(1, h),
})

function layoutItemsOverlap(one: Loose, other: Loose): boolean {
  const a = normalizeLayoutRect(one)
  const b = normalizeLayoutRect(other)
  return a.x < b.x + b.w && a.x + a.w > b.x && a.y < b.y + b.h && a.y + a.h > b.y
}

const layoutBottom = (items: readonly Loose[]) => Math.max(0, ...items.map(({ y = 0, h = 4 }) => y + h))

const byPlace = (one: Loose, other: Loose) => (one.y ?? 0) - (other.y ?? 0) || (one.x ?? 0) - (other.x ?? 0)

/** Lets every widget rise as far as those before it allow. */
export function packLayout<Item extends Loose>(items: readonly Item[]): (Item & Rect)[] {
  const placed: (Item & Rect)[] = []
  for (const item of items.toSorted(byPlace)) {
    const w = within(item.w ?? 1, 1, GRID_COLUMNS)
    const h = Math.max(1, item.h ?? 4)
    const x = within(item.x ?? 0, 0, GRID_COLUMNS - w)
    let y = 0
    // Jumps below what is in the way: row by row, one absurd height would hold everybody's page for seconds.
    for (let blocker; (blocker = placed.find((one) => layoutItemsOverlap(one, { x, y, w, h })));)
      y = blocker.y + blocker.h
    placed.push({ ...item, x, y, w, h })
  }
  return placed
}

/** The highest free place, and there the leftmost. */
export function findFreeSlot(items: readonly Loose[], size: { w: number; h?: number }, { startY = 0 } = {}) {
  const w = within(size.w, 1, GRID_COLUMNS)
  const h = Math.max(1, size.h ?? 4)
  const bottom = layoutBottom(items)
  for (let y = Math.max(0, startY); y <= bottom + h + SEARCH_REACH; y++)
    for (let x = 0; x <= GRID_COLUMNS - w; x++)
      if (!items.some((item) => layoutItemsOverlap(item, { x, y, w, h }))) return { x, y }
  return { x: 0, y: bottom }
}

/** A view that holds nothing but a conversation is shown as one. */
export const isChatOnlyLayout = (items: readonly CockpitLayoutItem[]) =>
  items.length === 1 && items[0]!.widgetType === 'chat'

const widgetMinSize = ({ widgetType }: CockpitLayoutItem) =>
  widgetType === 'chart' ? { minW: 4, minH: 3 } : { minW: 2, minH: 2 }
export const mobileMinHeight = (item: CockpitLayoutItem | undefined) =>
  item?.widgetType === 'chart' ? 3 : MOBILE_MIN_HEIGHT

/** Items without a place flow from left to right, below what overflowed. */
export function toGridLayout(items: readonly CockpitLayoutItem[]): GridLayoutItem[] {
  const next = { x: 0, y: 0 }
  return items.map((item) => {
    const { minW, minH } = widgetMinSize(item)
    const size = definitionOf(item.widgetType)?.defaultSize ?? { w: 4, h: 4 }
    const w = within(item.w || size.w, minW, GRID_COLUMNS)
    const h = Math.max(minH, item.h ?? size.h)
    const { x, y } = { ...next, ...(item.x !== undefined && { x: item.x }), ...(item.y !== undefined && { y: item.y }) }
    next.x = x + w
    if (next.x >= GRID_COLUMNS) Object.assign(next, { x: 0, y: y + h })
    return { i: item.i, x, y, w, h, minW, minH }
  })
}

export const toMobileGridLayout = (
  entries: readonly MobileLayoutEntry[],
  items: readonly CockpitLayoutItem[],
): GridLayoutItem[] =>
  entries.map((entry) => ({ ...entry, minW: 1, minH: mobileMinHeight(items.find(({ i }) => i === entry.i)) }))

/** One column without gaps, in the order given. */
export function stack<Item extends Rect & { minH?: number }>(items: readonly Item[]): Item[] {
  let top = 0
  return items.map((item) => {
    const y = top
    const h = Math.max(item.minH ?? MOBILE_MIN_HEIGHT, item.h)
    top += h
    return { ...item, x: 0, y, w: 1, h }
  })
}
export const stackMobileLayout = <Item extends Rect & { minH?: number }>(items: readonly Item[]) =>
  stack(items.toSorted((one, other) => one.y - other.y))

const mobileEntry = ({ i, h = 4 }: CockpitLayoutItem, y: number): MobileLayoutEntry => ({
  i,
  x: 0,
  y,
  w: 1,
  h: Math.max(MOBILE_MIN_HEIGHT, h),
})

// A view whose one-column list is absent or empty keeps it so: only arranging that column makes one.
type Mobile = MobileLayoutEntry[] | undefined

export const appendMobileItem = (mobile: Mobile, item: CockpitLayoutItem): Mobile =>
  mobile?.length ? [...mobile, mobileEntry(item, layoutBottom(mobile))] : mobile

export const appendMobileItems = (mobile: Mobile, items: readonly CockpitLayoutItem[]): Mobile =>
  items.reduce(appendMobileItem, mobile)

/** The widgets of a preset below what is there; packing then lifts them into free places. */
export function shiftPresetItems(
  base: readonly CockpitLayoutItem[],
  preset: readonly PresetWidget[],
  newId: (widgetType: string, index: number) => string,
): CockpitLayoutItem[] {
  const below = base.length ? layoutBottom(base) + 1 : 0
  return preset.map((item, n) => ({ ...item, i: newId(item.widgetType, n), y: item.y + below }))
}

export function insertMobileItemAfter(mobile: Mobile, sourceId: string, item: CockpitLayoutItem): Mobile {
  const at = mobile?.findIndex(({ i }) => i === sourceId) ?? -1
  return at < 0 ? appendMobileItem(mobile, item) : stack(mobile!.toSpliced(at + 1, 0, mobileEntry(item, 0)))
}

export const removeMobileItem = (mobile: Mobile, id: string): Mobile =>
  mobile?.length ? mobile.filter(({ i }) => i !== id) : mobile
