import { mailPreset, mailPresetForAddress } from '../../plugins/public.ts'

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

export interface MailProviderPreset {
  id: string
  label: string
  domains: readonly string[]
  settings: MailServerSettings
  /** Where people make a password for one program. */
  appPasswordUrl?: string
}

const preset = (
  id: string,
  label: string,
  domains: string,
  settings: MailServerSettings,
  appPasswordUrl?: string,
): MailProviderPreset => ({
  id,
  label,
  domains: domains.split(' '),
  settings,
  ...(appPasswordUrl && { appPasswordUrl }),
})

/** A wrong server here would be given somebody's password. */
const MAIL_PROVIDER_PRESETS: readonly MailProviderPreset[] = [
  preset(
    'gmail',
    'Gmail',
    'gmail.com googlemail.com',
    mailServerSettings('imap.gmail.com', 'smtp.gmail.com'),
    'https://myaccount.google.com/apppasswords',
  ),
  preset(
    'icloud',
    'iCloud',
    'icloud.com me.com mac.com',
    mailServerSettings('imap.mail.me.com', 'smtp.mail.me.com', 587),
    'https://account.apple.com/account/manage',
  ),
  preset(
    'yahoo',
    'Yahoo',
    'yahoo.com yahoo.fr ymail.com',
    mailServerSettings('imap.mail.yahoo.com', 'smtp.mail.yahoo.com'),
    'https://login.yahoo.com/myaccount/security/app-password',
  ),
  preset('orange', 'Orange', 'orange.fr wanadoo.fr', mailServerSettings('imap.orange.fr', 'smtp.orange.fr')),
  preset('free', 'Free', 'free.fr', mailServerSettings('imap.free.fr', 'smtp.free.fr')),
  preset('laposte', 'La Poste', 'laposte.net', mailServerSettings('imap.laposte.net', 'smtp.laposte.net')),
  preset('sfr', 'SFR', 'sfr.fr neuf.fr', mailServerSettings('imap.sfr.fr', 'smtp.sfr.fr')),
  // The German and Swiss addresses of GMX have servers of their own.
  preset('gmx', 'GMX', 'gmx.com gmx.fr gmx.co.uk', mailServerSettings('imap.gmx.com', 'mail.gmx.com', 587)),
  // Those of its European addresses: the others have their mailboxes elsewhere.
  preset('zoho', 'Zoho', 'zohomail.eu zoho.eu', mailServerSettings('imap.zoho.eu', 'smtp.zoho.eu')),
  preset(
    'infomaniak',
    'Infomaniak',
    'ik.me ikmail.com etik.com',
    mailServerSettings('mail.infomaniak.com', 'mail.infomaniak.com'),
  ),
]

export const mailProviderPresetById = (id: string) => MAIL_PROVIDER_PRESETS.find((one) => one.id === id)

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
  return MAIL_PROVIDER_PRESETS.find(({ domains }) => domains.includes(domain))
}

/** Most companies name their servers after their domain; of some further providers they are known. */
export function guessMailServerSettings(address: string): MailServerSettings | undefined {
  const found = findMailProviderPreset(address)
  if (found) return found.settings
  const domain = mailAddressDomain(address)
  const key = domain ? mailPresetForAddress(`name@${domain}`) : undefined
  if (key) {
    const { imapHost, smtpHost, smtpPort } = mailPreset(key).config
    return mailServerSettings(imapHost, smtpHost, Number(smtpPort))
  }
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
