/*
 * Checks that words typed into one's own profile survive a slow or failing save. Leaving a field
 * starts the save, so the tests blur fields by hand and decide when the mocked request answers.
 */
import { act, fireEvent, render, screen } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import { deferred } from '../../../../../tests/support/deferred.ts'
import { updateProfile } from '../../../../api/account.ts'
import { AboutMember } from './AboutMember.tsx'

vi.mock('../../../../api/account.ts')
vi.mock('../../../../contexts/auth.tsx', () => ({ useAuth: () => ({ refreshUser: () => Promise.resolve() }) }))

const own = (jobTitle?: string) => (
  <AboutMember member={{ userId: 'ada', ...(jobTitle && { jobTitle }) }} currentUserId="ada" onUpdated={() => {}} />
)
const fields = () => screen.getAllByRole<HTMLInputElement>('textbox')
const type = (at: number, value: string) => fireEvent.change(fields()[at]!, { target: { value } })

it('keeps the words that somebody types while their job title is saved', async () => {
  // Held open so that the description can be typed between sending the job title and its answer.
  const answer = deferred<never>()
  vi.mocked(updateProfile).mockReturnValueOnce(answer.promise)
  const first = render(own())
  type(0, 'Designer')
  fireEvent.blur(fields()[0]!)
  type(1, 'Draws')
  await act(async () => answer.resolve(undefined as never))
  // The description is undefined because it was typed only after this request had left.
  expect(updateProfile).toHaveBeenCalledWith(undefined, 'Designer', undefined, undefined)

  // The window closes before they leave the field.
  vi.mocked(updateProfile).mockRejectedValue(new Error('closed'))
  first.unmount()
  render(own('Designer in chief'))
  // The title comes from the new property as its draft was cleared by the save; the description
  // was never sent and comes from the draft.
  expect(fields().map(({ value }) => value)).toEqual(['Designer in chief', 'Draws'])
})

it('goes back to the old words also while the new ones are on their way', async () => {
  // The test above ends with an unsaved description, which must not leak into this one.
  sessionStorage.clear()
  vi.mocked(updateProfile)
    .mockReset()
    .mockResolvedValue(undefined as never)
  render(own('Designer'))
  // The second title equals the stored one, yet it has to be sent, because `Painter` is still on
  // its way and would otherwise win.
  for (const title of ['Painter', 'Designer']) {
    type(0, title)
    fireEvent.blur(fields()[0]!)
  }
  await act(async () => {})
  expect(vi.mocked(updateProfile).mock.calls.map(([, title]) => title)).toEqual(['Painter', 'Designer'])
})
