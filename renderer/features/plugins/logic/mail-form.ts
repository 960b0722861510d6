import type { FormValues } from './config-fields.ts'
import { mailPreset, mailPresetForAddress, type MailProviderChoice } from './mail-providers.ts'

const SERVER_FIELDS = ['imapHost', 'imapPort', 'smtpHost', 'smtpPort', 'tls'] as const
const isServerField = (key: string) => (SERVER_FIELDS as readonly string[]).includes(key)

export interface MailForm {
  values: FormValues
  provider: MailProviderChoice
  /** The provider came with the address and goes with it. One that somebody chose stays. */
  isFound: boolean
}

export const EMPTY_MAIL_FORM: MailForm = { values: {}, provider: 'custom', isFound: false }

export const chooseProvider = ({ values }: MailForm, provider: MailProviderChoice): MailForm => ({
  provider,
  isFound: false,
  values: provider === 'custom' ? values : { ...values, ...mailPreset(provider).config },
})

const withoutServers = (values: FormValues): FormValues =>
  Object.fromEntries(Object.entries(values).filter(([key]) => !isServerField(key)))

function typeAddress(form: MailForm, email: string): MailForm {
  const values = { ...form.values, email }
  const hasServers = SERVER_FIELDS.some((key) => key !== 'tls' && form.values[key]?.trim())
  if (hasServers && !form.isFound) return { ...form, values }
  const provider = mailPresetForAddress(email)
  if (provider) return { ...chooseProvider({ ...form, values }, provider), isFound: true }
  // On the way to mail.company.com the address was one of mail.com: its servers must not get the password.
  return form.isFound ? { values: withoutServers(values), provider: 'custom', isFound: false } : { ...form, values }
}

/** A form after an edit. Servers that somebody edits are theirs from then on. */
export function editMailForm(form: MailForm, key: string, text: string): MailForm {
  if (key === 'email') return typeAddress(form, text)
  return { ...form, isFound: form.isFound && !isServerField(key), values: { ...form.values, [key]: text } }
}
