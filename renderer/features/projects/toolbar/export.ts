import { useState } from 'react'
import { exportProject } from '../../../api/projects.ts'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { saveFile } from '../../../ui/preview/file.ts'
import { cardsToCsv, exportName } from '../logic/csv.ts'
import { useProjectData, useProjectOperations, useScopeData } from '../page-context.ts'

/** Saves the whole project as the cloud writes it, one export at a time; absent while one runs. */
export function useProjectExport() {
  const t = useText()
  const { addNotification } = useNotifications()
  const { orgSlug, wsSlug, project } = useProjectData()
  const { showError } = useProjectOperations()
  const [isRunning, setRunning] = useState(false)
  const run = async () => {
    setRunning(true)
    showError(null)
    try {
      const exported = JSON.stringify(await exportProject(orgSlug, wsSlug, project.id), null, 2)
      saveFile(new Blob([exported], { type: 'application/json' }), `quillon-board-${exportName(project.name, 'json')}`)
      addNotification({ type: 'success', message: t('export.projectExported') })
    } catch (error) {
      showError(safeErrorMessage(error, t('export.exportFailed')))
    }
    setRunning(false)
  }
  return isRunning ? undefined : () => void run()
}

/** Saves the cards as a table; absent until all of them are here. */
export function useCsvExport() {
  const t = useText()
  const { addNotification } = useNotifications()
  const { project, cards, isPartial, members } = useProjectData()
  const { columns, scopeTasks } = useScopeData()
  if (isPartial) return
  return () => {
    const table = cardsToCsv({ cards, members, columns, scopeTasks }, t)
    saveFile(new Blob([table], { type: 'text/csv;charset=utf-8' }), exportName(project.name, 'csv'))
    addNotification({ type: 'success', message: t('export.csvCompleted') })
  }
}
