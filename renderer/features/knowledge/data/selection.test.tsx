import { act, render } from '@testing-library/react'
import { useState } from 'react'
import { MemoryRouter, useLocation } from 'react-router'
import { expect, it } from 'vitest'
import type { DocumentLibrary } from '../../documents/public.ts'
import { useSelection } from './selection.ts'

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
  await act(async () => {})
  expect(shown).toEqual([expected, `?document=${expected}`])
})
