import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { act, renderHook, waitFor } from '@testing-library/react'
import type { ReactNode } from 'react'
import { expect, it, vi } from 'vitest'
import type { DiscordPluginStatus } from '../../../api/plugin-accounts.ts'
import { NotificationProvider } from '../../../contexts/notifications.tsx'
import { loadTexts } from '../../../core/i18n.ts'
import { usePluginsData } from './plugins.ts'

await loadTexts('plugins')

const service = { installed: true, enabled: true, configured: true }
const discord = { workspaceConnected: true } as DiscordPluginStatus
vi.mock('../../../api/github.ts', () => ({ getGithubStatus: async () => ({ workspaceConnected: false }) }))
vi.mock('../../../api/plugins.ts', () => ({
  fetchAvailablePlugins: async () => [],
  fetchInstalledPlugins: async () => [],
}))
vi.mock('../../../api/plugin-accounts.ts', () => ({
  getDiscordStatus: async () => discord,
  getEmailPluginStatus: async () => service,
  getXStatus: async () => service,
}))

it('takes lists that a reply leaves out for empty, also in the answer to a change', async () => {
  const queries = new QueryClient()
  const wrapper = ({ children }: { children: ReactNode }) => (
    <QueryClientProvider client={queries}>
      <NotificationProvider>{children}</NotificationProvider>
    </QueryClientProvider>
  )
  const { result } = renderHook(() => usePluginsData('acme', 'main'), { wrapper })
  await waitFor(() => expect(result.current.isKnown).toBe(true))
  expect(result.current).toMatchObject({
    email: { installed: true, accounts: [] },
    x: { installed: true, accounts: [], recentPublications: [] },
  })
  act(() => result.current.keep({ discord: { ...discord, connectedAt: 'now' } }))
  await waitFor(() => expect(result.current.discord).toMatchObject({ connectedAt: 'now', guilds: [] }))
})
