/*
 * Pins down how a draft becomes what the cloud is sent, and how a campaign becomes a draft again.
 * Cases that need a whole draft start from the empty one and change only what they are about.
 */
import { expect, it } from 'vitest'
import { campaignInput, draftOf, emptyTextsOf, scheduleTimeOf, type CampaignDraft } from './campaign-draft.ts'

const written = (changes: Partial<CampaignDraft>): CampaignDraft => ({ ...draftOf(null), ...changes })
const all = { email: true, x: true, discord: true, announcement: true }

it('sends what is chosen and filled, in the order of the channels', () => {
  // A title of blanks counts as none, which is why the keys below have no title.
  const draft = written({ title: '  ', isOn: { ...all, discord: false } })
  draft.email = {
    ...draft.email,
    body: { fr: 'Un\n![image](https://a.test/b.png)', en: '<b>' },
    ctaUrl: ' https://a.test ',
    ctaLabel: { fr: ' ', en: '' },
  }
  const input = campaignInput(draft)
  expect(Object.keys(input)).toEqual(['channels', 'content', 'audience', 'scheduledAt'])
  expect(input.channels).toEqual(['email', 'x', 'announcement'])
  expect(input.content).not.toHaveProperty('discord')
  const { bodyHtml, ...email } = input.content.email!
  // The empty subject stays as a pair, while the empty preheader and the blank button label are
  // left out.
  expect(email).toEqual({ subject: { en: '', fr: '' }, bodyText: draft.email.body, ctaUrl: 'https://a.test' })
  expect(bodyHtml.fr).toContain('<img src="https://a.test/b.png"')
  // A tag typed by hand arrives as text, not as markup.
  expect(bodyHtml.en).toContain('&lt;b&gt;')
  expect(input.content.announcement).toEqual({ title: { en: '', fr: '' }, body: { en: '', fr: '' } })
})

it('keeps days as they were chosen, whatever the time zone of the computer', () => {
  // The same day at both ends covers that whole day, from its first millisecond to its last.
  const days = { createdAfter: '2025-03-01', createdBefore: '2025-03-01', activeWithinDays: 30 }
  const { audience } = campaignInput(written(days))
  expect(audience).toEqual({
    createdAfter: '2025-03-01T00:00:00.000Z',
    createdBefore: '2025-03-01T23:59:59.999Z',
    activeWithinDays: 30,
  })
  expect(draftOf({ audience })).toMatchObject(days)
  expect(draftOf({ scheduledAt: '2025-03-01T23:30:00.000Z' })).toMatchObject({
    scheduleDate: '2025-03-01',
    scheduleTime: '23:30',
  })
})

// An empty time falls back to 09:00, but one that can't be read gives null, and so does a missing
// day.
it.each([
  ['2025-03-01', '14:30', '2025-03-01T14:30:00.000Z'],
  ['2025-03-01', '9:00', '2025-03-01T09:00:00.000Z'],
  ['2025-03-01', '', '2025-03-01T09:00:00.000Z'],
  ['2025-03-01', '99:99', null],
  ['2025-03-01', 'noon', null],
  [null, '14:30', null],
])('schedules %s at %s for %s', (scheduleDate, scheduleTime, time) => {
  expect(scheduleTimeOf({ scheduleDate, scheduleTime })).toBe(time)
})

it('names what is still empty in the channels that send', () => {
  // The text for X comes last although its channel stands before discord, because it is added
  // after those with languages.
  const draft = written({ isOn: { ...all, email: false, announcement: false }, discord: { fr: 'Bonjour', en: ' ' } })
  expect(emptyTextsOf(draft)).toEqual([{ text: 'discordText', language: 'en' }, { text: 'xText' }])
})
