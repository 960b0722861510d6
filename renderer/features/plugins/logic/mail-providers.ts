/*
 * Holds the mail servers of known providers and finds a provider by the domain of an address. The
 * table is the single source: the key type, the popular and other lists and the lookup are all
 * derived from it, so a new entry reaches each of them. Its order is also the order of the lists
 * and of the lookup. The server settings are kept as text, in the shape in which a form holds its
 * values.
 */
import type { TextKey } from '../../../core/texts.ts'

/**
 * Only `Popular` makes a difference in the code here: it decides which of the two lists a provider
 * joins.
 */
type Family = 'Popular' | 'US' | 'UK' | 'France' | 'Hosting' | 'Global'

/**
 * What is known of one provider: how to show it, which addresses belong to it and what to fill
 * into the form.
 */
export interface PluginMailProviderPreset {
  label: string
  /** The most common first. */
  domains: readonly string[]
  family: Family
  hintKey: TextKey
  /** People need a word of warning. */
  status?: 'caution'
  /**
   * These keys must be the names of the form's server fields, because `chooseProvider` lays this
   * object over the typed values. Ports and `tls` are text for the same reason, and
   * `coercePluginConfig` makes a number or a boolean of them when the form is sent.
   */
  config: { imapHost: string; imapPort: string; smtpHost: string; smtpPort: string; tls: string }
}

/**
 * Builds an entry from its differences: the IMAP port and `tls` are the same for each preset.
 * Domains come as one text with single spaces between them, so "gmail.com googlemail.com" becomes
 * two. They must be in lower case, since the lookup lowers the address but not the table.
 */
const preset = (
  label: string,
  family: Family,
  domains: string,
  [imapHost, smtpHost]: readonly [string, string],
  smtpPort: '465' | '587',
  hintKey: TextKey = 'plugins.install.email.hints.standardPassword',
): PluginMailProviderPreset => ({
  label,
  family,
  domains: domains.split(' '),
  hintKey,
  config: { imapHost, imapPort: '993', smtpHost, smtpPort, tls: 'true' },
})

/** Providers name their servers in one of these two ways, or in one of their own. */
const twins = (domain: string) => [`imap.${domain}`, `smtp.${domain}`] as const
/**
 * One host for both directions, first for IMAP and then for SMTP.
 */
const single = (host: string) => [host, host] as const

/**
 * Shared by Yahoo, Cox and Frontier, so a change here reaches all three.
 */
const YAHOO = twins('mail.yahoo.com')

