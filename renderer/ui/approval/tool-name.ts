import { textFor } from '../../core/i18n.ts'

const capital = (word: string) => word.charAt(0).toUpperCase() + word.slice(1).toLowerCase()

/** What people call a tool. One that the program doesn't know keeps the words of its id. */
export function getToolDisplayName(id: string) {
  const words = id.split(/[.:_\s-]+/).filter(Boolean)
  return textFor(`team.create.toolLabels.${words.join('_')}`, words.map(capital).join(' '))
}
