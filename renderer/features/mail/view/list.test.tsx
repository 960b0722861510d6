/*
 * Draws the providers of the mail over a mocked cloud and counts how often two readers are drawn
 * again while somebody types. List reads what the search narrows down, Rest reads the open thread
 * and the other contexts. The counts are noted once everything has settled and compared after
 * three letters: the list must have moved, the rest not at all.
 */
import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { act, render, screen } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import type { MailThread } from '../../../api/mail-records.ts'
import { MailPlaceContext, type MailPlace } from '../place.ts'
import { DraftsProvider, useDraftList } from './drafts.tsx'
import { ListProvider, useOpenThread, useThreadList } from './list.tsx'
import { MailboxProvider, useMailbox } from './mailbox.tsx'
import { ThreadsProvider, useThreadData } from './threads.tsx'
import { useWords, WordsProvider } from './words.tsx'
import { useWriting, WritingProvider } from './writing.tsx'

const thread = (id: string, subject: string) =>
  ({
    id,
    subject,
    participants: [],
    messages: [],
    referenceProjects: [{ id: 'p' }],
    lastMessageAt: null,
  }) as unknown as MailThread

// Vitest lifts the mocks above the imports; thread is called only when a list is asked for, and by
// then it exists.
vi.mock('../../../api/mail.ts', () => ({
  listMailAccounts: async () => [{ id: 'a', email: 'a@x.test' }],
  getMailPreferences: async () => ({}),
  listMailFolders: async () => [{ id: 'f', wellKnownName: 'inbox' }],
  listMailThreads: async () => ({ items: [thread('1', 'Bowls'), thread('2', 'Fees')], nextCursor: null, total: 2 }),
  getMailThreadCounts: async () => ({ project: 2, unclassified: 0, all: 2, projectInOtherFolders: 0 }),
}))
vi.mock('../../../api/mail-drafts.ts', () => ({ listMailDrafts: async () => [] }))

const place = { orgSlug: 'o', wsSlug: 'w', projectId: 'p', mayWrite: true } as MailPlace

it('a letter in the search redraws the list, and nothing else of the mail', async () => {
  const drawn = { list: 0, rest: 0 }
  let list: ReturnType<typeof useThreadList>
  function List() {
    list = useThreadList()
    drawn.list++
    return list.visible.map(({ id, subject }) => <p key={id}>{subject}</p>)
  }
  function Rest() {
    const { active } = useOpenThread()
    for (const use of [useMailbox, useWriting, useDraftList, useThreadData, useWords]) use()
    drawn.rest++
    return <h1>{active?.subject}</h1>
  }
  // Outermost first: reduceRight wraps from the end, so ListProvider sits innermost, where it
  // finds the mailbox, drafts and threads that it reads.
  const parts = [WordsProvider, MailboxProvider, WritingProvider, DraftsProvider, ThreadsProvider, ListProvider]
  render(
    <QueryClientProvider client={new QueryClient()}>
      <MailPlaceContext value={place}>
        {parts.reduceRight(
          (inner, Part) => (
            <Part>{inner}</Part>
          ),
          <>
            <List />
            <Rest />
          </>,
        )}
      </MailPlaceContext>
    </QueryClientProvider>,
  )
  await screen.findByRole('heading', { name: 'Bowls' })
  // Longer than the 250 ms after which the search is handed on, so that this first timer is over
  // before the counting.
  await act(() => new Promise((done) => setTimeout(done, 300)))
  const before = { ...drawn }
  // Bowls comes first and matches each text, so the open thread stays the same; a text that hid it
  // would have to redraw Rest.
  for (const text of ['b', 'bo', 'bow']) act(() => list.filter.setSearchText(text))
  expect(screen.queryByText('Fees')).toBeNull()
  expect([drawn.list > before.list, drawn.rest]).toEqual([true, before.rest])
})
