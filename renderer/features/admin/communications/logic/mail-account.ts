import type { CommsConnection, CommsEmailInput } from '../../../../api/admin-communications.ts'
import type { TextKey } from '../../../../core/texts.ts'
import { changedRecord } from '../../../../ui/forms/changed-record.ts'
import { mergeRecord } from '../../../../ui/forms/shared-record.ts'
import { mailPreset, mailPresetForAddress, type MailProviderKey } from '../../../plugins/public.ts'

interface SmtpPreset {
  label: string
  hintKey: TextKey
  host: string
  port: number
  /** Otherwise the connection is secured once it stands. */
  secure: boolean
}

const preset = (key: MailProviderKey): SmtpPreset => {
  const { label, hintKey, config } = mailPreset(key)
  return { label, hintKey, host: config.smtpHost, port: Number(config.smtpPort), secure: config.smtpPort === '465' }
}

export const COMMS_SMTP_PRESETS = {
  gmail: preset('gmail'),
  outlook: preset('outlook'),
  yahoo: preset('yahoo'),
  icloud: preset('icloud'),
  ovh: preset('ovh'),
  orange: preset('orange'),
  free: preset('free'),
  sfr: preset('sfr'),
  infomaniak: preset('infomaniak'),
  ionos: preset('ionos'),
}
export type SmtpPresetKey = keyof typeof COMMS_SMTP_PRESETS
export type SmtpChoice = SmtpPresetKey | 'custom'

export const COMMS_SMTP_QUICK_PRESETS: readonly SmtpPresetKey[] = [
  'gmail',
  'outlook',
  'ovh',
  'orange',
  'yahoo',
  'icloud',
]
export const MORE_SMTP_PRESETS = (Object.keys(COMMS_SMTP_PRESETS) as SmtpPresetKey[]).filter(
  (key) => !COMMS_SMTP_QUICK_PRESETS.includes(key),
)

const isPreset = (key: string): key is SmtpPresetKey => Object.hasOwn(COMMS_SMTP_PRESETS, key)

export function commsSmtpPresetForEmail(address: string): SmtpPresetKey | undefined {
  const key = mailPresetForAddress(address)
  return key && isPreset(key) ? key : undefined
}

/** Everything but the password, which is never kept. */
export interface MailAccountForm {
  choice: SmtpChoice
  host: string
  port: number
  secure: boolean
  /** Null while it follows the address. */
  user: string | null
  fromName: string
  fromEmail: string
  replyTo: string
  label: string
}

export const COMMS_EMAIL_CONNECTION_DEFAULTS: MailAccountForm = {
  choice: 'custom',
  host: '',
  port: 465,
  secure: true,
  user: null,
  fromName: 'Quillon',
  fromEmail: '',
  replyTo: '',
  label: '',
}

export function mailAccountForm(connection: CommsConnection | undefined): MailAccountForm {
  if (!connection) return COMMS_EMAIL_CONNECTION_DEFAULTS
  const { host, port, secure, user, fromName, fromEmail, replyTo, externalName } = connection
  return {
    choice: commsSmtpPresetForEmail(fromEmail ?? '') ?? 'custom',
    host: host ?? '',
    port: port ?? 465,
    secure: secure ?? true,
    user: user ?? '',
    fromName: fromName ?? '',
    fromEmail: fromEmail ?? '',
    replyTo: replyTo ?? '',
    label: externalName ?? '',
  }
}

export const userOf = ({ user, fromEmail }: MailAccountForm) => (user ?? fromEmail).trim()

export function choosePreset(form: MailAccountForm, choice: SmtpChoice): MailAccountForm {
  if (choice === 'custom') return { ...form, choice }
  const { label, host, port, secure } = COMMS_SMTP_PRESETS[choice]
  return { ...form, choice, host, port, secure, label: form.label || label }
}

/** A new account finds its server by its address, until somebody has named another one. */
export function typeAddress(form: MailAccountForm, fromEmail: string, isNew: boolean): MailAccountForm {
  const typed = { ...form, fromEmail }
  const found = commsSmtpPresetForEmail(fromEmail)
  const known = form.choice === 'custom' ? '' : COMMS_SMTP_PRESETS[form.choice].host
  return isNew && found && found !== form.choice && form.host === known ? choosePreset(typed, found) : typed
}

/** A stored password is for one server and one person: any other needs it again. */
export const needsPassword = (form: MailAccountForm, connection: CommsConnection | undefined) =>
  !connection || form.host.trim() !== (connection.host ?? '') || userOf(form) !== (connection.user ?? '')

/**
 * What was changed since `begun`, laid over the account as it is now. A password is for the server and the person that
 * showed while it was typed: where somebody else has named others, the person decides whose stay.
 */
export function mergeMailAccount(
  form: MailAccountForm,
  begun: MailAccountForm,
  newest: CommsConnection,
  { hasPassword, isSure }: { hasPassword: boolean; isSure: boolean },
): MailAccountForm {
  const theirs = mailAccountForm(newest)
  const merged = mergeRecord(form, [begun], theirs, true)
  const accessOf = (one: MailAccountForm) => (hasPassword ? `${one.host.trim()} · ${userOf(one)}` : '')
  const [own, next] = [accessOf(form), accessOf(merged)]
  // Whoever is sure has been shown all of it.
  mergeRecord({ ...form, access: own }, [{ ...begun, access: '' }], { ...theirs, access: next }, isSure)
  if (own === next) return merged
  const { host, port, secure, user } = form
  return { ...merged, host, port, secure, user }
}

export function mailAccountInput(form: MailAccountForm, password: string): CommsEmailInput {
  const { host, port, secure, fromName, label } = form
  const [fromEmail, replyTo] = [form.fromEmail.trim(), form.replyTo.trim()]
  return {
    label: label.trim() || fromEmail || 'Email',
    host: host.trim(),
    port,
    secure,
    user: userOf(form),
    fromName: fromName.trim() || 'Quillon',
    fromEmail,
    ...(replyTo && { replyTo }),
    isDefault: true,
    ...(password.trim() && { password }),
  }
}

export const changedMailAccount = (
  form: MailAccountForm,
  password: string,
  connection: CommsConnection,
): Partial<CommsEmailInput> => ({
  ...changedRecord(mailAccountInput(form, password), mailAccountInput(mailAccountForm(connection), ''), {
    ...connection,
    label: connection.externalName,
  }),
  isDefault: true,
})
