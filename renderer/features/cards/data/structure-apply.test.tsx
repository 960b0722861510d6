import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { act, renderHook } from '@testing-library/react'
import { useState, type ReactNode } from 'react'
import { expect, it, vi } from 'vitest'
import { updateCard, type Card } from '../../../api/cards.ts'
import { NotificationProvider } from '../../../contexts/notifications.tsx'
import { loadTexts } from '../../../core/i18n.ts'
import { CardDetailContext, type CardDetail, type CardProject } from './card-context.ts'
import { patchChange } from '../logic/patches.ts'
import { useChecklist } from './checklist.ts'
import { useCardRecord } from './record.ts'
import { useCardStructure } from './structure.ts'

vi.mock(import('../../../api/cards.ts'), async (original) => ({
  ...(await original()),
  listCardSubtasks: async () => [],
  updateCard: vi.fn(),
}))
await loadTexts('cards')

const PROJECT = { orgSlug: 'acme', wsSlug: 'main', projectId: 'p', members: [] } as unknown as CardProject
const step = (id: string, done = false) => ({ id, title: id, done, order: 0 })
const BEFORE = {
  id: 'c',
  title: 'Checkout',
  description: '',
  checklist: [step('a')],
  updatedAt: '1',
} as unknown as Card

it('keeps a tick that somebody makes while a proposal is written into the card', async () => {
  let hear = (_: Card) => {}
  function Panel({ children }: { children: ReactNode }) {
    const [card, setCard] = useState(BEFORE)
    hear = setCard
    const record = useCardRecord({ card, project: PROJECT, onSaved: setCard })
    const detail = {
      card: record.card,
      project: PROJECT,
      checklist: useChecklist(record),
      save: (patch) => record.change(patchChange(patch, [])),
      saveText: record.send,
    } as Partial<CardDetail>
    return <CardDetailContext value={detail as CardDetail}>{children}</CardDetailContext>
  }
  const queries = new QueryClient()
  const wrapper = ({ children }: { children: ReactNode }) => (
    <QueryClientProvider client={queries}>
      <NotificationProvider>
        <Panel>{children}</Panel>
      </NotificationProvider>
    </QueryClientProvider>
  )
  vi.mocked(updateCard).mockImplementation(async (_org, _ws, _project, _id, { description }) => {
    const ticked = { ...BEFORE, checklist: [step('a', true)], updatedAt: '2' }
    if (description) act(() => hear(ticked))
    return ticked
  })
  const { result } = renderHook(() => useCardStructure({ screen: 'result', onShow: () => {} }), { wrapper })
  const checklist = [{ title: 'a', done: false, order: 0 }]
  await act(() => result.current.apply({ description: 'Plan', checklist }))
  const sent = vi.mocked(updateCard).mock.calls.map(([, , , , patch]) => patch)
  expect(sent).toEqual([{ description: 'Plan', baseDescription: '' }, { checklist: [step('a', true)] }, { aiStructure: null }]) // prettier-ignore
})
