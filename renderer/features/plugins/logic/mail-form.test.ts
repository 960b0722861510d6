/*
 * Checks how the mail form finds, keeps and drops a provider while an address is typed, and that
 * the table behind it is consistent. Addresses go in letter by letter, because what the form does
 * depends on the addresses it passed on the way.
 */
import { expect, it } from 'vitest'
import { chooseProvider, editMailForm, EMPTY_MAIL_FORM, type MailForm } from './mail-form.ts'
import {
  isOtherMailProvider,
  mailPresetForAddress,
  OTHER_MAIL_PROVIDER_KEYS,
  PLUGIN_MAIL_PROVIDER_PRESETS,
} from './mail-providers.ts'

/**
 * Feeds each longer beginning of the address into the form that the last one left.
 */
const typed = (address: string, form: MailForm = EMPTY_MAIL_FORM) =>
  Array.from(address).reduce((now, _, at) => editMailForm(now, 'email', address.slice(0, at + 1)), form)

it.each([
  ['ADA@GMAIL.COM ', 'gmail'],
  ['ada@mail.gmail.com', undefined],
  ['ada', undefined],
  ['ada@gmx.de', undefined],
])('finds the provider of %s', (address, key) => expect(mailPresetForAddress(address)).toBe(key))

it('names no domain twice, and offers the rest in a list', () => {
  const domains = Object.values(PLUGIN_MAIL_PROVIDER_PRESETS).flatMap((preset) => preset.domains)
  // The lookup stops at the first match, so a second preset with the same domain would never be
  // found through it.
  expect(new Set(domains).size).toBe(domains.length)
  expect(OTHER_MAIL_PROVIDER_KEYS).toHaveLength(23)
  expect([isOtherMailProvider('custom'), isOtherMailProvider('gmail'), isOtherMailProvider('yandex')]).toEqual([
    false,
    false,
    true,
  ])
})

it('follows the address with a provider that it found itself', () => {
  expect(typed('ada@mail.com')).toMatchObject({ provider: 'mailcom', values: { imapHost: 'imap.mail.com' } })
  expect(typed('ada@mail.company.com')).toEqual({
    provider: 'custom',
    isFound: false,
    values: { email: 'ada@mail.company.com' },
  })
})

it('keeps a provider that somebody chose, and servers that somebody typed', () => {
  expect(typed('ada@gmail.com', chooseProvider(EMPTY_MAIL_FORM, 'ovh'))).toMatchObject({
    provider: 'ovh',
    values: { email: 'ada@gmail.com', imapHost: 'ssl0.ovh.net' },
  })
  // Editing one server ends the tie to the found provider, so a new address leaves the servers
  // alone.
  const own = editMailForm(typed('ada@gmail.com'), 'smtpHost', 'relay.acme.test')
  expect(editMailForm(own, 'email', 'ada@acme.test').values).toMatchObject({ smtpHost: 'relay.acme.test' })
})
