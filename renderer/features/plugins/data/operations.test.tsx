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

it('reads the plugins again after a failure: a second press would undo a change that was made', async () => {
  const reload = vi.fn<() => Promise<null>>(async () => null)
  const page = { orgSlug: 'acme', wsSlug: 'main', plugins: { reload } } as unknown as PluginsPageState
  const wrapper = ({ children }: { children: ReactNode }) => (
    <NotificationProvider>
      <PluginsPageContext value={page}>{children}</PluginsPageContext>
    </NotificationProvider>
  )
  const { result } = renderHook(usePluginOperations, { wrapper })
  await expect(result.current.toggle('calendar')).rejects.toThrow('lost')
  expect(reload).toHaveBeenCalledOnce()
})
