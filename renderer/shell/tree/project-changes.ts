/*
 * Gives the sidebar two actions on a project, renaming and duplicating. Each one waits for its
 * request and only then reports the result to the shared project list through `change`, so a
 * refused request never touches the list. What is thrown on the way ends as an error notification
 * and does not reach the caller.
 */
import { useNavigate } from 'react-router'
import type { Project } from '../../api/projects.ts'
import { useNotifications } from '../../contexts/notifications.tsx'
import { safeErrorMessage } from '../../core/errors.ts'
import { useText } from '../../core/i18n.ts'
import { useFramePlace } from '../frame/frame-place.ts'
import { useProjectList } from '../projects/project-list.ts'
import { projectHref } from '../projects/project-links.ts'
import { duplicateProjectOnce, updateProjectOnce } from '../projects/project-once.ts'

/** Changes projects from the sidebar. A failure says so, and leaves the project as it was; `rename` answers false then. */
export function useProjectChanges() {
  const t = useText()
  const navigate = useNavigate()
  const { addNotification } = useNotifications()
  const { orgSlug, wsSlug, wsBase } = useFramePlace()
  const { change } = useProjectList()
  const complain = (error: unknown, fallback: string) =>
    addNotification({ type: 'error', message: safeErrorMessage(error, fallback) })
  return {
    async rename(id: string, name: string) {
      try {
        change({ type: 'updated', project: await updateProjectOnce(orgSlug, wsSlug, id, { name }) })
        return true
      } catch (error) {
        complain(error, t('api.projects.updateError'))
        return false
      }
    },
    async duplicate({ id, name }: Project) {
      try {
        const project = await duplicateProjectOnce(orgSlug, wsSlug, id, t('sidebar.copyName', { name }))
        change({ type: 'created', project })
        // The link is built from the project that the request gave back, not from the original, so
        // this has to wait for the answer.
        await navigate(projectHref(wsBase, project))
      } catch (error) {
        complain(error, t('api.projects.createError'))
      }
    },
  }
}
