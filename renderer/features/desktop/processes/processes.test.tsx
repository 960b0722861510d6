/*
 * Drives the whole menu through a fake desktop bridge: open it, run a command with two submits,
 * then restart one that fails. The real hooks and popover take part, so the test covers the way
 * from the route to the folder id that is sent.
 */
import { fireEvent, render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import type { ProcessSnapshot } from '../../../../shared/bridge/processes.ts'
import { PlatformProvider } from '../../../contexts/platform.tsx'
import ProcessManagerMenu from './ProcessManagerMenu.tsx'

/**
 * Already ended, so its row offers a restart and not a stop.
 */
const ENDED = { id: 'first', command: 'npm test', status: 'exited', outputTail: 'ok' } as ProcessSnapshot
const processes = {
  list: async () => [ENDED],
  // Never pushes a change; the list comes from the first answer and from what `run` returns.
  onChange: () => () => {},
  run: vi.fn(async ({ command }: { command: string }) => ({ ...ENDED, id: 'second', command })),
  restart: vi.fn(async () => Promise.reject(new Error('Process not found.'))),
}

const folder = (id: string, projectId: string) => ({
  id,
  name: id,
  path: `/${id}`,
  exists: true,
  projectLinks: [{ projectId }],
})
/**
 * The open project's folder is second on purpose: merely taking the first would give "shop" and
 * fail the test.
 */
const repos = { list: async () => [folder('shop', 'p-shop'), folder('notes', 'p-notes')] }
beforeEach(() => vi.stubGlobal('quillon', { processes, repos }))
afterEach(() => vi.unstubAllGlobals())

it('runs a command once for two presses, in the folder of the open project, and says why one did not run again', async () => {
  render(
    <MemoryRouter initialEntries={['/o/acme/w/main/projects/p-notes']}>
      <PlatformProvider kind="desktop">
        <ProcessManagerMenu />
      </PlatformProvider>
    </MemoryRouter>,
  )
  fireEvent.click(await screen.findByRole('button', { name: /^Commands/ }))
  // Waits for the folders as well, because a submit before they are known does nothing.
  expect((await screen.findByRole('button', { name: 'notes' })).ariaPressed).toBe('true')
  const input = screen.getByRole('textbox')
  fireEvent.change(input, { target: { value: ' npm install ' } })
  fireEvent.submit(input)
  // Comes while the first run is still pending, which is the case the guard must catch.
  fireEvent.submit(input)
  await vi.waitFor(() => expect(input).toHaveProperty('value', ''))
  expect(processes.run).toHaveBeenCalledExactlyOnceWith({ command: 'npm install', repoId: 'notes' })

  fireEvent.click(screen.getByRole('button', { name: 'Run “npm test” again' }))
  expect((await screen.findByRole('alert')).textContent).toBe('Process not found.')
})
