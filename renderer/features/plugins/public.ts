/** The servers of well-known mail providers, for whoever connects a mailbox. */
export { mailPreset, mailPresetForAddress, type MailProviderKey } from './logic/mail-providers.ts'
