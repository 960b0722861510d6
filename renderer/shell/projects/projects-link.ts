import type { Socket } from 'socket.io-client'
import type { Project } from '../../api/projects.ts'
import { openRealtimeLink } from '../../api/realtime.ts'

export type ProjectsEvent =
  | { type: 'denied' }
  /** Changes may have been missed. */
  | { type: 'missed' }
  | { type: 'created'; project: Project }
  | { type: 'updated'; project: Partial<Project> & { id: string } }
  | { type: 'deleted'; id: string }

/** Hears what happens to the projects of a workspace, until the returned function is called. */
export function followProjects(workspaceId: string, tell: (event: ProjectsEvent) => void) {
  const begin = (socket: Socket) => {
    let wasConnected = false
    let isDenied = false
    const deny = () => {
      if (!isDenied) tell({ type: 'denied' })
      isDenied = true
    }
    socket.on('connect', () => {
      const isBack = wasConnected
      wasConnected = true
      isDenied = false
      socket.emit('join:workspace-projects', workspaceId, (answer?: { ok?: unknown }) => {
        if (answer?.ok !== true) deny()
        else if (isBack) tell({ type: 'missed' })
      })
    })
    // Once there was a link, the socket finds its own way back.
    socket.on('connect_error', () => {
      if (!wasConnected) deny()
    })
    socket.on('project:created', (project: Project) => tell({ type: 'created', project }))
    socket.on('project:updated', (project: Project) => tell({ type: 'updated', project }))
    socket.on('project:deleted', ({ id }: { id: string }) => tell({ type: 'deleted', id }))
    return () => {
      if (wasConnected) socket.emit('leave:workspace-projects', workspaceId)
    }
  }
  return openRealtimeLink('scope', begin, () => tell({ type: 'denied' }))
}
