import { mailPreset, mailPresetForAddress, type MailProviderKey } from '../../plugins/public.ts'

export interface MailServerSettings {
  imapHost: string
  imapPort: number
  imapSecure: boolean
  smtpHost: string
  smtpPort: number
  /** Otherwise the connection is secured once it stands. */
  smtpSecure: boolean
}

const IMAP_PORT = 993
const SMTP_PORT = 465
const OPEN_IMAP_PORT = 143

export const isSecureSmtp = (port: number) => port === SMTP_PORT
export const isSecureImap = (port: number) => port !== OPEN_IMAP_PORT

export const mailServerSettings = (imapHost: string, smtpHost: string, smtpPort = SMTP_PORT): MailServerSettings => ({
  imapHost,
  imapPort: IMAP_PORT,
  imapSecure: true,
  smtpHost,
  smtpPort,
  smtpSecure: isSecureSmtp(smtpPort),
})

/** Their mailboxes open with Microsoft's own sign-in alone. */
const MICROSOFT_CONSUMER_DOMAINS = [
  'outlook.com',
  'outlook.fr',
  'hotmail.com',
  'hotmail.fr',
  'live.com',
  'live.fr',
  'msn.com',
]

/** Where people make a password for one program. */
const APP_PASSWORD_PAGES: Partial<Record<MailProviderKey, string>> = {
  gmail: 'https://myaccount.google.com/apppasswords',
  icloud: 'https://account.apple.com/account/manage',
  yahoo: 'https://login.yahoo.com/myaccount/security/app-password',
}

export interface MailProviderPreset {
  id: MailProviderKey
  label: string
  settings: MailServerSettings
  appPasswordUrl?: string
}

export function mailProviderPresetById(id: MailProviderKey): MailProviderPreset {
  const { label, config } = mailPreset(id)
  const appPasswordUrl = APP_PASSWORD_PAGES[id]
  return {
    id,
    label,
    settings: mailServerSettings(config.imapHost, config.smtpHost, Number(config.smtpPort)),
    ...(appPasswordUrl && { appPasswordUrl }),
  }
}

/** What follows the last @; nothing where no name stands before it. */
export function mailAddressDomain(address: string) {
  const text = address.trim()
  const at = text.lastIndexOf('@')
  return at > 0 ? text.slice(at + 1).toLowerCase() : ''
}

export const isMicrosoftConsumerAddress = (address: string) =>
  MICROSOFT_CONSUMER_DOMAINS.includes(mailAddressDomain(address))

export function findMailProviderPreset(address: string): MailProviderPreset | undefined {
  const domain = mailAddressDomain(address)
  const id = domain ? mailPresetForAddress(`name@${domain}`) : undefined
  return id && mailProviderPresetById(id)
}

/** Most companies name their servers after their domain. */
export function guessMailServerSettings(address: string): MailServerSettings | undefined {
  const domain = mailAddressDomain(address)
  const known = findMailProviderPreset(address)
  if (known) return known.settings
  return domain.includes('.') ? mailServerSettings(`imap.${domain}`, `smtp.${domain}`) : undefined
}

/** The settings of a form: what the person typed goes before what the address says, and that before the chosen provider. */
export function serversFor(
  address: string,
  chosen: MailProviderPreset | undefined,
  typed: Partial<MailServerSettings>,
): MailServerSettings {
  const found = chosen && !findMailProviderPreset(address) ? chosen.settings : guessMailServerSettings(address)
  return { ...mailServerSettings('', ''), ...found, ...typed }
}
