import { describe, expect, it } from 'vitest'
import { addWidget } from './edits.ts'
import { findFreeSlot, packLayout, stackMobileLayout, toGridLayout } from './layout.ts'
import { isReadInPart, parseLayout } from '../state/parse-views.ts'
import type { CockpitLayout } from '../../../api/cockpit-views.ts'
import { arranged, columnsAt, layoutFor } from './width-class.ts'

type Place = [x: number | undefined, y: number | undefined, w: number | undefined, h: number | undefined]
const itemsAt = (...places: Place[]) =>
  places.map(([x, y, w, h], n) => ({ i: `w${n}`, widgetType: 'todos', x, y, w, h }))
const placesOf = (items: { x?: number; y?: number; w?: number; h?: number }[]) =>
  items.map(({ x, y, w, h }) => [x, y, w, h].join())

it.each<[string, Place[], string[]]>([
  ['rises over nothing', [[0, 40, 4, 4]], ['0,0,4,4']],
  [
    'keeps the order of equals',
    [
      [0, 0, 12, 4],
      [0, 0, 12, 4],
    ],
    ['0,0,12,4', '0,4,12,4'],
  ],
  [
    'fits into the columns',
    [
      [0, 0, 20, 2],
      [10, 2, 4, undefined],
    ],
    ['0,0,12,2', '8,2,4,4'],
  ],
  [
    'survives an absurd height',
    [
      [0, 0, 4, 1e8],
      [0, 1, 4, 4],
    ],
    ['0,0,4,100000000', '0,100000000,4,4'],
  ],
])('packing %s', (_, places, packed) => expect(placesOf(packLayout(itemsAt(...places)))).toEqual(packed))

it('finds the highest free place, and there the leftmost', () => {
  const items = itemsAt([0, 0, 6, 4])
  expect(findFreeSlot(items, { w: 6 })).toEqual({ x: 6, y: 0 })
  expect(findFreeSlot(items, { w: 8 })).toEqual({ x: 0, y: 4 })
  expect(findFreeSlot([], { w: 2 }, { startY: 5 })).toEqual({ x: 0, y: 5 })
})

it('lets widgets without a place flow, and makes none too small', () => {
  const flowing = itemsAt([undefined, undefined, 6, 6], [undefined, undefined, 6, 3], [undefined, undefined, 4, 1])
  expect(placesOf(toGridLayout(flowing))).toEqual(['0,0,6,6', '6,0,6,3', '0,3,4,2'])
  const column = [
    { i: 'a', x: 0, y: 5, w: 1, h: 3 },
    { i: 'b', x: 0, y: 0, w: 1, h: 1 },
  ]
  expect(placesOf(stackMobileLayout(column))).toEqual(['0,0,1,2', '0,2,1,3'])
})

describe('a layout is kept under the width that it was made for', () => {
  const layout: CockpitLayout = { items: itemsAt([0, 0, 6, 4], [6, 0, 6, 4]) as CockpitLayout['items'] }

  it('one column leaves the twelve alone, and the other way round', () => {
    const column = layoutFor(layout, 1, true)
    expect(placesOf(column)).toEqual(['0,0,1,4', '0,4,1,4'])
    const narrow = arranged(
      layout,
      1,
      column.toReversed().map((item, n) => ({ ...item, y: n })),
    )
    expect([narrow.items, narrow.mobile?.map(({ i }) => i)]).toEqual([layout.items, ['w1', 'w0']])
    const wide = arranged(narrow, 12, [{ ...layoutFor(narrow, 12, true)[0]!, x: 3 }])
    expect([wide.mobile, placesOf(wide.items)]).toEqual([narrow.mobile, ['3,0,6,4', '6,0,6,4']])
  })

  it.each([
    [1024, 12, 12],
    [700, 6, 12],
    [500, 1, 1],
  ])('%i px: %i columns, %i while editing', (width, seen, edited) =>
    expect([columnsAt(width, false), columnsAt(width, true)]).toEqual([seen, edited]),
  )
})

it('takes from a stored layout what is sound', () => {
  expect(parseLayout({})).toEqual({ items: [] })
  const items = [
    { i: 'a', widgetType: 'todos', x: 'left', y: 1, h: 1e8 },
    { i: 'a', widgetType: 'todos' },
    null,
    { i: 7 },
  ]
  expect(parseLayout({ items })).toEqual({ items: [{ i: 'a', widgetType: 'todos', y: 1, h: 1_000 }] })
})

it('leaves widgets without a stored place where they show when another one comes', () => {
  const items = [
    { i: 'a', widgetType: 'chart' },
    { i: 'b', widgetType: 'chart' },
  ]
  const sizes = (layout: CockpitLayout) => placesOf(toGridLayout(layout.items)).slice(0, 2)
  const before = { version: 1, items } as unknown as CockpitLayout
  expect(sizes(addWidget('todos')(before))).toEqual(sizes(before))
})

it('keeps a layout from being saved without the widgets that came nameless', () => {
  const isIt = (...items: object[]) => isReadInPart({ layout: { items } } as never)
  const sound = { i: 'a', widgetType: 'todos' }
  expect([isIt(sound), isIt(sound, { i: 'b' }), isIt({ widgetType: 'todos' }, sound)]).toEqual([false, true, true])
})
