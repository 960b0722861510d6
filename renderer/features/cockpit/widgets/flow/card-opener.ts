import type { CockpitWidgetActions } from '../../widget-data.ts'

/** Opens a card, or at least its project; undefined when the page can do neither. */
export function makeCardOpener({ openCard, openProject }: CockpitWidgetActions) {
  if (openCard) return ({ id, projectId }: { id: string; projectId: string }) => openCard({ projectId, cardId: id })
  return openProject && (({ projectId }: { id: string; projectId: string }) => openProject(projectId))
}
