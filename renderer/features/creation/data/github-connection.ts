/*
 * Reads whether a workspace is connected to GitHub and leads people through connecting it. connect
 * fetches a session address, opens it in the system's browser or a popup, and then stores a run
 * number in wait, which starts the polling effect. Polling ends with a connection, a closed popup
 * or the time limit, and a completion message from the popup can end it sooner. The run counter
 * makes answers of older runs count for nothing, and disabling the hook clears the wait and closes
 * the popup.
 */
import { useQuery } from '@tanstack/react-query'
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { createGithubConnectSession, getGithubStatus } from '../../../api/github.ts'
import { hasBridgeApiFetch } from '../../../core/bridge.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { openExternal } from '../../../core/outside-links.ts'
import { usePopupCompletion } from '../../../ui/behaviour/popup-messages.ts'
import { oauthConnectErrorMessage, openPopupWindow } from '../../../ui/behaviour/popup-sign-in.ts'

/**
 * Counted from the end of one look to the start of the next, so slow answers do not pile up.
 */
const CHECK_MS = 1500
/**
 * Compared after a look has come back, so the wait may last a little longer than this.
 */
const LIMIT_MS = 120_000

/** Whether the workspace is connected to GitHub, and the way there without leaving the screen. */
export function useGithubWorkspaceConnection(orgSlug: string, wsSlug: string, isEnabled: boolean) {
  const t = useText()
  const {
    data,
    error: readError,
    isFetching,
    refetch,
  } = useQuery({
    queryKey: ['github-status', orgSlug, wsSlug],
    queryFn: () => getGithubStatus(orgSlug, wsSlug),
    enabled: isEnabled,
  })
  const [connectError, setConnectError] = useState('')
  // Null means no wait, "opening" means the session is being fetched, and a number is the run
  // being polled. A new number restarts the effect with a fresh time limit.
  const [wait, setWait] = useState<'opening' | number | null>(null)
  const popup = useRef<Window>(null)
  const attempt = useRef(0)
  // Resets state during rendering, so the disabled hook does not show an old wait first. The
  // condition is false after the reset, which keeps this from looping.
  if (!isEnabled && (wait !== null || connectError)) {
    setWait(null)
    setConnectError('')
  }

  const end = (error = '') => {
    setWait(null)
    setConnectError(error)
  }
  const connect = async () => {
    // Takes a new number for this run. A later connect, or disabling the hook, raises the counter,
    // and this run then stops at the comparison after the request.
    const run = ++attempt.current
    setConnectError('')
    setWait('opening')
    try {
      const url = await createGithubConnectSession(orgSlug, wsSlug)
      if (run !== attempt.current) return
      // The window of the program opens no other: the system's browser does.
      if (hasBridgeApiFetch()) openExternal(url)
      else {
        popup.current = openPopupWindow(url, 'quillon-github-workspace', 640, 780)
        // Leaves before wait becomes a number, so nothing is polled for a window that did not
        // open.
        if (!popup.current) return end(t('github.workspacePanel.popupBlocked'))
      }
      // Who has a connection gives it access to more there: that has no end to wait for, and the window stays open.
      setWait(data?.workspaceConnected ? null : run)
    } catch (failure) {
      if (run === attempt.current) end(safeErrorMessage(failure, t('github.workspacePanel.connectError')))
    }
  }
  // The cleanup runs when the hook is disabled or unmounted. Raising the counter also stops a
  // session request still under way from opening a window later.
  useEffect(() => {
    const closePopup = () => {
      attempt.current++
      popup.current?.close()
      popup.current = null
    }
    return isEnabled ? closePopup : undefined
  }, [isEnabled])

  // A failed request counts as not connected, so a short network problem does not end the wait.
  const check = useEffectEvent(async () => {
    const status = await getGithubStatus(orgSlug, wsSlug).catch(() => null)
    return status?.workspaceConnected ?? false
  })
  // Fetches the status before ending the wait, so the screen does not fall back to unconnected in
  // between.
  const onConnected = useEffectEvent(async () => {
    popup.current?.close()
    popup.current = null
    await refetch()
    end()
  })
  const onGivenUp = useEffectEvent((reason: 'connectError' | 'desktopTimeout') =>
    end(t(`github.workspacePanel.${reason}`)),
  )
  useEffect(() => {
    if (typeof wait !== 'number') return
    const start = Date.now()
    let isOver = false
    const look = async () => {
      // Noted before the request: if the window closes while the answer is on its way, one more
      // look follows before giving up. With the system's browser there is no popup, and this stays
      // undefined.
      const wasClosed = popup.current?.closed
      const isConnected = await check()
      // The wait may have ended during the request. Without this check an old look could set an
      // error or start another timer.
      if (isOver) return
      if (isConnected) void onConnected()
      else if (wasClosed) onGivenUp('connectError')
      else if (Date.now() - start >= LIMIT_MS) onGivenUp('desktopTimeout')
      else timer = setTimeout(() => void look(), CHECK_MS)
    }
    let timer = setTimeout(() => void look(), CHECK_MS)
    return () => {
      isOver = true
      clearTimeout(timer)
    }
  }, [wait])

  // The popup's own message is quicker than the next look. Success refreshes the status and then
  // ends the wait; anything else shows the reason it gave, or a general text.
  usePopupCompletion('github-connect-complete', popup, ({ ok, errorCode, error }) => {
    if (ok === true) void refetch().then(() => end())
    else end(oauthConnectErrorMessage(t, errorCode, error || t('github.workspacePanel.finishError')))
  })

  return {
    /** Stays while the dialog closes: it would ask for a connection that is there. */
    status: readError ? undefined : data,
    isLoading: isEnabled && isFetching,
    /** Nobody knows whether there is a connection. */
    readError: isEnabled ? readError : null,
    retry: () => void refetch(),
    error: connectError,
    isConnecting: wait !== null,
    connect: () => void connect(),
  }
}
export type GithubConnection = ReturnType<typeof useGithubWorkspaceConnection>
