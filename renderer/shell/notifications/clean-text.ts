/**
 * Agents and pipelines report in plain text, in markdown, in JSON, or with a word and a colon before JSON. These
 * functions find the one line of it that is worth reading in a list.
 */

/** Cleaning shortens: whatever stands behind this many characters never shows. */
const MOST_READ = 4000

const truncateText = (text: string, max: number) => (text.length <= max ? text : `${text.slice(0, max - 1)}…`)

/** Cut so that the mark of the cut still fits. */
const cutTo = (text: string, max: number) => (text.length <= max ? text : `${text.slice(0, max - 2)}…`)

const MARKS: [RegExp, string][] = [
  [/```[^\n`]*\n?([^`]*)```/g, '$1'],
  [/`([^`]*)`/g, '$1'],
  [/!\[([^\]]*)\]\([^)]*\)/g, '$1'],
  [/\[([^\]]*)\]\([^)]*\)/g, '$1'],
  [/\[([^\]]+)\]\[[^\]]*\]/g, '$1'],
  [/\*\*([^\n]+?)\*\*/g, '$1'],
  [/__([^\n]+?)__/g, '$1'],
  [/\*([^*\n]+)\*/g, '$1'],
  [/(?<!\w)_([^_\n]+)_(?!\w)/g, '$1'],
  [/~~([^~]+)~~/g, '$1'],
  [/^ {0,3}#{1,6}\s/gm, ''],
  [/\s#+(?=\s)/g, ' '],
  [/^ {0,3}>\s?/gm, ''],
  [/^ *([-*_])(?: *\1){2,} *$/gm, ''],
  [/^\s*[-*+]\s/gm, ''],
  [/^\s*\d+\.\s/gm, ''],
]

export function stripMarkdown(text: string) {
  let plain = text
  for (const [mark, content] of MARKS) plain = plain.replace(mark, content)
  return plain.replace(/\s+/g, ' ').trim()
}

const ESCAPED: Record<string, string> = { n: '\n', r: '\r', t: '\t' }

/** Reads a text field of JSON that need not be whole: what was cut off simply ends there. */
function jsonStringField(key: string, text: string): string | null {
  const start = new RegExp(`"${key}"\\s*:\\s*"((?:[^"\\\\]|\\\\.)*)`, 'gs')
  for (const [, raw = ''] of text.matchAll(start)) {
    const value = raw.replace(/\\(.)/gs, (_, letter: string) => ESCAPED[letter] ?? letter).trim()
    if (value) return value
  }
  return null
}

const TITLE_FIELDS = ['name', 'label', 'subject', 'summary', 'cardTitle', 'taskTitle']

function titleFromJsonText(text: string): string | null {
  const title = jsonStringField('title', text)
  if (title) return title
  for (const field of TITLE_FIELDS) {
    const value = jsonStringField(field, text)
    if (value) return cutTo(value, 220)
  }
  const lines = jsonStringField('content', text)?.split('\n')
  if (!lines) return null
  const line = lines.find((candidate) => /[^#\s]/.test(candidate)) ?? lines[0]!
  return cutTo(line.replace(/^#+\s*/, ''), 160)
}

/** They tell people nothing. */
const NOTIFICATION_ID_FIELDS = new Set([
  'projectId',
  'cardId',
  'workspaceId',
  'scopeId',
  'organizationId',
  'missionRunId',
  'cockpitMissionId',
])

function shortValue(value: unknown) {
  const text = typeof value === 'string' ? value : (JSON.stringify(value) ?? '')
  return text.length > 48 ? `${text.slice(0, 48)}…` : text
}

function titleFromObject(fields: Record<string, unknown>): string {
  for (const name of ['title', 'name', 'label']) {
    const value = fields[name]
    if (typeof value === 'string' && value.trim()) return value.trim()
  }
  const { content } = fields
  if (typeof content === 'string' && content.trim()) return cutTo(content.trim().split('\n')[0]!, 120)
  return Object.entries(fields)
    .filter(([name]) => !NOTIFICATION_ID_FIELDS.has(name))
    .slice(0, 3)
    .map(([name, value]) => `${name}: ${shortValue(value)}`)
    .join(' · ')
    .slice(0, 160)
}

function parseJson(text: string): unknown {
  try {
    return JSON.parse(text)
  } catch {
    return undefined
  }
}

function parseObject(text: string): Record<string, unknown> | null {
  const value = parseJson(text)
  return typeof value === 'object' && value !== null && !Array.isArray(value)
    ? (value as Record<string, unknown>)
    : null
}

/** A JSON text that was sent as a text of JSON. */
function unwrap(text: string) {
  const inner = text.startsWith('"') ? parseJson(text) : undefined
  return typeof inner === 'string' && inner.trimStart().startsWith('{') ? inner.trim() : text
}

function lineOf(text: string): string {
  const whole = parseObject(text)
  if (whole) return titleFromObject(whole) || titleFromJsonText(text) || text
  if (text.startsWith('{')) {
    const title = titleFromJsonText(text)
    if (title) return title
  }
  const colon = text.indexOf(':')
  const after = text.slice(colon + 1).trim()
  if (colon < 0 || !after.startsWith('{')) return text
  const fields = parseObject(after)
  const title = (fields && titleFromObject(fields)) || titleFromJsonText(after)
  return title ? `${text.slice(0, colon).trim()}: ${title}` : text
}

export function cleanNotificationText(text: unknown, max = 280): string {
  if (typeof text !== 'string' || !text.trim()) return ''
  return truncateText(stripMarkdown(lineOf(unwrap(text.trim())).slice(0, MOST_READ)), max)
}

const VERB = /^(?:create|update|delete|add|remove|link|unlink|generate|summarize|merge)\s/i

/** Leaves out the name of the tool that an agent asks for: what it is about matters. */
export function cleanAttentionText(text: string, max = 240): string {
  const clean = cleanNotificationText(text, max + 80)
  if (clean.startsWith('{')) {
    const title = titleFromJsonText(text.slice(text.indexOf('{')))
    return truncateText(title ? stripMarkdown(title) : clean, max)
  }
  const colon = clean.indexOf(': ')
  const isAction = colon > 0 && VERB.test(clean.slice(0, colon))
  return truncateText(isAction ? clean.slice(colon + 2) : clean, max)
}
