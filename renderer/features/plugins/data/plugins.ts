import { useQuery, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { getGithubStatus, type GithubConnectionStatus } from '../../../api/github.ts'
import {
  getDiscordStatus,
  getEmailPluginStatus,
  getXStatus,
  type DiscordPluginStatus,
  type EmailPluginStatus,
  type XPluginStatus,
} from '../../../api/plugin-accounts.ts'
import {
  fetchAvailablePlugins,
  fetchInstalledPlugins,
  type CatalogPlugin,
  type InstalledPlugin,
} from '../../../api/plugins.ts'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { isAboutRights, safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { DEFAULT_DISCORD_STATUS, DEFAULT_EMAIL_STATUS, DEFAULT_X_STATUS } from '../logic/connections.ts'

export interface PluginsSnapshot {
  catalog: CatalogPlugin[]
  installed: InstalledPlugin[]
  github: GithubConnectionStatus | null
  discord: DiscordPluginStatus
  email: EmailPluginStatus
  x: XPluginStatus
  /** Why a status could not be read. Its default stands in for it. */
  discordError: string
  xError: string
}

const NOTHING: PluginsSnapshot = {
  catalog: [],
  installed: [],
  github: null,
  discord: DEFAULT_DISCORD_STATUS,
  email: DEFAULT_EMAIL_STATUS,
  x: DEFAULT_X_STATUS,
  discordError: '',
  xError: '',
}

/** A status with all its lists, which a reply may leave out while they are empty; or its default and why. */
async function guarded<Status>(reading: Promise<Status>, standIn: Status, fallback: string) {
  try {
    return { status: { ...standIn, ...(await reading) }, error: '' }
  } catch (error) {
    return { status: standIn, error: safeErrorMessage(error, fallback) }
  }
}

/** Everything that the plugins of a workspace show. The load that was begun last wins. */
export function usePluginsData(orgSlug: string, wsSlug: string) {
  const t = useText()
  const { addNotification } = useNotifications()
  const queries = useQueryClient()
  const queryKey = ['plugins', orgSlug, wsSlug]
  const [isRetrying, setRetrying] = useState(false)

  const load = async (signal: AbortSignal): Promise<PluginsSnapshot> => {
    const tell = (message: string) => {
      // The page says it by itself.
      if (!signal.aborted && !isAboutRights(message)) addNotification({ type: 'error', message })
    }
    const notRead = t('plugins.errors.fetchInstalled')
    const services = Promise.all([
      guarded(getDiscordStatus(orgSlug, wsSlug), DEFAULT_DISCORD_STATUS, notRead),
      guarded(getEmailPluginStatus(orgSlug, wsSlug), DEFAULT_EMAIL_STATUS, notRead),
      guarded(getXStatus(orgSlug, wsSlug), DEFAULT_X_STATUS, t('x.workspacePanel.loadError')),
    ])
    try {
      const [catalog, installed, github] = await Promise.all([
        fetchAvailablePlugins(),
        fetchInstalledPlugins(orgSlug, wsSlug),
        getGithubStatus(orgSlug, wsSlug),
      ])
      const [discord, email, x] = await services
      if (email.error) tell(email.error)
      const statuses = { github, discord: discord.status, email: email.status, x: x.status }
      return { catalog, installed, ...statuses, discordError: discord.error, xError: x.error }
    } catch (error) {
      tell(safeErrorMessage(error, t('plugins.errors.fetchAvailable')))
      throw error
    }
  }
  const query = useQuery({ queryKey, queryFn: ({ signal }) => load(signal) })

  return {
    ...(query.data ?? NOTHING),
    /** Whether there has been a first answer: until then no address is wrong. */
    isKnown: query.data !== undefined,
    isLoading: query.isPending || isRetrying,
    error: query.error && !isRetrying ? safeErrorMessage(query.error, t('plugins.errors.fetchAvailable')) : '',
    /** Gives nothing when the load failed. */
    async reload({ showLoading = false } = {}): Promise<PluginsSnapshot | null> {
      if (showLoading) setRetrying(true)
      const { data, isError } = await query.refetch({ cancelRefetch: true })
      setRetrying(false)
      return isError ? null : (data ?? null)
    },
    /** Shows at once what the cloud answered to a change. */
    keep(answered: Partial<PluginsSnapshot>) {
      queries.setQueryData<PluginsSnapshot>(
        queryKey,
        (all) =>
          all && {
            ...all,
            ...answered,
            discord: { ...all.discord, ...answered.discord },
            email: { ...all.email, ...answered.email },
            x: { ...all.x, ...answered.x },
          },
      )
    },
  }
}
export type PluginsData = ReturnType<typeof usePluginsData>
