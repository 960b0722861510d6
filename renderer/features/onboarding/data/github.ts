/*
 * Opens GitHub's connection page in a popup or the system's browser, then lets the popup watch ask
 * the workspace's status until the attempt is settled. Success closes the popup; a closed popup or
 * a timeout goes to `setError`. Failures while opening reject `connect` instead, so its caller has
 * to handle them.
 */
import { useRef, useState } from 'react'
import { createGithubConnectSession, getGithubStatus } from '../../../api/github.ts'
import { hasBridgeApiFetch } from '../../../core/bridge.ts'
import { UserFacingError } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { openExternal } from '../../../core/outside-links.ts'
import { openPopupWindow, usePopupConnectionWatch } from '../../../ui/popup-sign-in.ts'
import type { Place } from './drafts.ts'

/** Leads to GitHub and notices that the workspace was connected there, in whatever window. */
export function useGithubConnection({ orgSlug, wsSlug }: Place, setError: (error: string) => void) {
  const t = useText()
  const popupRef = useRef<Window>(null)
  // Null while nothing is awaited. Calling `connect` during an attempt gives it a new number, for
  // example 2 after 1.
  const [run, setRun] = useState<number | null>(null)
  const [isConnected, setConnected] = useState(false)

  const giveUp = (error: string) => {
    setRun(null)
    setError(error)
  }
  usePopupConnectionWatch({
    run,
    popupRef,
    connected: async () => (await getGithubStatus(orgSlug, wsSlug)).workspaceConnected,
    onConnected() {
      setRun(null)
      setConnected(true)
      setError('')
      popupRef.current?.close()
    },
    onClosed: () => giveUp(t('github.workspacePanel.connectError')),
    onTimedOut: () => giveUp(t('github.workspacePanel.desktopTimeout')),
  })

  return {
    isConnected,
    isPending: run !== null,
    async connect() {
      const url = await createGithubConnectSession(orgSlug, wsSlug)
      // The window of the program opens no other: the system's browser does.
      if (hasBridgeApiFetch()) openExternal(url)
      else {
        popupRef.current = openPopupWindow(url, 'quillon-github-onboarding', 640, 780)
        // Thrown before `setRun`, so a blocked popup starts no new attempt that would wait for an
        // answer.
        if (!popupRef.current) throw new UserFacingError(t('github.workspacePanel.popupBlocked'))
      }
      setRun((run ?? 0) + 1)
    },
  }
}
