import { useEffect, useRef, useState } from 'react'
import { buildDiscordConnectUrl, buildXConnectUrl, getDiscordStatus, getXStatus } from '../../../api/plugin-accounts.ts'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { usePermissions } from '../../../contexts/permissions.ts'
import { hasBridgeApiFetch } from '../../../core/bridge.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { openExternal } from '../../../core/outside-links.ts'
import { usePopupCompletion } from '../../../ui/behaviour/popup-messages.ts'
import { openPopupWindow, usePopupConnectionWatch } from '../../../ui/behaviour/popup-sign-in.ts'
import { discordGuildConnectionKeys, xAccountConnectionKeys } from '../logic/connections.ts'
import type { PluginsPageState } from './page-context.ts'

const SERVICES = {
  discord: {
    address: buildDiscordConnectUrl,
    connections: async (org: string, ws: string) => discordGuildConnectionKeys(await getDiscordStatus(org, ws)),
  },
  x: {
    address: buildXConnectUrl,
    connections: async (org: string, ws: string) => xAccountConnectionKeys(await getXStatus(org, ws)),
  },
}

interface Options {
  /** Gets the id of the server or account that is new, if it is known. */
  onConnected?(id: string | undefined): void
}

/** Leads to Discord or X, where people connect one more server or account, and notices when it is there. */
export function useAccountConnect(service: keyof typeof SERVICES, page: PluginsPageState, options: Options = {}) {
  const { orgSlug, wsSlug, plugins, panel } = page
  const { address, connections } = SERVICES[service]
  const t = useText()
  const { can } = usePermissions()
  const { addNotification } = useNotifications()
  const [error, setError] = useState('')
  const [isPending, setPending] = useState(false)
  const [isInBrowser, setInBrowser] = useState(false)
  const [run, setRun] = useState<number | null>(null)
  const popup = useRef<Window>(null)
  const before = useRef<ReadonlySet<string>>(new Set())
  const found = useRef<string>(undefined)
  const wasClosed = useRef(false)
  /** Counts the starts: one that was given up opens nothing any more. */
  const attempt = useRef(0)
  useEffect(() => () => void attempt.current++, [])

  const end = (message = '') => {
    attempt.current++
    setRun(null)
    setPending(false)
    setError(message)
  }

  const start = async () => {
    panel.open(service)
    if (!can('plugin.install')) return setError(t(`${service}.workspacePanel.permissionError`))
    const mine = ++attempt.current
    setError('')
    setPending(true)
    setRun(null)
    setInBrowser(hasBridgeApiFetch())
    wasClosed.current = false
    found.current = undefined
    try {
      // What is on the screen may be old, or stand in for a status that could not be read.
      const [known, url] = await Promise.all([connections(orgSlug, wsSlug), address(orgSlug, wsSlug)])
      if (mine !== attempt.current) return
      before.current = known
      popup.current = null
      if (hasBridgeApiFetch()) openExternal(url)
      else {
        popup.current = openPopupWindow(url, `quillon-${service}-workspace`)
        if (!popup.current) return end(t(`${service}.workspacePanel.popupBlocked`))
      }
      setRun(mine)
    } catch (failure) {
      if (mine === attempt.current) end(safeErrorMessage(failure, t(`${service}.workspacePanel.finishError`)))
    }
  }

  const finish = async (id?: string) => {
    end()
    // The window may still say what is known already.
    popup.current = null
    const mine = attempt.current
    panel.bringBack(service)
    const isRead = await plugins.reload()
    if (mine !== attempt.current) return
    if (!isRead) return setError(t('plugins.errors.fetchAvailable'))
    options.onConnected?.(id)
    addNotification({ type: 'success', message: t(`${service}.workspacePanel.connectedSuccess`) })
  }

  usePopupCompletion(`${service}-connect-complete`, popup, ({ ok, error: said, guildId }) => {
    if (ok === true) return void finish(guildId ?? undefined)
    panel.bringBack(service)
    end(said || t(`${service}.workspacePanel.finishError`))
  })
  usePopupConnectionWatch({
    run,
    popupRef: popup,
    async connected() {
      const added = [...(await connections(orgSlug, wsSlug))].find((key) => !before.current.has(key))
      found.current = added?.split(':')[0]
      return added !== undefined
    },
    onConnected: () => void finish(found.current),
    onClosed() {
      wasClosed.current = true
      setPending(false)
      setError(t(`${service}.workspacePanel.interrupted`))
    },
    onTimedOut() {
      if (wasClosed.current) setRun(null)
      else end(t(`${service}.workspacePanel.timedOut`))
    },
  })
  return {
    isPending,
    error,
    clearError: () => setError(''),
    start: () => void start(),
    /** Only where no window of ours could be closed instead. */
    stop: isInBrowser ? () => end() : undefined,
  }
}
export type AccountConnect = ReturnType<typeof useAccountConnect>
