import type { MailMessage } from '../../../api/mail-records.ts'
import { formatDate } from '../../../ui/format/date-format.ts'

/** The day and the hour of a message; nothing where none can be read. */
export function formatMessageTime({ receivedAt, sentAt }: Pick<MailMessage, 'receivedAt' | 'sentAt'>) {
  const time = Date.parse(receivedAt ?? sentAt ?? '')
  return Number.isNaN(time)
    ? ''
    : formatDate(new Date(time), { day: '2-digit', month: 'short', hour: '2-digit', minute: '2-digit' })
}

export const nameOfSender = ({ sender }: MailMessage) => sender.name || sender.email || ''

/** The letter in the circle beside a message. */
export const initialOf = (name: string) => /./u.exec(name?.trim() ?? '')?.[0].toLocaleUpperCase() ?? '?'
