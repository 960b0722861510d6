/*
 * Checks what happens to unfinished work when a card is closed, replaced or reopened: archiving
 * through the whole host, titles through TitleField, and checklist steps through their hook.
 * Answers are held back, refused or never given, so that each test can act in the moment between a
 * change and its result. Unmounting plays the part of a closed panel.
 */
import { act, render, renderHook, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import type { ReactNode } from 'react'
import { MemoryRouter } from 'react-router'
import { expect, it, vi } from 'vitest'
import { deferred } from '../../../../tests/support/deferred.ts'
import { updateCard, type Card } from '../../../api/cards.ts'
import { NotificationProvider } from '../../../contexts/notifications.tsx'
import { loadTexts } from '../../../core/i18n.ts'
import { useChecklist } from '../data/checklist.ts'
import type { CardRecord } from '../data/record.ts'
import { TitleField } from '../intro/TitleField.tsx'
import { beginTitle } from '../intro/title-draft.ts'
import { CardDetailContext, type CardDetail, type CardProject } from '../data/card-context.ts'
import CardDetailHost from './CardDetailHost.tsx'

// Vitest lifts these mocks above the imports, so the host already gets them. Only updateCard is
// replaced; the rest of the API module stays real.
vi.mock(import('../../../api/cards.ts'), async (original) => ({ ...(await original()), updateCard: vi.fn() }))
vi.mock('../../../contexts/permissions.ts', () => {
  // Every right is granted, so the buttons don't depend on a signed-in person.
  const may = () => ({ can: () => true, canAll: () => true })
  return { usePermissions: may, useOptionalPermissions: may }
})
// The inside of the panel is left out, as the archive test needs just what the host draws around
// it.
vi.mock('./CardPanel.tsx', () => ({ CardPanel: () => null }))
// The texts have to be loaded before rendering, since the archive button is found by its name.
await loadTexts('cards')

/**
 * Holds just the fields that these tests need, hence the cast.
 */
const CARD = { id: 'c', title: 'Checkout', checklist: [] } as unknown as Card
const Program = ({ children }: { children: ReactNode }) => (
  <MemoryRouter>
    <NotificationProvider>{children}</NotificationProvider>
  </MemoryRouter>
)
const PROJECT = { orgSlug: 'acme', wsSlug: 'main', projectId: 'p' } as CardProject

// The first round keeps the same card, the second switches to another one before the answer
// arrives.
it('closes an archived card, and not the one that somebody has opened meanwhile', async () => {
  const user = userEvent.setup()
  const onClose = vi.fn()
  const host = (card: Card) => <CardDetailHost card={card} onClose={onClose} project={PROJECT} onSaved={() => {}} onDeleted={() => {}} /> // prettier-ignore
  for (const next of [CARD, { ...CARD, id: 'next' }]) {
    // Keeps the request open, so the rerender falls between the click and the answer.
    const answer = deferred<Card>()
    vi.mocked(updateCard).mockReturnValue(answer.promise)
    const { rerender, unmount } = render(host(CARD), { wrapper: Program })
    // oxlint-disable-next-line no-await-in-loop -- one after the other
    await user.click(screen.getByRole('button', { name: /archive/i }))
    rerender(host(next))
    // oxlint-disable-next-line no-await-in-loop -- as above
    await act(async () => answer.resolve(CARD))
    // The mock is shared by both rounds. The first brings it to one call, and the second must
    // leave it there, because by then another card is open.
    expect(onClose).toHaveBeenCalledOnce()
    unmount()
  }
})

/**
 * Returns the element without rendering it, so a test can also pass it to rerender with a changed
 * card.
 */
const titleOf = (card: Card, saveText: CardDetail['saveText']) => (
  <CardDetailContext value={{ card, project: PROJECT, can: { edit: true }, saveText } as unknown as CardDetail}>
    <TitleField onEnter={() => {}} />
  </CardDetailContext>
)
const openTitle = (card: Card, saveText: CardDetail['saveText']) => render(titleOf(card, saveText))

it('stores a title that is typed when its panel goes away, once, and none that was given up', async () => {
  const user = userEvent.setup()
  const saveText = vi.fn<CardDetail['saveText']>(async () => CARD)
  // Each call opens the field anew and closes it right after the last key, which is the moment
  // under test.
  const type = async (keys: string) => {
    const { unmount } = openTitle(CARD, saveText)
    await user.type(screen.getByRole('textbox'), keys)
    unmount()
  }
  await type(' and more')
  await type(' with Enter{Enter}')
  await type(' by mistake{Escape}')
  // Two calls for three rounds: the first title is stored by closing, the second by Enter and not
  // again by closing, and the one ended with Escape not at all.
  expect(saveText.mock.calls).toEqual([[{ title: 'Checkout and more' }], [{ title: 'Checkout with Enter' }]])
})

it('gives a half-typed title back after a reload, unless somebody has named the card anew', async () => {
  const field = () => screen.getByRole<HTMLTextAreaElement>('textbox')
  // The save never settles, so the typed title is neither confirmed nor refused when the field is
  // opened again.
  const open = (card: Card) => openTitle(card, () => new Promise(() => {}))
  const { unmount } = open(CARD)
  await userEvent.type(field(), ' and m')
  unmount()
  const again = open(CARD)
  expect(field().value).toBe('Checkout and m')
  again.unmount()
  // The draft began from "Checkout". As the card is now called "Basket", the newer name wins over
  // the half-typed one.
  open({ ...CARD, title: 'Basket' })
  expect(field().value).toBe('Basket')
})

it('leaves a new card the name that somebody else has given it first', async () => {
  const saveText = vi.fn<CardDetail['saveText']>(async () => CARD)
  beginTitle(CARD)
  const { rerender, unmount } = openTitle(CARD, saveText)
  // The other name arrives while the field is open and nothing has been typed, so the field has to
  // follow it.
  rerender(titleOf({ ...CARD, title: 'Basket' }, saveText))
  expect(screen.getByRole<HTMLTextAreaElement>('textbox').value).toBe('Basket')
  unmount()
  // Closing must not send anything either, or it would overwrite the name from outside.
  expect(saveText).not.toHaveBeenCalled()
})

it('gives a step back that could not be stored after its panel was closed', async () => {
  // Refuses each change, as a lost connection would.
  const change = () => Promise.reject(new Error('offline'))
  const show = () => renderHook(() => useChecklist({ card: CARD, change } as unknown as CardRecord))
  const { result, unmount } = show()
  act(() => result.current.setNewTitle('Cut the corners'))
  act(() => result.current.add())
  // The field is emptied at once, before the refusal is known.
  expect(result.current.newTitle).toBe('')
  unmount()
  // Gives the rejected promise time to be handled after the unmount.
  await act(async () => {})
  // A second, fresh hook has the words again, so they must have been kept outside the first one.
  expect(show().result.current.newTitle).toBe('Cut the corners')
})
