import type { PresetWidget } from '../../../api/cockpit-presets.ts'
import {
  newWidgetId,
  type CockpitLayout,
  type CockpitLayoutItem,
  type WidgetConfig,
} from '../../../api/cockpit-views.ts'
import { definitionOf } from '../registry.ts'
import {
  appendMobileItem,
  appendMobileItems,
  findFreeSlot,
  insertMobileItemAfter,
  packLayout,
  removeMobileItem,
  shiftPresetItems,
  toGridLayout,
} from './layout.ts'

/** Each makes a new layout of the newest one, so that two quick clicks don't undo each other. */
export type LayoutEdit = (layout: CockpitLayout) => CockpitLayout

const withMobile = (layout: CockpitLayout, mobile: CockpitLayout['mobile']) => (mobile ? { ...layout, mobile } : layout)

/** With the places and sizes at which they show: some views have none stored, and new widgets must not push those aside. */
function asShown(items: readonly CockpitLayoutItem[]): CockpitLayoutItem[] {
  const places = toGridLayout(items)
  return items.map((item, at) => {
    const { x, y, w, h } = places[at]!
    return { ...item, x, y, w, h }
  })
}

/** A conversation begins with the assistant. */
const FIRST_CONFIG: Record<string, WidgetConfig> = {
  chat: { mode: 'dm', target: 'pell', showChannels: false, showMembers: false },
}

export const addWidget =
  (widgetType: string, config = FIRST_CONFIG[widgetType]): LayoutEdit =>
  (layout) => {
    const size = definitionOf(widgetType)?.defaultSize ?? { w: 4, h: 4 }
    const shown = asShown(layout.items)
    const place = findFreeSlot(shown, size)
    const item = { i: newWidgetId(widgetType), widgetType, ...size, ...place, ...(config && { config }) }
    const items = packLayout<CockpitLayoutItem>([...shown, item])
    return withMobile({ ...layout, items }, appendMobileItem(layout.mobile, item))
  }

export const duplicateWidget =
  (id: string): LayoutEdit =>
  (layout) => {
    const shown = asShown(layout.items)
    const source = shown.find(({ i }) => i === id)
    if (!source) return layout
    const size = definitionOf(source.widgetType)?.defaultSize ?? { w: 4, h: 4 }
    const { w = size.w, h = size.h, y = 0 } = source
    const place = findFreeSlot(shown, { w, h }, { startY: y })
    const copy = { ...source, i: newWidgetId(source.widgetType), w, h, ...place }
    return withMobile({ ...layout, items: [...shown, copy] }, insertMobileItemAfter(layout.mobile, id, copy))
  }

export const removeWidget =
  (id: string): LayoutEdit =>
  (layout) =>
    withMobile({ ...layout, items: layout.items.filter(({ i }) => i !== id) }, removeMobileItem(layout.mobile, id))

export const configureWidget =
  (id: string, config: WidgetConfig): LayoutEdit =>
  (layout) => ({ ...layout, items: layout.items.map((item) => (item.i === id ? { ...item, config } : item)) })

export type PresetMode = 'complete' | 'replace'

/** `complete` keeps the widgets that are there and adds the kinds that are missing. */
export const applyPreset =
  (preset: readonly PresetWidget[], mode: PresetMode): LayoutEdit =>
  (before) => {
    const { mobile, ...layout } = before
    const kept = mode === 'complete' ? asShown(layout.items) : []
    const missing = preset.filter(({ widgetType }) => !kept.some((item) => item.widgetType === widgetType))
    if (!missing.length) return before
    const added = shiftPresetItems(kept, missing, (widgetType, n) => `${newWidgetId(widgetType)}-${n}`)
    const items = packLayout<CockpitLayoutItem>([...kept, ...added])
    return withMobile({ ...layout, items }, mode === 'complete' ? appendMobileItems(mobile, added) : undefined)
  }
