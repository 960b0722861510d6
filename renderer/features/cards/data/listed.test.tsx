/*
 * Checks that an open subtask isn't taken for deleted while the lists around it are out of date.
 * The hook runs on a real query cache with a mocked cloud, through three stages: an old cached
 * list, a move to another card, and a true deletion.
 */
import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { act, renderHook, waitFor } from '@testing-library/react'
import type { ReactNode } from 'react'
import { expect, it, vi } from 'vitest'
import { listCardSubtasks, type Card } from '../../../api/cards.ts'
import type { CardProject } from './card-context.ts'
import { cardKeys } from './card-keys.ts'
import { useListed } from './listed.ts'

vi.mock(import('../../../api/cards.ts'), async (original) => ({ ...(await original()), listCardSubtasks: vi.fn() }))

const project = { orgSlug: 'o', wsSlug: 'w', projectId: 'p', cards: [] as readonly Card[] } as CardProject
const part = (id: string, parentTaskId: string | null) => ({ id, title: id, parentTaskId, updatedAt: '' }) as Card

it('leaves a subtask open that is newer than the list of the last visit, or hangs under another card by now', async () => {
  // What the mocked API answers for each parent; the test changes it later to play the move.
  const cloud: Record<string, Card[]> = { first: [part('old', 'first'), part('new', 'first')], second: [] }
  vi.mocked(listCardSubtasks).mockImplementation(async (_o, _w, _p, parentId) => cloud[parentId]!)
  const queries = new QueryClient()
  // The list of the last visit, which doesn't know the new subtask yet.
  queries.setQueryData(cardKeys(project, 'first').subtasks, [part('old', 'first')])
  const wrapper = ({ children }: { children: ReactNode }) => (
    <QueryClientProvider client={queries}>{children}</QueryClientProvider>
  )
  const gone: boolean[] = []
  const { result } = renderHook(
    () => {
      const listed = useListed(part('new', 'first'), project)
      // Noted at each render, because a short wrong answer between two reads would not show in the
      // last result.
      gone.push(listed.isGone)
      return listed
    },
    { wrapper },
  )
  const list = (parentId: string) => queries.getQueryData<Card[]>(cardKeys(project, parentId).subtasks)
  await waitFor(() => expect(list('first')).toHaveLength(2))

  const moved = part('new', 'second')
  // The cloud changes before the event is sent, so a read that the event sets off finds the new
  // state.
  Object.assign(cloud, { first: [part('old', 'first')], second: [moved] })
  act(() => void dispatchEvent(new CustomEvent('ws:card:updated', { detail: { card: moved } })))
  await waitFor(() => expect(result.current.card.parentTaskId).toBe('second'))
  expect(gone).not.toContain(true)

  // The mocked cloud still lists the subtask, so it is the event that has to make it count as
  // gone.
  act(() => void dispatchEvent(new CustomEvent('ws:card:deleted', { detail: { cardId: 'new' } })))
  await waitFor(() => expect(result.current.isGone).toBe(true))
})
