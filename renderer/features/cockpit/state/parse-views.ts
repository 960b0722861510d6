import type { CockpitLayout, CockpitView } from '../../../api/cockpit-views.ts'
import { isShortened } from '../../../api/sound-replies.ts'

/** No arrangement needs more, and one absurd number would stretch everybody's page. */
const LARGEST = 1_000

type Loose = Record<string, unknown>
const isRecord = (value: unknown): value is Loose => typeof value === 'object' && value !== null
const listOf = (value: unknown) => (Array.isArray(value) ? value.filter(isRecord) : [])

const isNamed = ({ i, widgetType }: Loose) => typeof i === 'string' && typeof widgetType === 'string'

function withSoundPlace(entry: Loose): Loose {
  const place = (['x', 'y', 'w', 'h'] as const).flatMap((name) => {
    const value = entry[name]
    return typeof value === 'number' && value >= 0 ? [[name, Math.min(Math.round(value), LARGEST)]] : []
  })
  const { x: _x, y: _y, w: _w, h: _h, ...others } = entry
  return { ...others, ...Object.fromEntries(place) }
}

/** What a colleague's page saved is used by everybody's: a part that can't be one is left out, the rest stands. */
export function parseLayout(value: unknown): CockpitLayout {
  const { items, mobile, ...others } = isRecord(value) ? value : {}
  const seen = new Set<unknown>()
  const isSound = (item: Loose) => isNamed(item) && !seen.has(item['i']) && seen.add(item['i'])
  const layout = { ...others, items: listOf(items).filter(isSound).map(withSoundPlace) }
  const column = listOf(mobile).map(withSoundPlace)
  const isWhole = ({ i, y, h }: Loose) => seen.has(i) && y !== undefined && h !== undefined
  return { ...layout, ...(column.length && { mobile: column.filter(isWhole) }) } as unknown as CockpitLayout
}

/** Whether widgets came without their names or not at all: a layout without them must not take the place of theirs. */
export const isReadInPart = ({ layout }: CockpitView) =>
  isRecord(layout) && (isShortened(layout, 'items') || !listOf(layout.items).every(isNamed))

export const parseView = (view: CockpitView): CockpitView => ({ ...view, layout: parseLayout(view.layout) })
