/*
 * Runs useProjectMembers against a mocked member API inside a real query cache. Page feeds the
 * cached list back into the project data that the hook reads, so a change the hook makes to the
 * list shows up in its own members. The tests cover reopening the panel, adding twice at once, and
 * a list that answers late.
 */
import { QueryClient, QueryClientProvider, useQuery } from '@tanstack/react-query'
import { act, renderHook, waitFor } from '@testing-library/react'
import type { ReactNode } from 'react'
import { expect, test, vi } from 'vitest'
import type { ProjectMember } from '../../../api/projects.ts'
import { NotificationProvider } from '../../../contexts/notifications.tsx'
import { loadTexts, text } from '../../../core/i18n.ts'
import { projectKeys } from '../data/records.ts'
import { ProjectSlices, type ProjectData } from '../page-context.ts'
import { useProjectMembers } from './members.ts'

await loadTexts('projects')

/**
 * Vitest moves vi.mock above the imports, so the functions its factory uses have to be created in
 * vi.hoisted.
 */
const cloud = vi.hoisted(() => ({ list: vi.fn<() => Promise<object[]>>(), add: vi.fn<() => Promise<object>>() }))
// The rest of the module stays real; only reading and adding members are replaced.
vi.mock('../../../api/projects.ts', async (original) => ({
  ...(await original()),
  listProjectMembers: cloud.list,
  addProjectMember: cloud.add,
}))

const id = { orgSlug: 'acme', wsSlug: 'main', projectId: 'p' }
const member = (userId: string) => ({ userId, email: `${userId}@acme.test` }) as ProjectMember

function Page({ children }: { children: ReactNode }) {
  // Subscribes to the members' key, starting with one member. The endless staleTime below keeps
  // the empty queryFn from replacing that on mount.
  const { data } = useQuery({ queryKey: projectKeys(id).members, queryFn: () => [], initialData: [member('ada')] })
  return <ProjectSlices.data value={{ ...id, members: data } as unknown as ProjectData}>{children}</ProjectSlices.data>
}
const queries = new QueryClient({ defaultOptions: { queries: { staleTime: Infinity } } })
const wrapper = ({ children }: { children: ReactNode }) => (
  <QueryClientProvider client={queries}>
    <NotificationProvider>
      <Page>{children}</Page>
    </NotificationProvider>
  </QueryClientProvider>
)

test('the members are read when the panel opens, kept when that fails, and added once', async () => {
  // The first opening gets a list and the second one a failure.
  cloud.list.mockResolvedValueOnce([member('ada'), member('lea')]).mockRejectedValueOnce(new Error('500'))
  cloud.add.mockResolvedValue(member('marc'))
  const { result, rerender } = renderHook(({ isOpen }) => useProjectMembers(isOpen), {
    wrapper,
    initialProps: { isOpen: true },
  })
  const names = () => result.current.members.map(({ userId }) => userId)
  await waitFor(() => expect(names()).toEqual(['ada', 'lea']))

  // The hook loads when isOpen turns true, so closing and opening again causes the second read.
  rerender({ isOpen: false })
  rerender({ isOpen: true })
  await waitFor(() => expect(result.current.error).toBe(text('api.projects.fetchMembersError')))
  expect(names()).toEqual(['ada', 'lea'])

  act(() => result.current.setEmail('marc@acme.test'))
  await act(async () => {
    // Both calls start before a render could disable a button, yet only one request may go out.
    await Promise.all([result.current.add(), result.current.add()])
  })
  expect(cloud.add).toHaveBeenCalledTimes(1)
  await waitFor(() => expect(names()).toEqual(['ada', 'lea', 'marc']))
  expect(result.current.email).toBe('')
})

test('a slow list takes back neither who was added meanwhile nor what was said', async () => {
  // Both tests share one cache; without this the members of the first test would still be there.
  queries.clear()
  let answer = (_members: object[]) => {}
  // Hands the promise's resolve function to answer, so the list stays pending until the test
  // releases it.
  cloud.list.mockReturnValue(new Promise((done) => (answer = done)))
  cloud.add.mockResolvedValueOnce(member('marc')).mockRejectedValueOnce(new Error('500'))
  const { result } = renderHook(() => useProjectMembers(true), { wrapper })
  for (const email of ['marc@acme.test', 'nobody@acme.test']) {
    act(() => result.current.setEmail(email))
    await act(() => result.current.add())
  }
  // By now one member was added, so this outdated list must not overwrite the newer one, nor may
  // its arrival clear the error of the second, failed add.
  await act(async () => answer([member('ada')]))
  expect(result.current.members.map(({ userId }) => userId)).toEqual(['ada', 'marc'])
  expect(result.current.error).toBe(text('project.members.error.add'))
})
