/*
 * Lists the projects or cases it is given and holds the state their rows share: whose menu is
 * open, which one is being renamed and which one is to be deleted. Rows and menu report back
 * through callbacks. Renaming and copying send their requests from here and pass the result to the
 * project list through change, while deletion is left to ProjectDeletion. With no projects,
 * EmptyTree takes the place of the rows.
 */
import { useState } from 'react'
import { useNavigate } from 'react-router'
import { duplicateProject, updateProject, type Project } from '../../api/projects.ts'
import { useNotifications } from '../../contexts/notifications.tsx'
import { safeErrorMessage } from '../../core/errors.ts'
import { useText } from '../../core/i18n.ts'
import { Skeleton } from '../../ui/Skeleton.tsx'
import { PHONE_WIDTH, useMediaQuery } from '../../ui/useMediaQuery.ts'
import { useFramePlace } from '../frame/frame-place.ts'
import type { ProjectKind } from '../frame/slots.ts'
import { useFavoriteProjects } from '../projects/favourites.ts'
import { projectDot } from '../projects/project-colours.ts'
import { useProjectList } from '../projects/project-list.ts'
import { projectHref, useProjectLinks } from '../projects/project-links.ts'
import { useGeneratingProjects } from '../tasks/generating-projects.ts'
import { useProjectRights } from './project-rights.ts'
import { ProjectDeletion } from './ProjectDeletion.tsx'
import { ProjectMenu } from './ProjectMenu.tsx'
import { ProjectRow, type MenuTarget, type RowActions } from './ProjectRow.tsx'

const NOTE = 'px-2 py-1.5 text-xs text-faint'

/**
 * Says why there are no rows. Loading is checked before failure, so the text about having none
 * appears only when a load is neither running nor failed; after a failure there is a button to
 * load again.
 */
function EmptyTree({ kind }: { kind: ProjectKind }) {
  const t = useText()
  const { isLoading, loadFailed, reload } = useProjectList()
  if (isLoading)
    return (
      <div role="status" aria-label={t('common.loading')} className="grid grid-cols-1 gap-3 px-2 py-2">
        <Skeleton className="h-3 w-4/5 rounded-sm" />
        <Skeleton className="h-3 w-3/5 rounded-sm" />
      </div>
    )
  if (!loadFailed) return <p className={NOTE}>{t(kind === 'case' ? 'sidebar.noCases' : 'sidebar.noProjects')}</p>
  return (
    <div role="alert" className={NOTE}>
      {t('sidebar.projectsLoadFailed')}{' '}
      <button type="button" className="text-accent-text hover:underline" onClick={() => reload()}>
        {t('common.retry')}
      </button>
    </div>
  )
}

/** The projects or the cases of the workspace, and all that can be done to them without opening them. */
export function ProjectTree({ kind, projects }: { kind: ProjectKind; projects: readonly Project[] }) {
  const t = useText()
  const navigate = useNavigate()
  const { addNotification } = useNotifications()
  const { orgSlug, wsSlug, wsBase, projectId } = useFramePlace()
  // The whole list, not just the projects passed in, because a row's dot comes from the position
  // in it: the first case shown may be at index 2 here. indexOf compares objects, so the projects
  // passed in must be the same objects as in this list, or the index is -1.
  const { projects: all, change } = useProjectList()
  const favourites = useFavoriteProjects()
  const generating = useGeneratingProjects()
  const rightsOf = useProjectRights()
  const linkOf = useProjectLinks()
  const isPhone = useMediaQuery(PHONE_WIDTH)
  // Holds the target instead of a flag, so one menu serves all rows and opening it for another
  // project replaces the first.
  const [menu, setMenu] = useState<MenuTarget | null>(null)
  const [renamingId, setRenamingId] = useState<string | null>(null)
  // Setting this deletes nothing yet. It hands the project to ProjectDeletion, which stays mounted
  // and gets null while there is nothing to delete.
  const [doomed, setDoomed] = useState<Project | null>(null)

  const complain = (error: unknown, fallback: string) =>
    addNotification({ type: 'error', message: safeErrorMessage(error, fallback) })
  // The row stays in renaming state until the request has ended, and leaves it after a failure
  // too, since the catch reports the error and lets the code run on. If Alpha's save ends while
  // Beta is being renamed, now is Beta's id, differs from Alpha's and is kept.
  const rename = async (id: string, name: string) => {
    try {
      // The list takes the project as the request returned it, not the typed name, and only after
      // success; a failure leaves the list untouched.
      change({ type: 'updated', project: await updateProject(orgSlug, wsSlug, id, { name }) })
    } catch (error) {
      complain(error, t('api.projects.updateError'))
    }
    // Somebody may be typing another name by now.
    setRenamingId((now) => (now === id ? null : now))
  }
  const duplicate = async ({ id, name }: Project) => {
    try {
      const project = await duplicateProject(orgSlug, wsSlug, id, t('sidebar.copyName', { name }))
      // The list hears of the copy before its page is opened, so the address never points to a
      // project that the list has not been told about.
      change({ type: 'created', project })
      // Awaited within the try, so a navigation that rejects is reported like a failed copy.
      await navigate(projectHref(wsBase, project))
    } catch (error) {
      complain(error, t('api.projects.createError'))
    }
  }

  const actions: RowActions = { openMenu: setMenu, rename, setRenaming: setRenamingId, remove: setDoomed }
  return (
    <nav aria-label={t(kind === 'case' ? 'common.cases' : 'common.projects')}>
      {projects.length === 0 ? (
        <EmptyTree kind={kind} />
      ) : (
        <ul className="grid grid-cols-1 gap-px">
          {projects.map((project, index) => {
            const { canRename, canDelete } = rightsOf(project)
            return (
              <ProjectRow
                key={project.id}
                project={project}
                index={index}
                dot={projectDot(all.indexOf(project))}
                to={linkOf(project)}
                wsBase={wsBase}
                isPhone={isPhone}
                canRename={canRename}
                canDelete={canDelete}
                isCurrent={project.id === projectId}
                isGenerating={generating.has(project.id)}
                isFavourite={favourites.has(project.id)}
                isMenuOpen={project.id === menu?.project.id}
                isRenaming={project.id === renamingId}
                actions={actions}
              />
            )
          })}
        </ul>
      )}
      {menu && (
        <ProjectMenu
          key={menu.project.id}
          target={menu}
          onClose={() => setMenu(null)}
          onRename={() => setRenamingId(menu.project.id)}
          onDuplicate={() => void duplicate(menu.project)}
          onDelete={() => setDoomed(menu.project)}
        />
      )}
      <ProjectDeletion project={doomed} onEnd={() => setDoomed(null)} />
    </nav>
  )
}
