import { text, textFor } from '../../core/i18n.ts'

/** Different names for the same thing. */
const PROPOSAL_FIELD_LABELS: Record<string, string> = {
  to: 'recipient',
  recipients: 'recipient',
  body: 'message',
  text: 'message',
  html: 'message',
  filename: 'name',
  fileName: 'name',
  mimeType: 'fileType',
}

/** What matters most comes first. */
const PROPOSAL_FIELD_ORDER = [
  'to',
  'recipients',
  'cc',
  'bcc',
  'url',
  'subject',
  'title',
  'name',
  'body',
  'text',
  'message',
  'html',
  'content',
  'attachments',
]
const rankOf = (key: string) => PROPOSAL_FIELD_ORDER.indexOf(key) + 1 || PROPOSAL_FIELD_ORDER.length + 1

const words = (key: string) => key.replaceAll(/([a-z])([A-Z])/g, '$1 $2').replaceAll('_', ' ')

/** The name of a field of a tool's input. */
export const fieldLabel = (key: string) =>
  textFor(`approval.field.${Object.hasOwn(PROPOSAL_FIELD_LABELS, key) ? PROPOSAL_FIELD_LABELS[key] : key}`, words(key))

const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value)

/** All that a tool gets, a labelled row for each field. */
export function inputRows(input: unknown): { key: string; label: string; value: unknown }[] {
  if (input === null || input === undefined) return []
  if (!isRecord(input)) return [{ key: 'input', label: text('approval.input'), value: input }]
  return Object.entries(input)
    .toSorted(([one], [other]) => rankOf(one) - rankOf(other))
    .map(([key, value]) => ({ key, label: fieldLabel(key), value }))
}
