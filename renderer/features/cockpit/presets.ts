import {
  COCKPIT_PRESET_IDS,
  COCKPIT_PRESET_LAYOUTS,
  type CockpitPresetId,
  type PresetWidget,
} from '../../api/cockpit-presets.ts'
import type { TextKey } from '../../core/texts.ts'
import { definitionOf } from './registry.ts'

export interface CockpitPreset {
  id: CockpitPresetId
  titleKey: TextKey
  descriptionKey: TextKey
  metaKey: TextKey
  items: readonly PresetWidget[]
}

const presetOf = (id: CockpitPresetId): CockpitPreset => ({
  id,
  titleKey: `cockpit.presets.${id}` as TextKey,
  descriptionKey: `cockpit.presets.${id}Desc` as TextKey,
  metaKey: `cockpit.presets.${id}Meta` as TextKey,
  items: COCKPIT_PRESET_LAYOUTS[id],
})

/** One whose widgets can't all be shown yet would leave gaps. */
const isWhole = ({ items }: CockpitPreset) => items.every(({ widgetType }) => definitionOf(widgetType)?.Component)

export const COCKPIT_PRESETS = COCKPIT_PRESET_IDS.map(presetOf).filter(isWhole)

export const findCockpitPreset = (id: string) => COCKPIT_PRESETS.find((preset) => preset.id === id) ?? null
