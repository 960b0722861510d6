/*
 * Wraps the requests that create, import, copy or change a project, handing them to makeOnce or
 * patchOnce together with a way to read what the server already holds. Copying builds on creation:
 * the new project waits in a module-wide map until duplicateProject succeeds or the person signs
 * out.
 */
import {
  createProject,
  duplicateProject,
  getProject,
  importProject,
  listWorkspaceProjects,
  updateProject,
  type Project,
  type ProjectInput,
} from '../../api/projects.ts'
import { registerSignOutReset } from '../../core/sign-out.ts'
import { patchOnce } from '../../ui/forms/change-once.ts'
import { makeOnce } from '../../ui/forms/made-once.ts'

/**
 * The name must match exactly and the person must be the owner, so somebody else's project of the
 * same name is not taken for the one sought. Callers trim first: ' Plan ' is looked for as 'Plan'.
 */
const lookFor = (orgSlug: string, wsSlug: string, name: string) => ({
  list: () => listWorkspaceProjects(orgSlug, wsSlug),
  isIt: (project: Project) => project.name === name && project.myRole === 'owner',
})

/** Creates a project once, however often somebody tries: only the answer may have got lost. */
export const createProjectOnce = (orgSlug: string, wsSlug: string, input: ProjectInput) =>
  makeOnce(
    ['project', orgSlug, wsSlug, input],
    () => createProject(orgSlug, wsSlug, input),
    lookFor(orgSlug, wsSlug, input.name.trim()),
  )

export const importProjectOnce = (orgSlug: string, wsSlug: string, exported: { project: { name: string } }) =>
  makeOnce(
    ['import', orgSlug, wsSlug, exported],
    () => importProject(orgSlug, wsSlug, exported),
    lookFor(orgSlug, wsSlug, exported.project.name.trim()),
  )

export const updateProjectOnce = (orgSlug: string, wsSlug: string, id: string, changes: Partial<Project>) =>
  patchOnce(
    changes,
    (patch) => updateProject(orgSlug, wsSlug, id, patch),
    () => getProject(orgSlug, wsSlug, id),
  )

/** Copies that lack some of their columns. */
const unfinished = new Map<string, Project>()
registerSignOutReset(() => unfinished.clear())

/** The same for a copy: one that broke off in between is finished. */
export async function duplicateProjectOnce(orgSlug: string, wsSlug: string, sourceId: string, name: string) {
  const key = JSON.stringify([orgSlug, wsSlug, sourceId, name])
  const project = await duplicateProject(orgSlug, wsSlug, sourceId, name, async () => {
    const begun = unfinished.get(key) ?? (await createProjectOnce(orgSlug, wsSlug, { name }))
    // If duplicateProject rejects after this, the entry stays, and the next call with the same
    // four arguments gets this project back instead of creating another.
    unfinished.set(key, begun)
    return begun
  })
  unfinished.delete(key)
  return project
}
