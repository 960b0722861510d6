import type { MailReplyMode, MailMessage, MailPerson, MailThread } from '../../../api/mail-records.ts'

/** The fields in which people are named. */
export const RECIPIENTS = ['to', 'cc', 'bcc'] as const
export type RecipientName = (typeof RECIPIENTS)[number]

/** Each address once, in small letters. */
export const normalizeRecipientList = (addresses: readonly string[]) => [
  ...new Set(addresses.map((address) => address.trim().toLowerCase()).filter(Boolean)),
]

/** Somebody's name, in quotes or in words that are no addresses, and their address in angle brackets. */
const NAMED = /(?<![^\s,;])(?:"[^"]*"\s*|(?:[^\s,;<>"@]+\s+)*)<\s*([^<>\s]+)\s*>/g

/** The addresses in what was typed or pasted. Mail programs copy a person as `Emil <emil@mailbox.test>`. */
export const parseRecipientText = (text: string) =>
  normalizeRecipientList(text.replaceAll(NAMED, ' $1 ').split(/[\s,;]+/))

const timeOf = ({ receivedAt, sentAt }: MailMessage) => Date.parse(receivedAt ?? sentAt ?? '') || 0

export const latestThreadMessage = ({ messages }: MailThread): MailMessage | undefined =>
  messages.reduce<MailMessage | undefined>(
    (latest, message) => (latest && timeOf(latest) >= timeOf(message) ? latest : message),
    undefined,
  )

/**
 * Who an answer goes to: whoever wrote last or, after a message of one's own, those that it went to. Who has no address
 * can't be written to.
 */
export function replyRecipients(thread: MailThread, mode: MailReplyMode): string[] {
  const message = mode === 'forward' ? undefined : latestThreadMessage(thread)
  if (!message) return []
  const own = thread.account.email?.trim().toLowerCase()
  const addressOf = (person: Partial<MailPerson> | undefined) => person?.email?.trim().toLowerCase() ?? ''
  const { sender, replyTo, recipients } = message
  const { to = [], cc = [] } = recipients
  const writers: Partial<MailPerson>[] = addressOf(sender) === own ? to : [addressOf(replyTo) ? replyTo! : sender]
  const everybody = mode === 'replyAll' ? [...writers, ...to, ...cc] : writers
  return normalizeRecipientList(everybody.map(addressOf)).filter((address) => address !== own)
}

/** How the conversation names whoever has this address. */
export const nameOfPerson = ({ participants, messages }: MailThread, address: string) =>
  [...messages.map(({ sender }) => sender), ...participants].find(
    ({ name, email }) => name && email?.toLowerCase() === address,
  )?.name ?? address

const PREFIX = /^(re|fwd|tr)\s*:\s*/i
/** The subject of an answer; one sign of an earlier answer makes way for its own. */
export const answerSubject = (prefix: string, subject: string) => `${prefix} ${subject.replace(PREFIX, '')}`
