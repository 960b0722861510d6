import { fireEvent, render, screen } from '@testing-library/react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import type { ProcessSnapshot } from '../../../../shared/bridge/processes.ts'
import { PlatformProvider } from '../../../contexts/platform.tsx'
import ProcessManagerMenu from './ProcessManagerMenu.tsx'

const ENDED = { id: 'first', command: 'npm test', status: 'exited', outputTail: 'ok' } as ProcessSnapshot
const processes = {
  list: async () => [ENDED],
  onChange: () => () => {},
  run: vi.fn(async ({ command }: { command: string }) => ({ ...ENDED, id: 'second', command })),
  restart: vi.fn(async () => Promise.reject(new Error('Process not found.'))),
}

beforeEach(() => vi.stubGlobal('quillon', { processes }))
afterEach(() => vi.unstubAllGlobals())

it('runs a command once for two presses, and says why one did not run again', async () => {
  render(
    <PlatformProvider kind="desktop">
      <ProcessManagerMenu />
    </PlatformProvider>,
  )
  fireEvent.click(await screen.findByRole('button', { name: /^Commands/ }))
  const input = screen.getByRole('textbox')
  fireEvent.change(input, { target: { value: ' npm install ' } })
  fireEvent.submit(input)
  fireEvent.submit(input)
  await vi.waitFor(() => expect(input).toHaveProperty('value', ''))
  expect(processes.run).toHaveBeenCalledExactlyOnceWith({ command: 'npm install' })

  fireEvent.click(screen.getByRole('button', { name: 'Run “npm test” again' }))
  expect((await screen.findByRole('alert')).textContent).toBe('Process not found.')
})
