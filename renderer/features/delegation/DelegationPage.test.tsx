/*
 * Tests the delegation page as a whole, with its API, place and permissions replaced and the rest
 * of its code real. The shared cloud object plays the server: tests put items and deliveries in
 * it, and it records the feedback that is sent. Most of the tests guard text that somebody has
 * written, against a lost answer, a withdrawn choice or a question that disappears.
 */
import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { act, fireEvent, render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { beforeEach, expect, it, vi } from 'vitest'
import type { DelegationItem, DeliveryFeedbackRequest } from '../../api/delegation.ts'
import { NotificationProvider } from '../../contexts/notifications.tsx'
import { loadTexts, text } from '../../core/i18n.ts'
import { runSignOutReset } from '../../core/sign-out.ts'
import { DELEGATION_REFRESH_EVENT } from '../../shell/delegation/delegation-count.ts'
import DelegationPage from './DelegationPage.tsx'

// The tests find buttons and fields by their translated names, so the texts must be there before
// the first render.
await loadTexts('delegation')

/**
 * vi.mock is moved above the imports, so what its factories use has to be hoisted as well.
 */
const cloud = vi.hoisted(() => ({ items: [] as object[], deliveries: [] as object[], decisions: [] as unknown[] }))
vi.mock('../../api/delegation.ts', async (original) => ({
  ...(await original()),
  // Reads cloud at each call, so a test can change the list and have the page fetch it again.
  listDelegation: async () => ({ items: cloud.items, deliveries: cloud.deliveries, nextCursor: null }),
  fetchDelegationDelivery: async () => cloud.deliveries[0],
  // Records the request and then fails, like a connection that breaks after the server got the
  // message: the page can't tell whether it arrived.
  sendDeliveryFeedback: async (_place: object, _id: string, request: object) => {
    cloud.decisions.push(request)
    throw new Error('the answer was lost')
  },
}))
vi.mock('./data/place.ts', async (original) => ({
  ...(await original()),
  usePlace: () => ({ orgSlug: 'acme', wsSlug: 'main', userId: 'ada', wsBase: '/o/acme/w/main' }),
}))
// Grants all permissions, so no control is missing for lack of one.
vi.mock('../../contexts/permissions.ts', () => ({ usePermissions: () => ({ can: () => true, canAll: () => true }) }))

const createdAt = '2026-01-01T10:00:00Z'
/**
 * The overrides come last and replace the defaults, also with values that the type doesn't allow.
 */
const question = (id: string, more: Partial<DelegationItem> = {}): DelegationItem => ({
  id,
  kind: 'question',
  sourceId: id,
  projectId: 'p',
  projectName: 'Project',
  cardId: 'c',
  createdAt,
  title: `Question ${id}`,
  ...more,
})

// Items and decisions aren't emptied here and carry over, so a test that depends on items sets
// them itself.
beforeEach(() => {
  runSignOutReset()
  cloud.deliveries = []
})

/**
 * A new client for each render keeps cached answers of one test out of the next. Without retries a
 * failed query shows at once.
 */
const open = (address = '/') =>
  render(
    <QueryClientProvider client={new QueryClient({ defaultOptions: { queries: { retry: false } } })}>
      <MemoryRouter initialEntries={[address]}>
        <NotificationProvider>
          <DelegationPage />
        </NotificationProvider>
      </MemoryRouter>
    </QueryClientProvider>,
  )
const field = (name: string) => screen.findByRole<HTMLTextAreaElement>('textbox', { name })
const press = async (name: string | RegExp) => fireEvent.click(await screen.findByRole('button', { name }))

it('sends a correction whose answer was lost as the same one, also after a look at something else', async () => {
  cloud.deliveries = [
    {
      id: 'd',
      cardId: 'c',
      projectId: 'p',
      projectName: 'Project',
      version: 1,
      createdAt,
      feedback: [],
      canRequestCorrection: true,
      snapshot: {
        title: 'Delivery',
        summary: '',
        documents: [],
        files: [],
        remainingWork: [],
        captureWarnings: [],
        verification: { status: 'passed', summary: '' },
        filesChanged: [],
      },
    },
  ]
  open('/?tab=deliveries')
  // Waits for the alert, so that the first attempt has failed before anything else is pressed.
  const correct = async () => {
    await press(text('delegation.requestCorrection'))
    fireEvent.change(await field(text('delegation.correction')), { target: { value: 'Shorter' } })
    await press(text('delegation.sendCorrection'))
    await screen.findByRole('alert')
  }
  await correct()
  // The delivery's detail isn't rendered on the other tab, so what makes the second request the
  // same must outlive that component.
  fireEvent.click(screen.getByRole('tab', { name: text('delegation.actions') }))
  fireEvent.click(screen.getByRole('tab', { name: text('delegation.deliveries') }))
  await correct()
  const [first, second] = cloud.decisions as DeliveryFeedbackRequest[]
  // Compares the whole request, not only the text: a repeat that differed in any field would fail
  // here.
  expect(second).toEqual(first)
})

it('gives back what was written when a proposed answer is taken back', async () => {
  cloud.items = [question('a', { choices: ['Yes', 'No'] })]
  open()
  const answer = await field(text('delegation.yourAnswer'))
  fireEvent.change(answer, { target: { value: 'It depends on a lot' } })
  await press('Yes')
  // Changing from one choice to the other must not overwrite the remembered text with "Yes".
  // Pressing the chosen answer again takes it back.
  await press('No')
  expect(answer.value).toBe('No')
  await press('No')
  expect(answer.value).toBe('It depends on a lot')
})

it('shows what somebody writes although its question is gone', async () => {
  cloud.items = [question('a'), question('b')]
  open()
  fireEvent.change(await field(text('delegation.yourAnswer')), { target: { value: 'A long answer' } })
  // The question goes only after its draft exists, as when a colleague answers it in the meantime;
  // the event then makes the page fetch again.
  cloud.items = [question('b')]
  act(() => void window.dispatchEvent(new Event(DELEGATION_REFRESH_EVENT)))
  await screen.findByText(text('delegation.unavailable'))
  expect(screen.getByText('A long answer')).toBeTruthy()
  fireEvent.click(screen.getByRole('row', { name: /Question b/ }))
  // The draft belongs to question a and must not turn up in the field of b.
  expect((await field(text('delegation.yourAnswer'))).value).toBe('')
})

it('lists what is of a kind that this version does not know, or that is missing', async () => {
  // The casts get past the type to imitate data from a newer server. An unknown kind is shown by
  // its own name with the underscore as a space.
  cloud.items = [question('a', { kind: null as never }), question('b', { kind: 'peer_review' as never })]
  open()
  expect(await screen.findByRole('row', { name: /Question a/ })).toBeTruthy()
  expect(screen.getByRole('row', { name: /peer review/ })).toBeTruthy()
})
