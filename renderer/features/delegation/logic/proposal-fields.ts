/*
 * Turns the parameters of a proposed action into labelled rows. Several keys can share one label,
 * so `body`, `text` and `html` all read as the message, while an unknown key is split into words.
 * A null input gives no rows, and an array or plain value becomes a single row.
 */
import { text, textFor } from '../../../core/i18n.ts'

const PROPOSAL_FIELD_LABELS: Record<string, string> = {
  to: 'recipient',
  recipients: 'recipient',
  cc: 'cc',
  bcc: 'bcc',
  subject: 'subject',
  body: 'message',
  text: 'message',
  message: 'message',
  html: 'message',
  url: 'url',
  title: 'title',
  name: 'name',
  filename: 'name',
  fileName: 'name',
  content: 'content',
  attachments: 'attachments',
  size: 'size',
  mimeType: 'fileType',
}

const PROPOSAL_FIELD_ORDER = [
  ...['to', 'recipients', 'cc', 'bcc', 'url', 'subject', 'title', 'name'],
  ...['body', 'text', 'message', 'html', 'content', 'attachments'],
]

const words = (key: string) => key.replace(/([a-z])([A-Z])/g, '$1 $2').replaceAll('_', ' ')

export const proposalFieldLabel = (key: string) =>
  Object.hasOwn(PROPOSAL_FIELD_LABELS, key)
    ? textFor(`delegation.proposalField.${PROPOSAL_FIELD_LABELS[key]}`, key)
    : words(key)

const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value)

/**
 * A listed key ranks from 1 to 14. An unlisted one gives -1 + 1 = 0, which is falsy, so it ranks
 * 15. The sort is stable, so unlisted keys stay last in their own order.
 */
const rankOf = (key: string) => PROPOSAL_FIELD_ORDER.indexOf(key) + 1 || PROPOSAL_FIELD_ORDER.length + 1

/** What an agent wants to do, a labelled row for each field: those that matter most come first. */
export function proposalRows(input: unknown): { key: string; label: string; value: unknown }[] {
  if (input == null) return []
  if (!isRecord(input)) return [{ key: 'input', label: text('delegation.actionParameters'), value: input }]
  return Object.entries(input)
    .toSorted(([one], [other]) => rankOf(one) - rankOf(other))
    .map(([key, value]) => ({ key, label: proposalFieldLabel(key), value }))
}
