import { expect, it } from 'vitest'
import { OvertakenError } from '../../../../ui/forms/overtaken.ts'
import {
  choosePreset,
  COMMS_EMAIL_CONNECTION_DEFAULTS as NEW,
  COMMS_SMTP_PRESETS,
  mailAccountForm,
  mailAccountInput,
  mergeMailAccount,
  needsPassword,
  typeAddress,
} from './mail-account.ts'

const stored = {
  id: 'one',
  provider: 'email',
  isDefault: true,
  host: 'smtp.acme.test',
  port: 465,
  user: 'news@acme.test',
  fromEmail: 'news@acme.test',
} as const

it('finds the server of a new account by its address, letter by letter, and no other', () => {
  let form = NEW
  for (let end = 1; end <= 'ada@gmail.com'.length; end++) form = typeAddress(form, 'ada@gmail.com'.slice(0, end), true)
  expect(mailAccountInput(form, ' x ')).toEqual({
    label: 'Gmail',
    host: COMMS_SMTP_PRESETS.gmail.host,
    port: 587,
    secure: false,
    user: 'ada@gmail.com',
    fromName: 'Quillon',
    fromEmail: 'ada@gmail.com',
    isDefault: true,
    password: ' x ',
  })
  expect(typeAddress({ ...NEW, host: 'smtp.acme.test' }, 'ada@gmail.com', true).host).toBe('smtp.acme.test')
  expect(typeAddress(mailAccountForm(stored), 'ada@gmail.com', false).host).toBe('smtp.acme.test')
})

it('keeps a label and a user name that somebody has typed', () => {
  expect(choosePreset({ ...NEW, label: 'News' }, 'ovh').label).toBe('News')
  expect(mailAccountInput(typeAddress({ ...NEW, user: 'ada' }, 'news@acme.test', true), '')).toMatchObject({
    user: 'ada',
    label: 'news@acme.test',
  })
  expect(mailAccountInput({ ...NEW, fromName: ' ' }, '')).toMatchObject({ label: 'Email', fromName: 'Quillon' })
})

it('asks for the password again where it would go to another server or name another person', () => {
  const form = mailAccountForm(stored)
  expect(needsPassword(form, stored)).toBe(false)
  expect(needsPassword({ ...form, replyTo: 'a@b.test', port: 587 }, stored)).toBe(false)
  expect(needsPassword({ ...form, host: 'smtp.other.test' }, stored)).toBe(true)
  expect(needsPassword({ ...form, user: 'marc' }, stored)).toBe(true)
  expect(needsPassword(NEW, undefined)).toBe(true)
})

it('keeps what another administrator has changed, and sends no password to another server', () => {
  const begun = mailAccountForm(stored)
  const form = { ...begun, fromName: 'Acme' }
  const moved = { ...stored, host: 'smtp.other.test' }
  expect(mergeMailAccount(form, begun, moved, { hasPassword: false, isSure: false })).toEqual({
    ...form,
    host: 'smtp.other.test',
  })
  // All that would go is shown at once.
  const renamed = { ...moved, fromName: 'Theirs' }
  expect(() => mergeMailAccount(form, begun, renamed, { hasPassword: true, isSure: false })).toThrow(
    expect.objectContaining({
      texts: [
        { mine: 'Acme', theirs: 'Theirs', isPlain: true },
        { mine: expect.any(String), theirs: expect.stringContaining('smtp.other.test'), isPlain: true },
      ],
    }),
  )
  expect(() => mergeMailAccount(form, begun, moved, { hasPassword: true, isSure: false })).toThrow(OvertakenError)
  expect(mergeMailAccount(form, begun, moved, { hasPassword: true, isSure: true })).toEqual(form)
})
