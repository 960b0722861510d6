/*
 * Turns a hex colour into its translated name for display or labels, and gives back the colour
 * text itself when it has no name.
 */
import { useText } from '../../core/i18n.ts'
import type { TextKey } from '../../core/texts.ts'

/** The colours that are offered for labels, columns and statuses. */
const NAMES: Partial<Record<string, TextKey>> = {
  '#06b6d4': 'projectModals.color.cyan',
  '#10b981': 'projectModals.color.green',
  '#14b8a6': 'projectModals.color.teal',
  '#22c55e': 'projectModals.color.green',
  '#3b82f6': 'projectModals.color.blue',
  '#6366f1': 'projectModals.color.indigo',
  '#64748b': 'projectModals.color.grey',
  '#8b5cf6': 'projectModals.color.violet',
  '#ec4899': 'projectModals.color.pink',
  '#ef4444': 'projectModals.color.red',
  '#f43f5e': 'projectModals.color.red',
  '#f59e0b': 'projectModals.color.amber',
  '#f97316': 'projectModals.color.orange',
}

export function useColorNames() {
  const t = useText()
  return (color: string) => {
    // The keys are in lower case, so '#EF4444' finds the entry for '#ef4444'. Some colours share a
    // name, so a name does not identify one colour.
    const name = NAMES[color.toLowerCase()]
    return name ? t(name) : color
  }
}
