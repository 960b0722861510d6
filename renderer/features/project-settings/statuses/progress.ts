import { insertStatusAtProgress } from '../../../api/progress-status-rules.ts'
import {
  listProjectProgressStatuses,
  resetProjectProgressStatuses,
  updateProjectProgressStatuses,
  type ProgressStatus,
} from '../../../api/progress-statuses.ts'
import { useProjectAbilities } from '../../../contexts/project-abilities.ts'
import { safeErrorMessage, UserFacingError } from '../../../core/errors.ts'
import { text } from '../../../core/i18n.ts'
import { useProjectData, useProjectOperations } from '../../projects/public.ts'

type At = readonly [orgSlug: string, wsSlug: string, projectId: string]

async function readProgress(at: At) {
  const progress = await listProjectProgressStatuses(...at)
  if (progress.isPartial) throw new UserFacingError(text('api.progressStatuses.fetchError'))
  return progress
}

/** A status for a percentage that none has, among those that the project has by now. */
export async function statusAt(at: At, progress: number, save = updateProjectProgressStatuses.bind(null, ...at)) {
  const { statuses: known } = await readProgress(at)
  const twin = known.find((status) => status.progress === progress)
  if (twin) return twin
  const { created, statuses } = insertStatusAtProgress(known, progress)
  const saved = await save(statuses)
  return saved.statuses.find(({ id }) => id === created.id) ?? created
}

/** What the owners of a project may do with its progress statuses. All of it rejects with words for the person. */
export function useProgressWork() {
  const { orgSlug, wsSlug, projectId, isOwner } = useProjectData()
  const { editProject } = useProjectAbilities()
  const { progressSaved } = useProjectOperations()
  if (!isOwner || !editProject) return null
  const at = [orgSlug, wsSlug, projectId] as const
  const saying = async <Result>(work: () => Promise<Result>) => {
    try {
      return await work()
    } catch (error) {
      throw new UserFacingError(safeErrorMessage(error, text('progressStatuses.error')), { cause: error })
    }
  }
  const save = (statuses: ProgressStatus[]) =>
    saying(async () => {
      const saved = await updateProjectProgressStatuses(...at, statuses)
      progressSaved(saved)
      return saved
    })
  return {
    save,
    /** The list that the project uses by now, its own or the workspace's. */
    read: () =>
      saying(async () => {
        const progress = await readProgress(at)
        progressSaved(progress)
        return progress.inherited ? progress.workspaceStatuses : progress.statuses
      }),
    reset: () => saying(async () => progressSaved(await resetProjectProgressStatuses(...at))),
    createAt: (progress: number) => saying(() => statusAt(at, progress, save)),
  }
}
