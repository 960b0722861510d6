import type { CockpitLayoutItem } from '../../../api/cockpit-views.ts'
import type { TextKey } from '../../../core/texts.ts'
import { definitionOf } from '../registry.ts'

const written = (value: unknown) => (typeof value === 'string' ? value.trim() : '')

/** What a widget is called: by whoever placed it, else by its type. */
export function widgetFrameTitle({ i, widgetType, config }: CockpitLayoutItem, t: (key: TextKey) => string): string {
  const hasLabel = widgetType === 'metric' || widgetType === 'chart'
  const own = written(config?.title) || (hasLabel ? written(config?.['label']) : '')
  const definition = definitionOf(widgetType)
  return own || (definition ? t(definition.titleKey) : i)
}
