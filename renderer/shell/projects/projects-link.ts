import type { Project } from '../../api/projects.ts'
import { openRooms } from '../../api/realtime.ts'

export type ProjectsEvent =
  | { type: 'denied' }
  /** Changes may have been missed. */
  | { type: 'missed' }
  | { type: 'created'; project: Project }
  | { type: 'updated'; project: Partial<Project> & { id: string } }
  | { type: 'deleted'; id: string }

/** Hears what happens to the projects of a workspace, until the returned function is called. */
export function followProjects(workspaceId: string, tell: (event: ProjectsEvent) => void) {
  let wasConnected = false
  const link = openRooms(
    'scope',
    { 'workspace-projects': workspaceId },
    {
      on: {
        'project:created': (project: Project) => tell({ type: 'created', project }),
        'project:updated': (project: Project) => tell({ type: 'updated', project }),
        'project:deleted': ({ id }: { id: string }) => tell({ type: 'deleted', id }),
      },
      onMissed: () => tell({ type: 'missed' }),
      onRefused: () => tell({ type: 'denied' }),
      onState(state) {
        // Once there was a link, it finds its own way back.
        if (state === 'unreachable' && !wasConnected) tell({ type: 'denied' })
        wasConnected ||= state === 'joined' || state === 'refused'
      },
    },
  )
  return link.close
}
