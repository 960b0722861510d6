/*
 * Pins down which servers a mail form is filled with, and which addresses count as Microsoft's
 * consumer ones. Each row of the table runs serversFor once and compares its result as a single
 * string, so hosts, ports and the SMTP security flag are checked together.
 */
import { expect, test } from 'vitest'
import { isMicrosoftConsumerAddress, mailProviderPresetById, serversFor } from './servers.ts'

/**
 * The lookup gives undefined for an unknown id; the row with the Gmail servers would then fall
 * back to imap.studio.test and fail.
 */
const gmail = mailProviderPresetById('gmail')

// Columns are title, address, chosen preset, typed fields and expected servers. An empty host
// leaves just its port, as in ':993'.
test.each([
  [
    'a company names them after its domain',
    'a@studio.test',
    undefined,
    {},
    'imap.studio.test:993 smtp.studio.test:465 true',
  ],
  ['a name without a dot says nothing', 'a@studio', undefined, {}, ':993 :465 true'],
  ['an @ alone is no address', '@gmail.com', undefined, {}, ':993 :465 true'],
  [
    'the chosen provider counts until the address names one',
    'a@icloud.com',
    gmail,
    {},
    'imap.mail.me.com:993 smtp.mail.me.com:587 false',
  ],
  ['and for an address of one’s own', 'a@studio.test', gmail, {}, 'imap.gmail.com:993 smtp.gmail.com:465 true'],
  ['a European mailbox has European servers', 'a@zohomail.eu', undefined, {}, 'imap.zoho.eu:993 smtp.zoho.eu:465 true'],
  [
    'a provider without a name here still has its servers',
    'a@zohomail.com',
    undefined,
    {},
    'imap.zoho.com:993 smtp.zoho.com:465 true',
  ],
  ['what was typed stays', 'a@free.fr', undefined, { imapHost: 'mail.test' }, 'mail.test:993 smtp.free.fr:465 true'],
])('%s', (_, address, chosen, typed, expected) => {
  const { imapHost, imapPort, smtpHost, smtpPort, smtpSecure } = serversFor(address, chosen, typed)
  expect(`${imapHost}:${imapPort} ${smtpHost}:${smtpPort} ${smtpSecure}`).toBe(expected)
})

test('Microsoft’s own mailboxes are known', () => {
  expect(['a@Outlook.fr', 'a@msn.com', 'a@studio.test'].map(isMicrosoftConsumerAddress)).toEqual([true, true, false])
})
