/*
 * Builds what a person may do with the scopes and views of one project. A change goes to the cloud
 * first, then into the lists that the page draws from, and is then announced through tellPage.
 * Renames and deletions go through trying, which shows a failure and answers true or false.
 * createScope, createView and updateView reject instead and leave a failure to their caller.
 */
import {
  createProjectScope,
  createScopeView,
  deleteProjectScope,
  deleteScopeView,
  listProjectScopes,
  listProjectViews,
  type ScopeView,
  updateProjectScope,
  updateScopeView,
} from '../../../api/scopes.ts'
import { tellPage } from '../../../api/page-events.ts'
import type { ProjectAbilities } from '../../../contexts/project-abilities.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { text } from '../../../core/i18n.ts'
import { removeRecentNavView } from '../../../core/recent-nav.ts'
import type { TextKey } from '../../../core/texts.ts'
import type { ToastType } from '../../../core/toasts.ts'
import { newestIn, patchOnce, removeOnce } from '../../../ui/forms/change-once.ts'
import { makeOnce } from '../../../ui/forms/made-once.ts'
import { drop, put, replace } from '../logic/list-changes.ts'
import type { ScopeOperations } from '../page-context.ts'
import type { ProjectLists } from './lists.ts'
import type { ProjectId } from './records.ts'

interface ScopeDesk {
  id: ProjectId
  scopeId: string | undefined
  lists: ProjectLists
  can: ProjectAbilities
  isOwner: boolean
  tell(type: ToastType, message: string): void
  /** Shows what was just made, if its dialog is still open. */
  show(panel: 'createScope' | 'createView', scopeId: string, viewId?: string): void
}

/**
 * A fresh look at one row, as patchOnce takes it: the whole list is read and the row picked by its
 * id. A missing row throws, so nobody goes on with undefined.
 */
const rowIn =
  <Row extends { id: string }>(read: () => Promise<readonly Row[]>, id: string) =>
  async () => {
    const row = (await read()).find((one) => one.id === id)
    if (!row) throw new Error(`${id} is gone.`)
    return row
  }

/**
 * An operation without its right is missing from the answer altogether, as spreading false adds no
 * key. Deleting a scope takes ownership besides the right.
 */
export function scopeOperations(desk: ScopeDesk): ScopeOperations {
  const { id, scopeId: openScopeId, lists, can, isOwner, tell, show } = desk
  const { orgSlug, wsSlug, projectId } = id
  const at = [orgSlug, wsSlug, projectId] as const
  const { scopes, views } = lists
  const announce = () => tellPage('scope-views-changed', { projectId })
  // The announcement stands behind the work, so a change that failed is told to the person but not
  // to the page.
  const trying = async (fallback: TextKey, work: () => Promise<unknown>) => {
    try {
      await work()
      announce()
      return true
    } catch (error) {
      tell('error', safeErrorMessage(error, text(fallback)))
      return false
    }
  }
  const newestScopes = newestIn(scopes, () => listProjectScopes(...at))
  const newestViews = newestIn(views, () => listProjectViews(...at))
  // Neither catches nor announces: renameView gets both from trying, while updateView announces by
  // itself. The list takes the row that patchOnce answers with, not the bare changes.
  const changeView = async ({ scopeId, id: viewId }: ScopeView, changes: Partial<ScopeView>) => {
    const send = () => updateScopeView(...at, scopeId, viewId, changes)
    views.change(replace(await patchOnce(changes, send, rowIn(newestViews, viewId))))
  }

  return {
    ...(can.createScope && {
      async createScope(input) {
        const scope = await makeOnce(['scope', ...at, input], () => createProjectScope(...at, input), {
          list: () => listProjectScopes(...at),
          isIt: ({ name }) => name === input.name,
        })
        // From here on the scope exists. A failed reload of the views is therefore swallowed;
        // otherwise the caller would hear of a failure although the scope was made.
        scopes.change(put(scope))
        // It comes with a view.
        await views.reload().catch(() => {})
        tell('success', text('project.scopeCreated', { name: scope.name }))
        announce()
        show('createScope', scope.id)
        return scope
      },
    }),
    ...(can.editScope && {
      async createView(input, scopeId = openScopeId) {
        if (!scopeId) throw new Error(text('api.scopes.createViewError'))
        const view = await makeOnce(['view', ...at, scopeId, input], () => createScopeView(...at, scopeId, input), {
          // The list covers all views of the project. Unless it is narrowed to this scope, a view
          // of the same name and type in another scope would pass for the new one.
          list: async () => (await listProjectViews(...at)).filter((one) => one.scopeId === scopeId),
          isIt: ({ name, type }) => name === input.name && type === input.type,
        })
        views.change(put(view))
        announce()
        show('createView', view.scopeId, view.id)
        return view
      },
      renameScope: (scopeId, name) =>
        trying('project.scopeRenameError', async () => {
          const send = () => updateProjectScope(...at, scopeId, { name })
          scopes.change(replace(await patchOnce({ name }, send, rowIn(newestScopes, scopeId))))
        }),
      renameView: (view, name) => trying('project.viewRenameError', () => changeView(view, { name })),
      async updateView(view, changes) {
        await changeView(view, changes)
        announce()
      },
      deleteView: (view) =>
        trying('project.viewDeleteError', async () => {
          // The removal has to succeed before the recent entry and the row go; if it throws, both
          // stay as they were.
          await removeOnce(view.id, () => deleteScopeView(...at, view.scopeId, view.id), newestViews)
          removeRecentNavView(projectId, view.id)
          views.change(drop(view.id))
        }),
    }),
    ...(can.deleteScope &&
      isOwner && {
        deleteScope: (scopeId) =>
          trying('project.scopeDeleteError', async () => {
            await removeOnce(scopeId, () => deleteProjectScope(...at, scopeId), newestScopes)
            scopes.change(drop(scopeId))
            tell('success', text('project.scopeDeleted'))
          }),
      }),
  }
}
