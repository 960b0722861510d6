import { useEffect, useEffectEvent } from 'react'
import type { Project } from '../../../api/projects.ts'
import { useLiveList } from '../../../core/live-list.ts'
import { useProjectList } from '../../../shell/projects/project-list.ts'
import { projectKeys, type ProjectId } from './records.ts'

/** The project as it is called by now: the list in the sidebar hears of what happens to it. */
export function useCurrentProject(id: ProjectId, read: Project) {
  const { projects, change } = useProjectList()
  const record = useLiveList<Project>(projectKeys(id).project)
  const listed = projects.find((project) => project.id === id.projectId)
  const isListed = listed !== undefined
  // Gone from the list it is deleted, or closed to the person: the cloud says so when it is asked again.
  const look = useEffectEvent(record.refresh)
  useEffect(() => (isListed ? () => look() : undefined), [isListed])
  return {
    project: listed && listed.updatedAt > read.updatedAt ? { ...read, ...listed } : read,
    projectUpdated(next: Project) {
      record.change(() => next)
      change({ type: 'updated', project: next })
    },
  }
}
