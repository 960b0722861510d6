import { expect, test } from 'vitest'
import type { MailMessage, MailThread } from '../../../api/mail-records.ts'
import { answerSubject, parseRecipientText, replyRecipients } from './recipients.ts'

test.each([
  ['a@x.test, b@x.test;  C@x.test a@x.test', 'a@x.test b@x.test c@x.test'],
  ['Emil <emil@x.test>', 'emil@x.test'],
  ['a@x.test Emil Brandt <emil@x.test>; "Brandt, Eva" <eva@x.test>', 'a@x.test emil@x.test eva@x.test'],
  ['emil', 'emil'],
  [' ', ''],
])('%j names %j', (text, addresses) => {
  expect(parseRecipientText(text).join(' ')).toBe(addresses)
})

const own = { name: 'Studio', email: 'Hello@studio.test' }
const emil = { name: 'Emil', email: 'emil@x.test' }
const eva = { name: 'Eva', email: 'Eva@x.test' }
const message = (receivedAt: string, sender: MailMessage['sender'], more: Partial<MailMessage> = {}) =>
  ({ receivedAt, sender, recipients: { to: [own] }, ...more }) as MailMessage
const thread = (...messages: MailMessage[]) => ({ account: { email: 'hello@studio.test' }, messages }) as MailThread

test.each<[string, MailThread, Parameters<typeof replyRecipients>[1], string[]]>([
  ['the newest writer', thread(message('2026-02-02', eva), message('2026-02-01', emil)), 'reply', ['eva@x.test']],
  ['where they want it', thread(message('2026-02-02', eva, { replyTo: emil })), 'reply', ['emil@x.test']],
  [
    'everybody but oneself',
    thread(message('2026-02-02', eva, { recipients: { to: [own, emil], cc: [eva] } })),
    'replyAll',
    ['eva@x.test', 'emil@x.test'],
  ],
  [
    'those one wrote to',
    thread(message('2026-02-02', own, { recipients: { to: [emil], cc: [eva] } })),
    'reply',
    ['emil@x.test'],
  ],
  ['nobody without an address', thread(message('2026-02-02', { name: 'Eva' })), 'reply', []],
  ['nobody yet', thread(message('2026-02-02', eva)), 'forward', []],
])('an answer goes to %s', (_, asked, mode, people) => {
  expect(replyRecipients(asked, mode)).toEqual(people)
})

test('an answer has one sign of an answer', () => {
  expect(answerSubject('Re:', 're : Fwd: Fees')).toBe('Re: Fwd: Fees')
})
