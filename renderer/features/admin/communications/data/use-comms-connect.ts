import { useEffect, useRef, useState } from 'react'
import { listCommsConnections, startCommsConnection } from '../../../../api/admin-communications.ts'
import { useNotifications } from '../../../../contexts/notifications.tsx'
import { hasBridgeApiFetch } from '../../../../core/bridge.ts'
import { safeErrorMessage } from '../../../../core/errors.ts'
import { useText } from '../../../../core/i18n.ts'
import { openExternal, webAddress } from '../../../../core/outside-links.ts'
import { usePopupCompletion } from '../../../../ui/behaviour/popup-messages.ts'
import { openPopupWindow, usePopupConnectionWatch } from '../../../../ui/behaviour/popup-sign-in.ts'

export type OAuthProvider = 'x' | 'discord'

/** The connections of a service as they are, so that one that is made anew tells itself from before. */
const connectionsTo = async (wanted: OAuthProvider) =>
  (await listCommsConnections()).filter(({ provider }) => provider === wanted).map((one) => JSON.stringify(one))

/** Leads to X or Discord, in a window of ours or in the system's browser, and notices when the account is there. */
export function useCommsConnect(onConnected: (provider: OAuthProvider) => void) {
  const t = useText()
  const { addNotification } = useNotifications()
  const [provider, setProvider] = useState<OAuthProvider | null>(null)
  const [run, setRun] = useState<number | null>(null)
  const popup = useRef<Window>(null)
  const before = useRef<readonly string[]>([])
  /** Counts the starts: one that was given up opens nothing any more. */
  const attempt = useRef(0)
  useEffect(() => () => void attempt.current++, [])

  const end = (error?: string) => {
    attempt.current++
    popup.current = null
    setProvider(null)
    setRun(null)
    if (error) addNotification({ type: 'error', message: error })
  }
  const failed = (wanted: OAuthProvider) =>
    t('admin.communications.connections.oauthFailed', { provider: t(`admin.communications.connections.${wanted}`) })

  const start = async (wanted: OAuthProvider) => {
    if (provider) return
    const mine = ++attempt.current
    const isDesktop = hasBridgeApiFetch()
    // Only a click may open a window: it has to be there before the cloud is asked.
    const opened = isDesktop ? null : openPopupWindow('about:blank', `quillon-comms-${wanted}`)
    if (!isDesktop && !opened) return end(t('admin.communications.connections.popupBlocked'))
    popup.current = opened
    setProvider(wanted)
    try {
      const [known, { url }] = await Promise.all([connectionsTo(wanted), startCommsConnection(wanted)])
      if (mine !== attempt.current) return opened?.close()
      before.current = known
      if (opened) opened.location.href = webAddress(url).href
      else openExternal(url)
      setRun(mine)
    } catch (failure) {
      opened?.close()
      if (mine === attempt.current) end(safeErrorMessage(failure, failed(wanted)))
    }
  }
  const finish = () => {
    if (!provider) return
    end()
    addNotification({ type: 'success', message: t('admin.communications.connections.oauthConnected') })
    onConnected(provider)
  }

  usePopupCompletion('quillon:comms-oauth', popup, ({ payload }) => {
    // A message about another service says nothing about this one.
    if (!provider || payload?.provider !== provider) return
    if (payload.ok === true) finish()
    else
      end(payload.error === 'closed' ? undefined : safeErrorMessage(new Error(String(payload.error)), failed(provider)))
  })
  usePopupConnectionWatch({
    run,
    popupRef: popup,
    connected: async () =>
      provider !== null && (await connectionsTo(provider)).some((one) => !before.current.includes(one)),
    onConnected: finish,
    onClosed: () => end(),
    onTimedOut: () => end(provider ? failed(provider) : undefined),
  })
  return {
    /** The service that somebody is connecting right now. */
    provider,
    start: (wanted: OAuthProvider) => void start(wanted),
    /** Only where no window of ours could be closed instead. */
    stop: provider !== null && hasBridgeApiFetch() ? () => end() : undefined,
  }
}
export type CommsConnect = ReturnType<typeof useCommsConnect>
