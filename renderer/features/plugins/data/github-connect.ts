import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { createGithubConnectSession, getGithubStatus, type GithubConnectionStatus } from '../../../api/github.ts'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { usePermissions } from '../../../contexts/permissions.ts'
import { hasBridgeApiFetch } from '../../../core/bridge.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { openExternal } from '../../../core/outside-links.ts'
import { usePopupCompletion } from '../../../ui/behaviour/popup-messages.ts'
import { oauthConnectErrorMessage, openPopupWindow } from '../../../ui/behaviour/popup-sign-in.ts'
import { useIsShown } from '../../../ui/behaviour/useIsShown.ts'
import { githubStatusKey } from '../logic/connections.ts'
import type { PluginsPageState } from './page-context.ts'

const FIRST_CHECK_MS = 1000
const CHECK_MS = 1500
const LIMIT_MS = 120_000

/** Leads to GitHub, and notices in any window or browser that the workspace has been connected there. */
export function useGithubConnect({ orgSlug, wsSlug, plugins, panel }: PluginsPageState) {
  const t = useText()
  const { can } = usePermissions()
  const { addNotification } = useNotifications()
  const [error, setError] = useState('')
  /** What was connected when GitHub was opened. */
  const [wait, setWait] = useState<'opening' | { before: string | null } | null>(null)
  const popup = useRef<Window>(null)
  const isHere = useIsShown()

  const end = (message: string) => {
    setWait(null)
    setError(message)
  }
  const start = async () => {
    panel.open('github')
    if (!can('plugin.install')) return setError(t('github.workspacePanel.permissionError'))
    setError('')
    setWait('opening')
    try {
      const before = githubStatusKey(await getGithubStatus(orgSlug, wsSlug))
      const url = await createGithubConnectSession(orgSlug, wsSlug)
      if (!isHere()) return
      if (hasBridgeApiFetch()) openExternal(url)
      else {
        popup.current = openPopupWindow(url, 'quillon-github-workspace')
        if (!popup.current) return end(t('github.workspacePanel.popupBlocked'))
      }
      setWait({ before })
    } catch (failure) {
      end(safeErrorMessage(failure, t('github.workspacePanel.connectError')))
    }
  }

  const read = useEffectEvent(() => getGithubStatus(orgSlug, wsSlug).catch(() => null))
  const onConnected = useEffectEvent(async (github: GithubConnectionStatus) => {
    setWait(null)
    setError('')
    // The window may still say what is known already.
    popup.current = null
    plugins.keep({ github })
    const isRead = await plugins.reload()
    if (!isHere()) return
    if (isRead) addNotification({ type: 'success', message: t('github.workspacePanel.connectedSuccess') })
    else setError(t('plugins.errors.fetchAvailable'))
  })
  const onTimedOut = useEffectEvent(() => {
    setWait(null)
    setError(t('github.workspacePanel.desktopTimeout'))
  })
  useEffect(() => {
    if (wait === null || wait === 'opening') return
    const start = Date.now()
    let isOver = false
    const check = async () => {
      const status = await read()
      if (isOver) return
      if (status?.workspaceConnected && githubStatusKey(status) !== wait.before) void onConnected(status)
      else if (Date.now() - start >= LIMIT_MS) onTimedOut()
      else timer = setTimeout(() => void check(), CHECK_MS)
    }
    let timer = setTimeout(() => void check(), FIRST_CHECK_MS)
    return () => {
      isOver = true
      clearTimeout(timer)
    }
  }, [wait])

  usePopupCompletion('github-connect-complete', popup, ({ ok, errorCode, error: said }) => {
    setWait(null)
    panel.bringBack('github')
    if (ok !== true)
      return setError(oauthConnectErrorMessage(t, errorCode, said || t('github.workspacePanel.finishError')))
    setError('')
    void plugins.reload().then((isRead) => isRead ?? setError(t('plugins.errors.fetchAvailable')))
  })
  return { isPending: wait !== null, error, clearError: () => setError(''), start: () => void start() }
}
export type GithubConnect = ReturnType<typeof useGithubConnect>
