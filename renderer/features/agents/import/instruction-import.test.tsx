/*
 * Runs two scans whose answers the test releases by hand, to see that useInstructionImport drops
 * the answer of the one left behind.
 */
import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { act, renderHook } from '@testing-library/react'
import type { ReactNode } from 'react'
import { expect, it, vi } from 'vitest'
import { useInstructionImport, type ImportProps } from './instruction-import.ts'

/**
 * Hoisted because vi.mock is moved above the imports, and its factory needs this map. It holds the
 * resolver of each scan under its address.
 */
const answers = vi.hoisted(() => new Map<string, (found: object) => void>())
vi.mock('../../../api/github.ts', () => ({
  // Not connected, so the hook asks for no repositories and the mock needs no function for them.
  getGithubStatus: async () => ({ workspaceConnected: false }),
  previewGithubInstructionImport: (_org: string, _ws: string, { url }: { url: string }) =>
    new Promise((answer) => answers.set(url, answer)),
}))
vi.mock('../../../contexts/permissions.ts', () => ({ usePermissions: () => ({ can: () => true }) }))

const wrapper = ({ children }: { children: ReactNode }) => (
  <QueryClientProvider client={new QueryClient()}>{children}</QueryClientProvider>
)

it('shows nothing of a repository that the person has turned away from', async () => {
  const given = {
    orgSlug: 'acme',
    wsSlug: 'main',
    skills: { library: [], assigned: new Set() },
  } as unknown as ImportProps
  const { result } = renderHook(() => useInstructionImport(given), { wrapper })
  const scan = (url: string) => {
    act(() => result.current.typeUrl(url))
    act(() => void result.current.scan())
  }
  const answer = (url: string) => act(async () => answers.get(url)!({ repository: url, items: [] }))
  act(() => result.current.chooseSource('public'))
  scan('first')
  // Typing the second address turns away from the first scan, which is still open.
  scan('second')
  await answer('first')
  // The late answer neither shows a preview nor ends the running mark of the second scan.
  expect(result.current).toMatchObject({ preview: null, running: 'scan' })
  await answer('second')
  expect(result.current).toMatchObject({ preview: { repository: 'second' }, running: null })
})
