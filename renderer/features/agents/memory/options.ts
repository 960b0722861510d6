/*
 * Pairs horizons and kinds with their translated labels for selects; these are hooks, so they must
 * be called unconditionally while rendering.
 */
import { MEMORY_KINDS } from '../../../api/memory.ts'
import { useText } from '../../../core/i18n.ts'
import { MEMORY_HORIZONS } from './vocabulary.ts'

export function useHorizonOptions() {
  const t = useText()
  return MEMORY_HORIZONS.map((value) => ({ value, label: t(`team.detail.memoryHorizon.${value}`) }))
}

export function useKindOptions() {
  const t = useText()
  return MEMORY_KINDS.map((value) => ({ value, label: t(`team.detail.memoryKind.${value}`) }))
}
