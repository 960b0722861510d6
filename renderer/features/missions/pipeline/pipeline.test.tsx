/*
 * Exercises the card of a run and the polling hook against a stubbed run reader, so that neither
 * needs a server. The stub answers an id with a failed run of three steps, except for 'gone',
 * which rejects with the not-found error. One test renders the card inside a context that follows
 * nothing, the other runs the hook alone on fake timers.
 */
import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { render, renderHook, screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import type { ReactNode } from 'react'
import { MemoryRouter } from 'react-router'
import { expect, it, vi } from 'vitest'
import { PipelineRunNotFoundError } from '../../../api/errors.ts'
import { CardPipelineRunCard } from './CardPipelineRunCard.tsx'
import { PipelineRunContext, usePipelineRunSnapshot } from './followed-run.ts'

const gone = vi.fn<() => Promise<never>>(() => Promise.reject(new PipelineRunNotFoundError()))

// Vitest lifts this call above the imports, so `gone` may be touched only inside the returned
// function, which runs once `gone` is set.
vi.mock('../../../api/pipeline-runs.ts', () => ({
  getPipelineRun: async (id: string) =>
    id === 'gone'
      ? gone()
      : {
          id,
          status: 'failed',
          currentStep: 1,
          pipeline: { steps: ['Read', 'Write', 'Check'].map((label) => ({ label })) },
          stepResults: [
            { stepIndex: 0, status: 'completed' },
            { stepIndex: 1, status: 'failed' },
          ],
        },
}))

it('tells the steps of a workflow that is over, of which only its beginning was told', async () => {
  const followed = {
    orgSlug: 'acme',
    wsSlug: 'studio',
    pipelineRunId: null,
    run: null,
    isLoading: false,
    hasFailed: false,
  }
  render(
    <MemoryRouter>
      <QueryClientProvider client={new QueryClient()}>
        <PipelineRunContext value={followed}>
          <CardPipelineRunCard pipelineRunId="run" fallbackTitle="Workflow started" />
        </PipelineRunContext>
      </QueryClientProvider>
    </MemoryRouter>,
  )
  // 'Write' is the failed step at index 1; waiting for its button also waits for the stubbed run
  // to arrive.
  await userEvent.click(await screen.findByRole('button', { name: 'Write' }))
  expect(screen.getAllByRole('listitem').map(({ textContent }) => textContent)).toEqual(['Read', 'Write', 'Check'])
})

it('asks no more for a run that is gone', async () => {
  // Without retries, a second call could come only from polling.
  const client = new QueryClient({ defaultOptions: { queries: { retry: false } } })
  const wrapper = ({ children }: { children: ReactNode }) => (
    <QueryClientProvider client={client}>{children}</QueryClientProvider>
  )
  vi.useFakeTimers({ shouldAdvanceTime: true })
  const { result } = renderHook(() => usePipelineRunSnapshot('acme', 'studio', 'gone'), { wrapper })
  await waitFor(() => expect(result.current.hasFailed).toBe(true))
  // Ten seconds cover five polling intervals of 2000 ms, so polling that went on would show in the
  // count.
  await vi.advanceTimersByTimeAsync(10_000)
  vi.useRealTimers()
  expect(gone).toHaveBeenCalledOnce()
})
