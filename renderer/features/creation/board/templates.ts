/*
 * Translates the ids of board templates and their columns into display names, and turns a person's
 * choice into the list of column names to create. The form uses the same labels for its
 * descriptions that are later sent as names.
 */
import type { ProjectTemplate } from '../../../api/projects.ts'
import { text } from '../../../core/i18n.ts'
import type { TextKey } from '../../../core/texts.ts'

const COLUMN_LABELS: Record<string, TextKey> = {
  todo: 'board.defaultColumns.todo',
  inProgress: 'board.defaultColumns.inProgress',
  done: 'board.defaultColumns.done',
  new: 'manualSetup.columnLabels.new',
  inTest: 'manualSetup.columnLabels.inTest',
  resolved: 'manualSetup.columnLabels.resolved',
  closed: 'manualSetup.columnLabels.closed',
  ideas: 'manualSetup.columnLabels.ideas',
  toPlan: 'manualSetup.columnLabels.toPlan',
  inReview: 'manualSetup.columnLabels.inReview',
  shipped: 'manualSetup.columnLabels.shipped',
}
const TEMPLATE_NAMES: Record<string, TextKey> = {
  kanban: 'manualSetup.templates.kanban.name',
  bugs: 'manualSetup.templates.bugs.name',
  features: 'manualSetup.templates.features.name',
  empty: 'manualSetup.templates.empty.name',
}

/**
 * `Object.hasOwn` keeps an id such as `constructor` from matching something inherited. An unknown
 * id is shown as it stands. The text is looked up at the call, not when the module loads.
 */
const nameIn = (names: Record<string, TextKey>, id: string) => (Object.hasOwn(names, id) ? text(names[id]!) : id)

export const getBoardTemplateName = (id: string) => nameIn(TEMPLATE_NAMES, id)
export const getTemplateColumnLabel = (key: string) => nameIn(COLUMN_LABELS, key)

export type BoardChoice = { is: 'template'; id: string } | { is: 'custom'; text: string }

/** The columns that a choice stands for; never none, or the board would stay empty. */
export function columnNamesOf(choice: BoardChoice, templates: readonly ProjectTemplate[]): string[] {
  const names =
    choice.is === 'custom'
      ? choice.text
          .split(',')
          .map((name) => name.trim())
          .filter(Boolean)
      : (templates.find(({ id }) => id === choice.id)?.columnKeys.map(getTemplateColumnLabel) ?? [])
  // Catches an input of nothing but commas, an unknown template and a template without columns
  // alike.
  return names.length ? names : ['todo', 'inProgress', 'done'].map(getTemplateColumnLabel)
}
