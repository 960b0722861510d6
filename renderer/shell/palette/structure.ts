import type { Project } from '../../api/projects.ts'
import { listProjectScopes, listProjectViews, type Scope, type ScopeView } from '../../api/scopes.ts'

export interface ProjectStructure {
  scopes: readonly Scope[]
  views: readonly ScopeView[]
}

export interface Structure {
  /** By project; those that could not be loaded are missing. */
  projects: ReadonlyMap<string, ProjectStructure>
  /** Why the first of them is missing. */
  failure: Error | null
  /** More is on its way. */
  isPartial?: boolean
}

/** A workspace can have hundreds of projects, and the cloud other things to do. */
const AT_ONCE = 4
const TELL_EVERY_MS = 500

/** The boards and views of every project: the cloud has no shorter way to ask. `tell` gets what has come so far. */
export async function loadStructure(
  orgSlug: string,
  wsSlug: string,
  projects: readonly Project[],
  tell: (soFar: Structure) => void,
): Promise<Structure> {
  let toldAt = performance.now()
  const found = new Map<string, ProjectStructure>()
  let failure: Error | null = null
  const waiting = projects.values()
  const work = async () => {
    for (const { id } of waiting)
      try {
        const [scopes, views] = await Promise.all([
          listProjectScopes(orgSlug, wsSlug, id),
          listProjectViews(orgSlug, wsSlug, id),
        ])
        found.set(id, { scopes, views })
        if (performance.now() - toldAt < TELL_EVERY_MS) continue
        toldAt = performance.now()
        tell({ projects: new Map(found), failure, isPartial: true })
      } catch (error) {
        failure ??= error as Error
      }
  }
  await Promise.all(Array.from({ length: AT_ONCE }, work))
  return { projects: found, failure }
}
