import { renderHook } from '@testing-library/react'
import type { ReactNode } from 'react'
import { expect, it, vi } from 'vitest'
import { NotificationProvider } from '../../../contexts/notifications.tsx'
import { loadTexts } from '../../../core/i18n.ts'
import { usePluginOperations } from './operations.ts'
import { PluginsPageContext, type PluginsPageState } from './page-context.ts'

await loadTexts('plugins')

vi.mock('../../../api/plugins.ts', () => ({
  togglePlugin: () => Promise.reject(new Error('The answer got lost.')),
}))

const calendar = (enabled: boolean) => ({ installed: [{ slug: 'calendar', enabled }] })

it.each([
  ['was made', false, 'done'],
  ['was not made', true, 'The answer got lost.'],
])('looks whether a switch whose answer got lost %s: a second press would undo it', async (_, enabled, outcome) => {
  const plugins = { ...calendar(true), reload: async () => calendar(enabled) }
  const page = { orgSlug: 'acme', wsSlug: 'main', plugins } as unknown as PluginsPageState
  const wrapper = ({ children }: { children: ReactNode }) => (
    <NotificationProvider>
      <PluginsPageContext value={page}>{children}</PluginsPageContext>
    </NotificationProvider>
  )
  const { result } = renderHook(usePluginOperations, { wrapper })
  const ended = result.current.toggle('calendar').then(
    () => 'done',
    (error: Error) => error.message,
  )
  expect(await ended).toBe(outcome)
})
