/*
 * Tests the avatar helpers, the candidate list and the toggle as plain functions, then the picker
 * as it is used on the screen. The picker test holds each save open with a deferred promise, so it
 * decides when a save succeeds or fails and can make choices in between.
 */
import { act, render, screen } from '@testing-library/react'
import { describe, expect, it } from 'vitest'
import { deferred } from '../../../tests/support/deferred.ts'
import { AGENT_EMAIL_DOMAIN } from '../../../shared/agent-accounts.ts'
import { displayEmail } from '../format/display-email.ts'
import { AssigneePicker } from './AssigneePicker.tsx'
import { assigneeSearchScore, orderAssigneeCandidates, shortenEmailForDisplay, toggleAssignee } from './assignees.ts'
import { avatarGradientClass, avatarInitials } from './avatar.ts'
import userEvent from '@testing-library/user-event'

const member = (userId: string, name: string, isAgent = false) => ({
  userId,
  name,
  email: `${userId}@acme.test`,
  isAgent,
})
/**
 * Out of alphabetical order, and with one nameless member, so that sorting and the fallback to the
 * email both show.
 */
const team = [
  member('zoe', 'Zoë Quint'),
  member('ada', 'Ada Lindqvist'),
  member('bot', 'Codex', true),
  member('marc', ''),
]

it('gives everyone one colour and two letters', () => {
  expect(avatarGradientClass('ab')).toBe('quillon-avatar-amber')
  // A seed of blanks gets the colour of the fallback seed.
  expect(avatarGradientClass('  ')).toBe(avatarGradientClass('user'))
  expect([
    avatarInitials('Ada Lovelace', ''),
    avatarInitials('ada', ''),
    avatarInitials('', 'zoe@acme.test'),
    avatarInitials(null, undefined),
  ]).toEqual(['AL', 'AD', 'ZO', 'US'])
})

describe('the candidates', () => {
  // The first member is added a second time, so every expected list also proves that duplicates
  // are dropped.
  const listed = (query: string, kind: 'all' | 'people' | 'agents' = 'all', selectedIds: string[] = []) =>
    orderAssigneeCandidates([...team, team[0]!], { query, kind, selectedIds }).map(({ userId }) => userId)

  it('are the selected ones in their order, then the others by name', () => {
    // "gone" belongs to nobody and vanishes. "marc" comes before "zoe" because the selection says
    // so, not the alphabet.
    expect(listed('', 'all', ['marc', 'gone', 'zoe'])).toEqual(['marc', 'zoe', 'ada', 'bot'])
    expect(listed('', 'agents')).toEqual(['bot'])
  })

  it('are the best matches of a search, selected or not', () => {
    // Ada's name starts with the letter, for 300. The other two have it only inside the email, for
    // 50 each, and keep their order in the team although "zoe" is selected.
    expect(listed('a', 'people', ['zoe'])).toEqual(['ada', 'zoe', 'marc'])
    expect(listed('nobody')).toEqual([])
    // The capital in the query shows that case does not count.
    const score = (name: string, email: string) => assigneeSearchScore({ name, email }, 'Jo')
    expect([score('Jonas', 'x@y'), score('X', 'joe@y'), score('Marjorie', 'm@y'), score('X', 'x@major.test')]).toEqual([
      300, 300, 100, 50,
    ])
  })
})

it('keeps to twenty assignees, and shortens only long addresses', () => {
  const twenty = Array.from({ length: 20 }, (_, n) => `u${n}`)
  // `toBe` asks for the same array, not merely an equal one.
  expect(toggleAssignee(twenty, 'one more')).toBe(twenty)
  expect(toggleAssignee(twenty, 'u3')).toHaveLength(19)
  expect(shortenEmailForDisplay(`${'a'.repeat(26)}@${'b'.repeat(18)}`)).toBe(`${'a'.repeat(20)}…@${'b'.repeat(12)}…`)
  // 20 and 16 make exactly 36, which still fits, although a domain of 16 would be cut in a longer
  // address.
  const fits = `${'a'.repeat(20)}@${'b'.repeat(16)}`
  expect(shortenEmailForDisplay(fits)).toBe(fits)
  expect(displayEmail(` CODEX@${AGENT_EMAIL_DOMAIN.toUpperCase()} `)).toBe('')
})

it('shows a choice at once, saves one at a time, and drops what rested on a failed save', async () => {
  const saves: (ReturnType<typeof deferred<void>> & { ids: string[] })[] = []
  // Each call stays pending until the test settles it, and records the ids it was given.
  const onChange = (ids: string[]) => {
    const save = { ids, ...deferred() }
    saves.push(save)
    return save.promise
  }
  const picker = (ids: string[]) => <AssigneePicker members={team} selectedUserIds={ids} onChange={onChange} />
  const { rerender } = render(picker([]))
  const user = userEvent.setup()
  const trigger = screen.getByRole('button')
  await user.click(trigger)
  const toggle = (name: RegExp) => user.click(screen.getByRole('option', { name }))

  await toggle(/Ada/)
  await toggle(/Codex/)
  await toggle(/Zoë/)
  expect(trigger.textContent).toContain('Ada Lindqvist +2')
  // Three are shown as chosen, but only the first choice has gone out while its save is pending.
  expect(saves.map(({ ids }) => ids)).toEqual([['ada']])
  // The new selection arrives as props before the save resolves, as from a parent that has already
  // taken it over.
  rerender(picker(['ada']))
  await act(async () => saves[0]!.resolve())
  // The two choices made meanwhile go out together, in one save.
  expect(saves[1]!.ids).toEqual(['ada', 'bot', 'zoe'])
  await toggle(/marc/)
  // The fourth choice was waiting on this save. When it fails, no third save follows and the label
  // falls back to Ada alone, the last selection that was saved.
  await act(async () => saves[1]!.reject(new Error('refused')))
  expect(saves).toHaveLength(2)
  expect(trigger.textContent).toContain('Ada Lindqvist')
  expect(trigger.textContent).not.toContain('+')
})
