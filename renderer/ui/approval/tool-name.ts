import { textFor } from '../../core/i18n.ts'

const capital = (word: string) => word.charAt(0).toUpperCase() + word.slice(1).toLowerCase()

/** What people call a tool. One that the program doesn't know keeps the words of its id. */
export const getToolDisplayName = (id: string) =>
  textFor(`team.create.toolLabels.${id}`, id.replaceAll('_', ' ').trim().split(/\s+/).map(capital).join(' '))
