import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { act, renderHook, waitFor } from '@testing-library/react'
import type { ReactNode } from 'react'
import { expect, it, vi } from 'vitest'
import { DEFAULT_WORKSPACE_UI_PREFERENCES } from '../api/workspace-preferences.ts'
import { text } from '../core/i18n.ts'
import { useWorkspaceUiPreferences } from './workspace-ui-preferences.ts'

const saves = vi.hoisted(() => [] as { done(prefs: object): void; fail(error: Error): void }[])
vi.mock('../api/workspaces.ts', () => ({
  getWorkspace: async () => ({ name: 'Studio', myPermissions: ['workspace.read', 'document.read'] }),
  updateWorkspaceUiPreferences: () => new Promise((done, fail) => saves.push({ done, fail })),
}))

it('arranges the last workspace from outside of it, and takes back what the cloud refused', async () => {
  localStorage.setItem('quillon_last_org_ws', '{"orgSlug":"acme","wsSlug":"main"}')
  const queries = new QueryClient()
  const { result } = renderHook(useWorkspaceUiPreferences, {
    wrapper: ({ children }: { children: ReactNode }) => (
      <QueryClientProvider client={queries}>{children}</QueryClientProvider>
    ),
  })
  await waitFor(() => expect(result.current.workspaceName).toBe('Studio'))
  const visible = () => (['team', 'knowledge', 'pipelines'] as const).filter(result.current.isModuleVisible)
  expect(visible()).toEqual(['team', 'knowledge'])

  const hideTeam = async () => {
    act(() => result.current.update({ showTeam: false }))
    await waitFor(() => expect(result.current.saving).toBe('showTeam'))
    expect(visible()).toEqual(['knowledge'])
  }
  await hideTeam()
  await act(async () => saves.at(-1)!.fail(Object.assign(new Error('refused'), { status: 403 })))
  await waitFor(() => expect(visible()).toEqual(['team', 'knowledge']))
  expect(result.current).toMatchObject({ saving: null, error: text('api.workspaces.updateUiPreferencesError') })

  await hideTeam()
  await act(async () => saves.at(-1)!.done({ ...DEFAULT_WORKSPACE_UI_PREFERENCES, showTeam: false }))
  await waitFor(() => expect(result.current).toMatchObject({ saving: null, error: null }))
  expect(visible()).toEqual(['knowledge'])

  // Two changes at once: the answer about one says nothing of the other.
  act(() => result.current.update({ showTeam: true }))
  act(() => result.current.update({ showKnowledge: false }))
  await waitFor(() => expect(visible()).toEqual(['team']))
  await act(async () =>
    saves.at(-1)!.done({ ...DEFAULT_WORKSPACE_UI_PREFERENCES, showTeam: false, showKnowledge: false }),
  )
  await act(async () => saves.at(-2)!.fail(Object.assign(new Error('refused'), { status: 403 })))
  await waitFor(() => expect(visible()).toEqual([]))
})
