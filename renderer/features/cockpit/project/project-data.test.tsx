import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { act, renderHook, waitFor } from '@testing-library/react'
import type { ReactNode } from 'react'
import { expect, it } from 'vitest'
import { answer, fakeCloud } from '../../../../tests/support/api-calls.ts'
import { NotificationProvider, useNotifications } from '../../../contexts/notifications.tsx'
import { text } from '../../../core/i18n.ts'
import { useProjectCockpitData } from './project-data.ts'

fakeCloud()
const place = { orgSlug: 'acme', wsSlug: 'studio', projectId: 'p', projectName: 'Prism' }
const queries = new QueryClient({ defaultOptions: { queries: { retry: false } } })
const wrapper = ({ children }: { children: ReactNode }) => (
  <QueryClientProvider client={queries}>
    <NotificationProvider>{children}</NotificationProvider>
  </QueryClientProvider>
)

it('says what could not be read, instead of showing nothing or old figures as if they were so', async () => {
  answer({ status: 500 })
  const { result } = renderHook(
    () => ({ ...useProjectCockpitData(place), told: useNotifications().notifications.map(({ message }) => message) }),
    { wrapper },
  )
  const first = [text('api.projects.fetchRoadmapError'), text('api.pilotage.loadAiUsageFailed')]
  await waitFor(() => expect(result.current.told).toEqual(first))
  expect(result.current.data).toMatchObject({ dashboardUnavailable: true, unknown: ['aiUsage'] })

  answer({ body: { missions: [], recentEvents: [{ id: 'kept' }], todos: [] } })
  await act(() => result.current.reload())
  expect(result.current.told).toEqual(first)
  answer({ status: 500 })
  await act(() => result.current.reload())
  await waitFor(() => expect(result.current.told).toEqual([...first, text('api.pilotage.loadDashboardFailed')]))
  expect(result.current.data.events).toMatchObject([{ id: 'kept' }])
})
