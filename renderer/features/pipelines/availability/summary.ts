import type { Pipeline, PipelineAvailability } from '../../../api/pipelines.ts'
import type { Scope } from '../../../api/scopes.ts'
import type { Translate } from '../../../core/i18n.ts'
import { phrase } from '../../../core/names.ts'

interface Named {
  id: string
  name: string
}

/** Where a workflow may be used, as ids. */
export interface AvailabilitySelection {
  mode: PipelineAvailability
  projectIds: readonly string[]
  scopeIds: readonly string[]
}

/** The projects of the workspace and all of their boards. */
export interface Directory {
  projects: readonly (Named & { description?: string | null })[]
  scopes: readonly Pick<Scope, 'id' | 'name' | 'projectId' | 'description'>[]
}

/** More places than these can't be taken in at a glance: they can be searched. */
export const AT_A_GLANCE = 6

/** The one place by its name, several by their number. */
export function placesSummary(
  mode: PipelineAvailability | undefined,
  projects: readonly (string | undefined)[],
  scopes: readonly (string | undefined)[],
  t: Translate,
): string {
  if (mode === 'projects')
    return projects.length === 1
      ? projects[0] || t('pipelines.availability.projects')
      : t('pipelines.availability.projectCount', { count: projects.length })
  if (mode === 'scopes')
    return scopes.length === 1
      ? t('pipelines.availability.scopeSingle', { name: scopes[0] ?? '' })
      : t('pipelines.availability.scopeCount', { count: scopes.length })
  return t('pipelines.availability.workspace')
}

export const availabilitySummary = (
  { availabilityMode, availableProjects = [], availableScopes = [] }: Partial<Pipeline>,
  t: Translate,
) =>
  placesSummary(
    availabilityMode,
    availableProjects.map(({ name }) => name),
    availableScopes.map(({ name }) => name),
    t,
  )

/** Its id in the list or out of it; the others stay where they are. */
export const toggled = (ids: readonly string[], id: string) =>
  ids.includes(id) ? ids.filter((other) => other !== id) : [...ids, id]

/** A board's name says little without that of its project. */
export function scopeLabel(
  { name, projectId }: Directory['scopes'][number],
  { projects }: Pick<Directory, 'projects'>,
) {
  const project = projects.find(({ id }) => id === projectId)
  return project ? phrase(project.name, ' / ', name) : name
}
