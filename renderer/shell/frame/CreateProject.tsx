/*
 * Shows the project creation dialog through a slot when the app panel asks for it. A created
 * project goes into the project list, is announced, and then becomes the current page.
 */
import { useState } from 'react'
import { useNavigate } from 'react-router'
import type { Project } from '../../api/projects.ts'
import { useNotifications } from '../../contexts/notifications.tsx'
import { useText } from '../../core/i18n.ts'
import { Slot } from '../Slot.tsx'
import { isCase } from '../projects/project-links.ts'
import { useProjectList } from '../projects/project-list.ts'
import { useAppPanel } from './app-panel.ts'
import { useFramePlace } from './frame-place.ts'
import type { ProjectKind } from './slots.ts'

/** The dialog that creates a project, and the way on to the new one. */
export function CreateProject({ kind }: { kind: ProjectKind }) {
  const t = useText()
  const navigate = useNavigate()
  const { addNotification } = useNotifications()
  const { panel, closePanel } = useAppPanel()
  const { orgSlug, wsSlug, wsBase } = useFramePlace()
  const { change } = useProjectList()
  const isOpen = panel === 'createProject'
  const [wasOpened, setOpened] = useState(isOpen)
  // Setting state while rendering makes React render again at once, and the `wasOpened` check
  // prevents a loop. It never goes back to false, so the slot stays mounted after closing and gets
  // `isOpen` false.
  if (isOpen && !wasOpened) setOpened(true)
  if (!wasOpened || !wsBase) return null

  const enter = (project: Project) => {
    change({ type: 'created', project })
    addNotification({
      type: 'success',
      message: t(isCase(project) ? 'dashboard.caseCreated' : 'dashboard.projectCreated'),
    })
    // With the panel still open the new page replaces the history entry, so Back does not return
    // to the dialog; otherwise it is added as a new entry.
    void navigate(`${wsBase}/projects/${project.id}`, { replace: isOpen })
  }
  return (
    <Slot
      name="createProject"
      isOpen={isOpen}
      onClose={closePanel}
      orgSlug={orgSlug}
      wsSlug={wsSlug}
      initialKind={kind}
      onCreated={enter}
      onImport={() => void navigate(`${wsBase}?dashboardPanel=import-project`)}
    />
  )
}
