import { useEffect, useEffectEvent } from 'react'
import { useAuth } from '../../../contexts/auth.tsx'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { useOrgWorkspace } from '../../../contexts/org-workspace.tsx'
import { usePermissions } from '../../../contexts/permissions.ts'
import { usePlatform } from '../../../contexts/platform.tsx'
import { text } from '../../../core/i18n.ts'
import { warnFailure } from '../../../core/warnings.ts'
import { runnerPanelErrorMessage } from '../rules/texts.ts'
import type { SetupCommandResult } from './carry-out.ts'
import { handOverWorkspace } from './hand-over.ts'
import { runSetupCommands } from './setup-commands.ts'

const RETRY_MS = 15_000

/** What this computer does for the workspace on the screen, without showing anything. */
export default function WorkspaceTasks() {
  const desktop = usePlatform()?.desktop
  const userId = useAuth().user?.id
  const { currentOrg, currentWorkspace } = useOrgWorkspace()
  const { can } = usePermissions()
  const { addNotification } = useNotifications()
  const orgSlug = currentOrg?.slug
  const wsSlug = currentWorkspace?.slug
  const workspaceId = currentWorkspace?.id
  const mayUseAi = can('ai.use')

  useEffect(() => {
    if (!desktop || !workspaceId || !userId) return
    let timer: ReturnType<typeof setTimeout> | undefined
    let isOver = false
    const attempt = () =>
      handOverWorkspace(desktop, workspaceId).catch((error: unknown) => {
        warnFailure('desktop workspace sync', error)
        if (!isOver) timer = setTimeout(() => void attempt(), RETRY_MS)
      })
    void attempt()
    return () => {
      isOver = true
      clearTimeout(timer)
    }
  }, [desktop, workspaceId, userId])

  /** Nobody here may have pressed anything: it is said, and can be taken back at once. */
  const onDone = useEffectEvent(({ acceptsMissions }: SetupCommandResult) => {
    if (acceptsMissions !== true) return
    addNotification({
      type: 'info',
      message: text('desktop.setup.missionsAccepted'),
      action: {
        label: text('desktop.localRunners.execution.pause'),
        onAction: () =>
          void desktop?.localExecution
            .stop()
            .catch((error: unknown) => addNotification({ type: 'error', message: runnerPanelErrorMessage(error) })),
      },
    })
  })
  useEffect(() => {
    if (!desktop || !mayUseAi || !workspaceId || !orgSlug || !wsSlug || !userId) return
    return runSetupCommands(desktop, { workspaceId, orgSlug, wsSlug, userId }, (result) => onDone(result))
  }, [desktop, mayUseAi, workspaceId, orgSlug, wsSlug, userId])
  return null
}
