/*
 * Tests the two selection hooks: what opens when the address names a document that is not listed,
 * and what the reader is told when the open one disappears. The first runs in a small page within
 * a memory router, the second in the real notification provider.
 */
import { act, render, renderHook } from '@testing-library/react'
import { useState } from 'react'
import { MemoryRouter, useLocation } from 'react-router'
import { expect, it } from 'vitest'
import type { Document } from '../../../api/documents.ts'
import { NotificationProvider, useNotifications } from '../../../contexts/notifications.tsx'
import { text } from '../../../core/i18n.ts'
import type { DocumentLibrary } from '../../documents/public.ts'
import { useLossTold, useSelection } from './selection.ts'

// Both cases start with the list ['first'] and the address 'new'. `stored` is what the reload
// brings: with 'new' in it that opens, without it 'first' does, and the address follows.
it.each([
  ['opens a document that was made a moment ago', ['first', 'new'], 'new'],
  ['opens the first one in place of one that is gone', ['first'], 'first'],
])('%s', async (_, stored, expected) => {
  let shown: unknown[] = []
  function Page() {
    const [ids, setIds] = useState(['first'])
    const reload = async () => setIds(stored)
    const library = { documents: ids.map((id) => ({ id })), isLoaded: true, isFetching: false, reload }
    const { current } = useSelection(library as unknown as DocumentLibrary, false)
    shown = [current?.id, useLocation().search]
    return null
  }
  render(
    <MemoryRouter initialEntries={['/?document=new']}>
      <Page />
    </MemoryRouter>,
  )
  // Lets the reload and the updates that follow it finish before the result is compared.
  await act(async () => {})
  expect(shown).toEqual([expected, `?document=${expected}`])
})

it('tells who reads a document that somebody else has put it away, also where nothing takes its place', () => {
  const plan = { id: 'plan', title: 'Plan' } as Document
  const useMessages = ([current, ...lost]: (Document | undefined)[]) => {
    useLossTold(current, lost as Document[])
    return useNotifications().notifications.map(({ message }) => message)
  }
  const initialProps: Parameters<typeof useMessages>[0] = [plan]
  const { result, rerender } = renderHook(useMessages, { wrapper: NotificationProvider, initialProps })
  expect(result.current).toEqual([])
  // The id changes from 'plan' to undefined, which runs the effect's cleanup with the old id.
  rerender([undefined, plan])
  expect(result.current).toEqual([text('knowledge.goneMeanwhile', { title: 'Plan' })])
})
