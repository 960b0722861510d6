/**
 * Lays out items as a treemap by repeated cutting: the list is split where its running sum reaches
 * half the total, the rectangle is split across its longer side in the same proportion, and both
 * parts are laid out the same way until one item fills its rectangle.
 */
export interface TreemapItem {
  label: string
  value: number
}
export interface Placed {
  x: number
  y: number
  w: number
  h: number
}

/** Cuts a rectangle into parts as large as their values, which come largest first. */
export function layoutTreemap<Item extends TreemapItem>(
  items: readonly Item[],
  x: number,
  y: number,
  w: number,
  h: number,
): (Item & Placed)[] {
  const [first] = items
  if (!first || w <= 0 || h <= 0) return []
  if (items.length === 1) return [{ ...first, x, y, w, h }]
  const total = items.reduce((sum, { value }) => sum + value, 0)
  let part = 0
  let cut = 0
  // Stops before the last item, so that the tail has one. Values 6, 3 and 1 cut after the 6: in a
  // box 100 wide and 50 high the head gets 60 of the width.
  while (cut < items.length - 1 && part < total / 2) part += items[cut++]!.value
  const ratio = part / total
  const [head, tail] = [items.slice(0, cut), items.slice(cut)]
  return w >= h
    ? [...layoutTreemap(head, x, y, w * ratio, h), ...layoutTreemap(tail, x + w * ratio, y, w * (1 - ratio), h)]
    : [...layoutTreemap(head, x, y, w, h * ratio), ...layoutTreemap(tail, x, y + h * ratio, w, h * (1 - ratio))]
}
