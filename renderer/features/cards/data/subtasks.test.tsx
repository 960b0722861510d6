import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { renderHook, waitFor } from '@testing-library/react'
import type { ReactNode } from 'react'
import { expect, it, vi } from 'vitest'
import { listCardSubtasks, type Subtask } from '../../../api/cards.ts'
import { useSubtasks } from './subtasks.ts'

vi.mock(import('../../../api/cards.ts'), async (original) => ({ ...(await original()), listCardSubtasks: vi.fn() }))

it('reads the subtasks again after a lost connection', async () => {
  const answer = (...titles: string[]) => titles.map((title) => ({ id: title, title }) as Subtask)
  vi.mocked(listCardSubtasks).mockResolvedValueOnce(answer('One')).mockResolvedValueOnce(answer('One', 'Two'))
  const queries = new QueryClient()
  const wrapper = ({ children }: { children: ReactNode }) => (
    <QueryClientProvider client={queries}>{children}</QueryClientProvider>
  )
  const project = { orgSlug: 'o', wsSlug: 'w', projectId: 'p' }
  const { result } = renderHook(() => useSubtasks(project, 'c'), { wrapper })
  await waitFor(() => expect(result.current.subtasks).toHaveLength(1))
  window.dispatchEvent(new Event('ws:missed'))
  await waitFor(() => expect(result.current.subtasks).toHaveLength(2))
})
