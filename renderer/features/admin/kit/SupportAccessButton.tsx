import { LogIn } from 'lucide-react'
import { useState } from 'react'
import { beginSupportAccess, getCurrentSupportAccess } from '../../../api/support-access.ts'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { usePlatform } from '../../../contexts/platform.tsx'
import { workspacePath } from '../../../contexts/session/last-workspace.ts'
import { useSupportAccess } from '../../../contexts/support-access.tsx'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { lookBriefly } from '../../../core/pause.ts'
import { Button } from '../../../ui/Button.tsx'
import { IconButton } from '../../../ui/IconButton.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import { supportAddress, type SupportAccessTarget } from './support-address.ts'

/** The address of the workspace; only the answer that says it may have got lost. */
async function begin(workspaceId: string) {
  try {
    return (await beginSupportAccess(workspaceId)).url
  } catch (failure) {
    const now = await lookBriefly(getCurrentSupportAccess())
    if (!now?.active || now.workspace.id !== workspaceId) throw failure
    return `${workspacePath({ orgSlug: now.organization.slug, wsSlug: now.workspace.slug })}/cockpit`
  }
}

interface Props {
  workspaceId: string
  /** An icon in the row of a table, which has no room for words: what fails is said in a notice. */
  compact?: boolean
  target?: SupportAccessTarget
  label?: string
}

/** Opens somebody's workspace in a new window of the browser, to read along for a while. */
export function SupportAccessButton({ workspaceId, compact = false, target, label: given }: Props) {
  const t = useText()
  const label = given ?? t('admin.workspaceDetail.visitWorkspace')
  const isDesktop = usePlatform()?.isDesktop ?? false
  const access = useSupportAccess()
  const { addNotification } = useNotifications()
  const [isBusy, setBusy] = useState(false)
  const [failure, setFailure] = useState<string | null>(null)
  const say = (message: string) => (compact ? addNotification({ type: 'error', message }) : setFailure(message))

  const visit = async () => {
    if (isBusy) return
    setFailure(null)
    // The program opens no other window, and a session without one would be of no use.
    if (isDesktop) return say(t('admin.workspaceDetail.supportAccessInBrowser'))
    // Only a click may open a window: it has to be there before the cloud is asked.
    const opened = window.open('about:blank', '_blank')
    if (!opened) return say(t('admin.workspaceDetail.supportAccessPopupBlocked'))
    opened.opener = null
    setBusy(true)
    try {
      const url = await begin(workspaceId)
      await access?.refreshSupportAccess()
      opened.location.href = supportAddress(url, window.location.origin, target)
    } catch (error) {
      opened.close()
      say(safeErrorMessage(error, t('admin.workspaceDetail.supportAccessFailed')))
    }
    setBusy(false)
  }

  if (compact)
    return (
      <IconButton
        icon={isBusy ? <Spinner /> : <LogIn />}
        label={label}
        size="sm"
        aria-busy={isBusy}
        disabled={isBusy}
        onClick={(event) => {
          event.stopPropagation()
          void visit()
        }}
      />
    )
  return (
    <div className="grid gap-1.5">
      <Button
        variant="secondary"
        className="w-full"
        aria-label={label}
        aria-busy={isBusy}
        disabled={isBusy}
        onClick={(event) => {
          event.stopPropagation()
          void visit()
        }}
      >
        {isBusy ? <Spinner /> : <LogIn size={16} aria-hidden />}
        {isBusy ? t('common.loading') : label}
      </Button>
      {failure && (
        <p role="alert" className="text-xs leading-4.5 text-error select-text">
          {failure}
        </p>
      )}
    </div>
  )
}
