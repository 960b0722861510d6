import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { MemoryRouter } from 'react-router'
import { expect, it, vi } from 'vitest'
import { CardPipelineRun } from './CardPipelineRun.tsx'
import { PipelineRunContext } from './followed-run.ts'

vi.mock('../../../api/pipeline-runs.ts', () => ({
  getPipelineRun: async (id: string) => ({
    id,
    status: 'failed',
    currentStep: 1,
    pipeline: { steps: ['Read', 'Write', 'Check'].map((label) => ({ label })) },
    stepResults: [
      { stepIndex: 0, status: 'completed' },
      { stepIndex: 1, status: 'failed' },
    ],
  }),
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
          <CardPipelineRun pipelineRunId="run" fallbackTitle="Workflow started" />
        </PipelineRunContext>
      </QueryClientProvider>
    </MemoryRouter>,
  )
  await userEvent.click(await screen.findByRole('button', { name: 'Write' }))
  expect(screen.getAllByRole('listitem').map(({ textContent }) => textContent)).toEqual(['Read', 'Write', 'Check'])
})
