/*
 * Checks which names in a text count as mentions, in which order their ids come, and when the list
 * of people opens.
 */
import { expect, it } from 'vitest'
import { findMention, resolveMentionedUserIds } from './mentions.ts'

const member = (userId: string, name: string) => ({ userId, name, email: `${userId}@acme.test`, isAgent: false })
const MEMBERS = [member('lea', 'Léa'), member('marc', 'Marc'), member('besson', 'Marc Besson'), member('zoe', 'Zoé')]

it.each([
  ['@marc.besson, look', ['marc', 'besson']],
  ['(@Zoé) and @léa', ['lea', 'zoe']],
  ['write to x@marc or @marcel', []],
  ['@Zoéline @marc_2', []],
])('finds who is named in %j', (text, ids) => {
  expect(resolveMentionedUserIds(text, MEMBERS, [])).toEqual(ids)
})

it('puts those first who were chosen, as long as the text names them', () => {
  // Léa was chosen, but the text doesn't name her, so she drops out.
  expect(resolveMentionedUserIds('@marc.besson @zoé', MEMBERS, ['zoe', 'lea'])).toEqual(['zoe', 'marc', 'besson'])
})

it.each([
  ['@', ['lea', 'marc', 'besson', 'zoe']],
  ['Hi (@be', ['besson']],
  ['a@m', null],
  ['@zoé', null],
  ['@nobody', null],
])('offers people after %j', (text, ids) => {
  expect(findMention(text, text.length, MEMBERS)?.found.map(({ userId }) => userId) ?? null).toEqual(ids)
})
