import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { createProjectGithubConnectSession } from '../../../api/github.ts'
import { usePlatform } from '../../../contexts/platform.tsx'
import { CLOUD_API_BASE_URL } from '../../../core/cloud-address.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { openExternal } from '../../../core/outside-links.ts'
import { warnOnFailure } from '../../../core/warnings.ts'
import {
  isTrustedPopupMessage,
  oauthConnectErrorMessage,
  openPopupWindow,
} from '../../../ui/behaviour/popup-sign-in.ts'
import { useProjectData } from '../page-context.ts'

interface Completion {
  type?: unknown
  projectId?: unknown
  ok?: unknown
  errorCode?: string
  error?: string
}

interface Connection {
  onError(message: string): void
  /**
   * The person has been at GitHub: whatever is known of it may have changed. Where GitHub itself says that it is done,
   * the workspace may have got the repository that was missing.
   */
  onReturn(isDone: boolean): Promise<void>
}

/** Leads to GitHub, where people decide which repositories the workspace may use, and notices when they come back. */
export function useGithubConnection({ onError, onReturn }: Connection) {
  const t = useText()
  const isDesktop = Boolean(usePlatform()?.desktop)
  const { orgSlug, wsSlug, projectId } = useProjectData()
  const [isPending, setPending] = useState(false)
  const popup = useRef<Window>(null)
  const waiting = useRef<AbortController>(null)
  useEffect(() => () => waiting.current?.abort(), [])

  /** GitHub is open elsewhere, or in a window that people may also close without an answer. */
  const waitForReturn = () => {
    waiting.current?.abort()
    const listening = new AbortController()
    waiting.current = listening
    const back = () => {
      if (popup.current && !popup.current.closed) return
      listening.abort()
      setPending(false)
      void onReturn(false).catch(warnOnFailure('GitHub status refresh on return'))
    }
    window.addEventListener('focus', back, listening)
  }
  const open = async () => {
    onError('')
    setPending(true)
    try {
      const url = await createProjectGithubConnectSession(orgSlug, wsSlug, projectId)
      if (isDesktop) {
        openExternal(url)
        setPending(false)
        waitForReturn()
        return
      }
      popup.current = openPopupWindow(url, `quillon-github-${projectId}`)
      if (popup.current) return waitForReturn()
      onError(t('github.workspacePanel.popupBlocked'))
    } catch (error) {
      onError(safeErrorMessage(error, t('github.workspacePanel.connectError')))
    }
    setPending(false)
  }

  const hear = useEffectEvent((event: MessageEvent) => {
    const said = event.data as Completion | null
    if (said?.type !== 'github-connect-complete' || said.projectId !== projectId) return
    if (!isTrustedPopupMessage(event, popup.current, CLOUD_API_BASE_URL)) return
    waiting.current?.abort()
    setPending(false)
    popup.current?.close()
    popup.current = null
    if (said.ok === true) {
      onError('')
      onReturn(true).catch((error: unknown) => onError(safeErrorMessage(error, t('common.loadingError'))))
    } else onError(oauthConnectErrorMessage(t, said.errorCode, said.error ?? t('github.workspacePanel.finishError')))
  })
  useEffect(() => {
    const listener = (event: MessageEvent) => hear(event)
    window.addEventListener('message', listener)
    return () => window.removeEventListener('message', listener)
  }, [])
  return { isPending, open: () => void open() }
}
