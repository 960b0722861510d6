/*
 * Turns a project or a row of the sidebar into a reference with a kind, a name and a path.
 * `referenceOfPlace` goes by the kind of the row and leaves project rows to `projectReference`.
 */
import type { Project } from '../../api/projects.ts'
import type { ContextReference } from '../../ui/menu/reference-menu.ts'
import { scopeHref } from '../projects/project-scopes.ts'
import type { Place } from './places.ts'

export const projectReference = (wsBase: string, { id, name }: Project): ContextReference => ({
  kind: 'project',
  id,
  name,
  project: { id, name },
  path: `${wsBase}/projects/${id}?view=overview`,
})

/** What a secondary click on a row of the sidebar can copy; nothing for rows that lead nowhere. */
export function referenceOfPlace(wsBase: string, place: Place): ContextReference | undefined {
  if (place.kind === 'project') return projectReference(wsBase, place.project)
  if (place.kind === 'link') return { kind: 'screen', name: place.label, path: place.to }
  // Past this line the row can only be a board, so `place.scope` is there to read.
  if (place.kind !== 'board') return undefined
  const { id, name, projectId } = place.scope
  return {
    kind: 'scope',
    id,
    name,
    project: { id: projectId },
    scope: { id, name },
    path: scopeHref(wsBase, place.scope),
  }
}
