/*
 * Connects the list editor with the data and operations of the current project. It picks the
 * project's own list or the workspace's, works out which status each column stands for, and passes
 * on saving, reading and resetting. Without progress work to call it shows the same list
 * read-only, and a partly loaded list gives way to a retry.
 */
import { useState } from 'react'
import { statusForColumn } from '../../../api/progress-status-rules.ts'
import { useText } from '../../../core/i18n.ts'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { PaneFailed } from '../../../ui/layout/PaneState.tsx'
import { useBoards, useProjectData, useProjectOperations } from '../../projects/public.ts'
import { useProgressWork } from './progress.ts'
import ProgressStatusesEditor from './ProgressStatusesEditor.tsx'

/** The project's own progress statuses, or those of the workspace until it has any. */
export function ProjectProgressStatusesPanel() {
  const { projectId, progressStatuses, progressStatusesInherited, ...project } = useProjectData()
  const { reloadProgress } = useProjectOperations()
  const t = useText()
  const work = useProgressWork()
  const { boards, isComplete } = useBoards(work !== null)
  const [error, setError] = useState('')
  const editor = {
    variant: 'project',
    owner: projectId,
    inherited: progressStatusesInherited,
    statuses: progressStatusesInherited ? project.workspaceProgressStatuses : progressStatuses,
  } as const
  // One status id for each column of each board, with repeats, since they are counted below; the
  // count stays unknown until the boards are complete.
  const standsFor = boards.flatMap(({ columns = [] }) =>
    columns.map((column, at) => statusForColumn(editor.statuses, column, columns.length, at, columns).id),
  )
  // Stands below the hooks, which have to run in the same order on every render.
  if (project.areProgressStatusesPartial)
    return <PaneFailed description={t('api.progressStatuses.fetchError')} onRetry={reloadProgress} />
  return (
    <div className="grid gap-4">
      {error && (
        <Callout tone="error" role="alert">
          {error}
        </Callout>
      )}
      {work ? (
        <ProgressStatusesEditor
          {...editor}
          onSave={work.save}
          onRead={work.read}
          columnsOf={(statusId) => (isComplete ? standsFor.filter((id) => id === statusId).length : undefined)}
          onReset={async () => {
            setError('')
            // Caught here, so the message shows above the editor and the editor sees the reset as
            // finished.
            await work.reset().catch((failure: Error) => setError(failure.message))
          }}
        />
      ) : (
        <ProgressStatusesEditor
          {...editor}
          readOnly
          onSave={() => Promise.resolve()}
          onRead={() => Promise.resolve([])}
        />
      )}
    </div>
  )
}
