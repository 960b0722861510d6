import { renderHook } from '@testing-library/react'
import type { ReactNode } from 'react'
import { expect, it, vi } from 'vitest'
import { NotificationProvider } from '../../../contexts/notifications.tsx'
import { loadTexts } from '../../../core/i18n.ts'
import { usePluginOperations } from './operations.ts'
import { PluginsPageContext, type PluginsPageState } from './page-context.ts'

await loadTexts('plugins')

const cloud = vi.hoisted(() => ({ isEnabled: true }))
vi.mock('../../../api/plugins.ts', () => ({
  fetchInstalledPlugins: async () => [{ slug: 'calendar', enabled: cloud.isEnabled }],
  togglePlugin: () => Promise.reject(new Error('The answer got lost.')),
}))

const calendar = (enabled: boolean) => ({ installed: [{ slug: 'calendar', enabled }] })

/** How switching the plugin off ends, on a page that shows it as on, when it is as `enabled` says afterwards. */
async function switchOff(enabled: boolean) {
  const plugins = { ...calendar(true), reload: async () => calendar(enabled) }
  const page = { orgSlug: 'acme', wsSlug: 'main', plugins } as unknown as PluginsPageState
  const wrapper = ({ children }: { children: ReactNode }) => (
    <NotificationProvider>
      <PluginsPageContext value={page}>{children}</PluginsPageContext>
    </NotificationProvider>
  )
  const { result } = renderHook(usePluginOperations, { wrapper })
  return result.current.toggle('calendar').then(
    () => 'done',
    (error: Error) => error.message,
  )
}

it('looks whether a switch whose answer got lost was made: a second press would undo it', async () => {
  expect(await switchOff(false)).toBe('done')
  expect(await switchOff(true)).toBe('The answer got lost.')
})

it('does not switch on again what a colleague has just switched off', async () => {
  cloud.isEnabled = false
  // Nothing is sent, so no answer can get lost.
  expect(await switchOff(true)).toBe('done')
})