/** In the order in which an address is looked up. A wrong server here would be given somebody's password. */
export const PLUGIN_MAIL_PROVIDER_PRESETS = {
  gmail: preset(
    'Gmail',
    'Popular',
    'gmail.com googlemail.com',
    twins('gmail.com'),
    '587',
    'plugins.install.email.hints.gmail',
  ),
  outlook: {
    ...preset(
      'Outlook / Hotmail',
      'Popular',
      'outlook.com hotmail.com live.com msn.com outlook.fr hotmail.fr',
      ['outlook.office365.com', 'smtp-mail.outlook.com'],
      '587',
      'plugins.install.email.hints.outlook',
    ),
    status: 'caution',
  },
  yahoo: preset(
    'Yahoo',
    'Popular',
    'yahoo.com yahoo.fr yahoo.co.uk ymail.com',
    YAHOO,
    '587',
    'plugins.install.email.hints.yahoo',
  ),
  icloud: preset(
    'iCloud',
    'Popular',
    'icloud.com me.com mac.com',
    twins('mail.me.com'),
    '587',
    'plugins.install.email.hints.icloud',
  ),
  xfinity: preset(
    'Xfinity / Comcast',
    'US',
    'comcast.net xfinity.com',
    twins('comcast.net'),
    '587',
    'plugins.install.email.hints.xfinity',
  ),
  att: preset(
    'AT&T Mail',
    'US',
    'att.net sbcglobal.net bellsouth.net ameritech.net pacbell.net swbell.net flash.net nvbell.net prodigy.net snet.net wans.net currently.com',
    twins('mail.att.net'),
    '465',
    'plugins.install.email.hints.att',
  ),
  cox: preset('Cox', 'US', 'cox.net', YAHOO, '465'),
  frontier: preset(
    'Frontier',
    'US',
    'frontier.com frontiernet.net citlink.net newnorth.net epix.net',
    YAHOO,
    '465',
    'plugins.install.email.hints.frontier',
  ),
  earthlink: preset(
    'EarthLink',
    'US',
    'earthlink.net mindspring.com ix.netcom.com peoplepc.com',
    ['imap.earthlink.net', 'smtpauth.earthlink.net'],
    '587',
  ),
  godaddy: preset(
    'GoDaddy Professional Email',
    'US',
    'secureserver.net',
    ['imap.secureserver.net', 'smtpout.secureserver.net'],
    '465',
  ),
  rackspace: preset('Rackspace Email', 'US', 'emailsrvr.com', single('secure.emailsrvr.com'), '465'),
  namecheap: preset('Namecheap Private Email', 'US', 'privateemail.com', single('mail.privateemail.com'), '465'),
  bt: preset('BT Mail', 'UK', 'btinternet.com btopenworld.com talk21.com', single('mail.btinternet.com'), '465'),
  virginmedia: preset(
    'Virgin Media',
    'UK',
    'virginmedia.com blueyonder.co.uk ntlworld.com virgin.net',
    twins('virginmedia.com'),
    '465',
    'plugins.install.email.hints.virginmedia',
  ),
  orange: preset('Orange / Wanadoo', 'France', 'orange.fr wanadoo.fr', twins('orange.fr'), '465'),
  free: preset('Free', 'France', 'free.fr', twins('free.fr'), '465'),
  sfr: preset('SFR / Neuf', 'France', 'sfr.fr neuf.fr cegetel.net club-internet.fr', twins('sfr.fr'), '465'),
  laposte: preset('laposte.net', 'France', 'laposte.net', twins('laposte.net'), '587'),
  ovh: preset('OVHcloud Mail', 'Hosting', 'ovh.net', single('ssl0.ovh.net'), '465'),
  infomaniak: preset('Infomaniak', 'Hosting', 'ik.me ikmail.com etik.com', single('mail.infomaniak.com'), '587'),
  ionos: preset('IONOS', 'Hosting', 'ionos.com ionos.fr ionos.co.uk 1and1.com', twins('ionos.com'), '465'),
  zoho: preset(
    'Zoho Mail',
    'Global',
    'zoho.com zohomail.com',
    twins('zoho.com'),
    '465',
    'plugins.install.email.hints.zoho',
  ),
  fastmail: preset(
    'Fastmail',
    'Global',
    'fastmail.com fastmail.fm',
    twins('fastmail.com'),
    '465',
    'plugins.install.email.hints.fastmail',
  ),
  // The German and Swiss addresses of GMX have servers of their own.
  gmx: preset('GMX', 'Global', 'gmx.com gmx.us gmx.co.uk gmx.fr', ['imap.gmx.com', 'mail.gmx.com'], '465'),
  mailcom: preset(
    'mail.com',
    'Global',
    'mail.com email.com usa.com post.com consultant.com',
    twins('mail.com'),
    '465',
    'plugins.install.email.hints.mailcom',
  ),
  aol: preset('AOL Mail', 'Global', 'aol.com aim.com', twins('aol.com'), '465', 'plugins.install.email.hints.aol'),
  yandex: preset(
    'Yandex Mail',
    'Global',
    'yandex.com yandex.ru ya.ru',
    twins('yandex.com'),
    '465',
    'plugins.install.email.hints.yandex',
  ),
} satisfies Record<string, PluginMailProviderPreset>

/**
 * `satisfies` checks the entries but keeps their names, so this is a union of the actual keys and
 * not just `string`.
 */
export type MailProviderKey = keyof typeof PLUGIN_MAIL_PROVIDER_PRESETS
/**
 * `custom` stands for no preset. It has no entry in the table and must be ruled out before
 * `mailPreset` is called.
 */
export type MailProviderChoice = MailProviderKey | 'custom'

/**
 * Hands out the entry of the table itself, not a copy. Spread it, as `chooseProvider` does with
 * its `config`, rather than change it.
 */
export const mailPreset = (key: MailProviderKey): PluginMailProviderPreset => PLUGIN_MAIL_PROVIDER_PRESETS[key]

/**
 * `Object.keys` is typed as plain strings, hence the cast. The keys come in the order in which the
 * table is written.
 */
const KEYS = Object.keys(PLUGIN_MAIL_PROVIDER_PRESETS) as MailProviderKey[]
const isPopular = (key: MailProviderKey) => mailPreset(key).family === 'Popular'
export const POPULAR_MAIL_PROVIDER_KEYS = KEYS.filter(isPopular)
/**
 * Whatever is not popular lands here, so the two lists together hold each key exactly once.
 */
export const OTHER_MAIL_PROVIDER_KEYS = KEYS.filter((key) => !isPopular(key))

/**
 * The test for `custom` comes first, because `isPopular` would read the family of an entry that
 * does not exist.
 */
export const isOtherMailProvider = (key: MailProviderChoice) => key !== 'custom' && !isPopular(key)

export function mailPresetForAddress(address: string): MailProviderKey | undefined {
  const domain = address.split('@')[1]?.trim().toLowerCase()
  // The whole domain has to match: `mail.gmail.com` does not count as `gmail.com`.
  return domain ? KEYS.find((key) => mailPreset(key).domains.includes(domain)) : undefined
}
