/*
 * Turns the events of agents and models into Markdown, and picks out answers that consist of one
 * structured object. An event's payload is normalised, then its text, or the payload itself if it
 * has none, is formatted. Texts are split into transcript parts or into prose and embedded JSON;
 * values go through a list of recognisers before a plain listing of fields. Texts and values call
 * each other, so a depth is handed along to end the recursion. Results are kept per event object
 * in weak maps, which relies on events not being changed.
 */
import { currentLanguage, text } from '../../../core/i18n.ts'
import { isRecord, type Fields, type PipelineTestEvent } from '../test-run/events.ts'
import { findJson, toJson } from './found-json.ts'
import { firstNonBlankString, normalizeTracePayload, textOf } from '../test-run/payload.ts'
import { readToolResult, readTranscript, stripPreviousStepsPrefix } from './transcript.ts'

/** What lies deeper is shown as it is. */
const MAX_FORMAT_DEPTH = 10
/**
 * Counts characters after trimming: a value of 480 stays whole, one of 481 is cut to 480 and gets
 * an ellipsis.
 */
const TRACE_VALUE_MAX_CHARS = 480
/** A text of thousands of values is a list that nobody reads as prose. */
const MOST_VALUES = 100

const heading = (title: string) => `### ${title}`
/**
 * Drops false, undefined and empty parts, so callers can write a condition and its text as one
 * entry without leaving blank gaps.
 */
const blocks = (parts: readonly (string | false | undefined)[]) => parts.filter(Boolean).join('\n\n')
const fenced = (kind: string, body: string) => {
  // A body that holds a fence of three backticks would end a block of three early, so it is
  // wrapped in four.
  const fence = body.includes('```') ? '````' : '```'
  return `${fence}${kind}\n${body}\n${fence}`
}
const asJson = (value: unknown) => fenced('json', toJson(value))
const isText = (value: unknown): value is string => typeof value === 'string' && value.trim() !== ''
const isObject = (value: unknown): value is object => typeof value === 'object' && value !== null
/**
 * Cheap test before the real search for JSON. More than two characters are required, so {} and []
 * are left as they stand.
 */
const opensValue = (value: string) => /^\s*[{[]/.test(value) && value.trim().length > 2

export function truncateForInline(value: string): string {
  const trimmed = value.trim()
  return trimmed.length > TRACE_VALUE_MAX_CHARS ? `${trimmed.slice(0, TRACE_VALUE_MAX_CHARS)}…` : trimmed
}

/** A value in a line. */
export function formatInlineValue(value: unknown): string {
  if (value === null || value === undefined) return '—'
  // Each item is cut by itself, so a joined list may be longer than the limit for one value.
  if (Array.isArray(value)) return value.map(formatInlineValue).join(', ')
  return truncateForInline(textOf(value))
}

/**
 * Only a boolean says where a decision stands; any other done value gives false, which blocks
 * leaves out.
 */
const statusOf = ({ done }: Fields) =>
  typeof done === 'boolean' &&
  heading(text(done ? 'pipelines.testRun.debug.completed' : 'pipelines.testRun.debug.inProgress'))

/**
 * One line for each argument, except for content given as a non-empty list of strings. That is
 * text being written, so it is never cut: the paragraphs are joined by blank lines and, beyond 480
 * characters, put in a fence under a heading.
 */
function formatToolArguments(args: Fields): string {
  const lines = Object.entries(args).map(([name, value]) => {
    const isWriting =
      name === 'content' && Array.isArray(value) && value.length > 0 && value.every((part) => typeof part === 'string')
    if (!isWriting) return `${name}: ${formatInlineValue(value)}`
    const written = value.join('\n\n')
    return written.length > TRACE_VALUE_MAX_CHARS
      ? `${heading(name)}\n\n${fenced('text', written)}`
      : `${name}:\n${written}`
  })
  return lines.join('\n')
}

/**
 * A recogniser returns Markdown for a shape it knows and something falsy for any other, which lets
 * the next one try.
 */
type Recogniser = (value: Fields, depth: number) => string | false | undefined

/**
 * Applies only if summary and done are the sole fields. With one more field the object is passed
 * on, as this form would hide that field.
 */
const formatDecisionSummary: Recogniser = (value) =>
  isText(value['summary']) &&
  Object.keys(value).every((name) => name === 'summary' || name === 'done') &&
  blocks([statusOf(value), value['summary'].trim()])

const formatDecisionStep: Recogniser = (value) => {
  const { toolCall, reasonSummary, decisionNote } = value
  // One of the three is enough. A done flag alone doesn't make a decision step, so such an object
  // goes on to the later recognisers.
  if (!isRecord(toolCall) && !isText(reasonSummary) && !isText(decisionNote)) return false
  return blocks([
    statusOf(value),
    isText(reasonSummary) && `${heading(text('pipelines.testRun.debug.reasoning'))}\n\n${reasonSummary.trim()}`,
    isText(decisionNote) && `${heading(text('pipelines.testRun.debug.nextStep'))}\n\n${decisionNote.trim()}`,
    isRecord(toolCall) &&
      heading(
        text('pipelines.testRun.labelled', {
          label: text('pipelines.testRun.debug.tool'),
          value: typeof toolCall['name'] === 'string' ? toolCall['name'] : 'tool',
        }),
      ),
    isRecord(toolCall) && isRecord(toolCall['args']) && formatToolArguments(toolCall['args']),
  ])
}

const TOKEN_COUNTS = ['prompt_tokens', 'completion_tokens', 'total_tokens'] as const

const formatChatCompletion: Recogniser = ({ choices, usage }, depth) => {
  // Only the first choice is read, and its message content must be a string, though it may be
  // empty.
  const [first] = Array.isArray(choices) ? (choices as unknown[]) : []
  const message = isRecord(first) && isRecord(first['message']) ? first['message']['content'] : undefined
  if (typeof message !== 'string') return false
  // A count of 0 is shown; only null and missing counts are left out.
  const counts = isRecord(usage) ? TOKEN_COUNTS.filter((name) => usage[name] !== null && usage[name] !== undefined) : []
  const told = counts.map(
    (name) => `${text(`pipelines.testRun.debug.${name}`)} ${formatInlineValue((usage as Fields)[name])}`,
  )
  return blocks([
    heading(text('pipelines.testRun.debug.modelOutput')),
    formatTraceText(message, depth + 1),
    told.length > 0 && `${heading(text('pipelines.testRun.debug.usage'))}\n\n${told.join(' · ')}`,
  ])
}

/**
 * The flag must be exactly true and the simulated action a string. An input is shown only if it is
 * an object or a list.
 */
const formatDryRunResult: Recogniser = ({ _dryRun, _simulatedAction, _toolId, _input }) =>
  _dryRun === true &&
  typeof _simulatedAction === 'string' &&
  blocks([
    heading(`${typeof _toolId === 'string' ? _toolId : 'tool'} · ${text('pipelines.testRun.debug.dryRun')}`),
    `_${_simulatedAction}_`,
    isObject(_input) && `${heading(text('pipelines.testRun.debug.input'))}\n\n${asJson(_input)}`,
  ])

const formatCardLikeObject: Recogniser = (value) => {
  const { title, id, status, commentCount, subtaskCount, description } = value
  if (typeof title !== 'string' || typeof id !== 'string') return false
  // A title and an id are not enough to tell a card; one of these names must be present too,
  // whatever its value.
  if (!['status', 'commentCount', 'description'].some((name) => name in value)) return false
  const facts = [
    isText(status) && status,
    typeof commentCount === 'number' && text('pipelines.testRun.debug.comments', { count: commentCount }),
    typeof subtaskCount === 'number' && text('pipelines.testRun.debug.subtasks', { count: subtaskCount }),
  ]
  // The heading gathers the facts that exist, such as "Login · open", and the full JSON follows so
  // that fields outside the heading are not lost.
  return blocks([
    heading([title, ...facts].filter(Boolean).join(' · ')),
    isText(description) && description.trim(),
    asJson(value),
  ])
}

/**
 * The order here is the order of display in formatObjectFields.
 */
const FIRST_FIELDS = [
  'role',
  'model',
  'id',
  'object',
  'title',
  'name',
  'status',
  'message',
  'error',
  'summary',
  'text',
  'content',
  'reasoning',
  'decision',
  'toolCall',
  'usage',
  'tokens',
]

function formatObjectFields(value: Fields, depth: number): string {
  const names = Object.keys(value)
  if (!names.length) return `*${text('pipelines.testRun.debug.empty')}*`
  const first = FIRST_FIELDS.filter((name) => Object.hasOwn(value, name))
  // The remaining names are sorted by plain string comparison, so the output doesn't depend on the
  // order of the keys. For zeta, status and alpha the result is status, alpha, zeta.
  const others = names.filter((name) => !FIRST_FIELDS.includes(name)).toSorted((one, other) => (one < other ? -1 : 1))
  return blocks(
    [...first, ...others].map((name) => {
      const field = value[name]
      // Objects go one level deeper. A string keeps the depth, because formatTraceValue adds the
      // level itself when it finds JSON inside.
      if (isObject(field)) return `${heading(name)}\n\n${formatTraceValue(field, depth + 1)}`
      if (typeof field === 'string') return `${heading(name)}\n\n${formatTraceValue(field, depth)}`
      return `**${name}:** ${formatInlineValue(field)}`
    }),
  )
}

const LISTED = new Set(['id', 'name', 'title', 'order', 'status'])

function formatArrayValue(list: readonly unknown[]): string {
  if (!list.length) return `*${text('pipelines.testRun.debug.empty')}*`
  const [first] = list
  // The first item decides for the whole list: it needs a name or title, at most four fields, and
  // no nested value outside the listed names. Other lists are shown as JSON.
  const isNamed =
    isRecord(first) &&
    ('name' in first || 'title' in first) &&
    Object.keys(first).length <= 4 &&
    Object.entries(first).every(([name, value]) => LISTED.has(name) || !isObject(value))
  if (!isNamed) return asJson(list)
  const lines = list.map((item) => {
    // Later items may have another shape. One that is no record, or has no name, title or id,
    // becomes a line with a dash instead of failing.
    const { name, title, id, order } = isRecord(item) ? item : ({} as Fields)
    const place =
      order === undefined || order === null
        ? ''
        : ` · ${text('pipelines.testRun.debug.order')} ${formatInlineValue(order)}`
    return `- ${formatInlineValue(name ?? title ?? id)}${place}`
  })
  return lines.join('\n')
}

/**
 * The order matters, as the first match wins: an object with only summary and done is taken before
 * the wider forms are tried.
 */
const RECOGNISERS = [
  formatDecisionSummary,
  formatDecisionStep,
  formatChatCompletion,
  formatDryRunResult,
  formatCardLikeObject,
]

/** Any value that agents and models exchange, as people read it. */
export function formatTraceValue(value: unknown, depth = 0): string {
  if (typeof value === 'string')
    return depth <= MAX_FORMAT_DEPTH && opensValue(value) && findJson(value) ? formatMixedText(value, depth + 1) : value
  if (!isObject(value)) return String(value)
  // At depth 10 a value is still formatted, while its nested objects arrive at 11 and are printed
  // as JSON. This ends the recursion for JSON packed in strings as well.
  if (depth > MAX_FORMAT_DEPTH) return toJson(value)
  if (Array.isArray(value)) return formatArrayValue(value)
  for (const recognise of RECOGNISERS) {
    const found = recognise(value as Fields, depth)
    if (found) return found
  }
  return formatObjectFields(value as Fields, depth)
}

/** The values in a text are made readable, the words around them stay as they are. */
function formatMixedText(given: string, depth: number): string {
  const parts: string[] = []
  let rest = given
  while (rest.trim()) {
    // Each value found adds two parts, the words before it, even if empty, and the value itself.
    // The limit of 100 parts is therefore reached after 50 values, and the text that is left is
    // added unformatted.
    const found = parts.length < MOST_VALUES ? findJson(rest) : null
    if (!found) {
      parts.push(rest.trim())
      break
    }
    parts.push(found.before.trim(), formatTraceValue(found.value, depth))
    // The search goes on behind the value just found, so the rest gets shorter with each round and
    // the loop ends.
    rest = found.after
  }
  return blocks(parts)
}

function formatToolResultBlock(given: string, depth: number): string {
  const { label, content } = readToolResult(given)
  const title = heading(label || text('pipelines.testRun.debug.tool'))
  if (!content) return `${title}\n\n*${text('pipelines.testRun.debug.noData')}*`
  // Formatted values normally begin with a heading or bring their own fence. A body that still
  // opens with a bracket and has no fence is JSON that could not be read, or that lay too deep,
  // and is fenced below to keep its layout.
  const body = opensValue(content) ? formatMixedText(content, depth) : content
  // It was cut off on its way to the model.
  const isRaw = !body.includes('```') && /^[{[]/.test(body.trim())
  return `${title}\n\n${isRaw ? fenced('json', body) : body}`
}

/**
 * Gives undefined when the text is no transcript, which makes formatTraceText fall back to mixed
 * text. Parts in the other role are passed through without any formatting.
 */
function formatTranscript(given: string, depth: number): string | undefined {
  const said = readTranscript(given)?.map(({ role, content }) => {
    if (role === 'tool') return formatToolResultBlock(content, depth)
    if (role === 'previous') return blocks([heading(text('pipelines.testRun.debug.previousSteps')), content])
    if (role === 'other') return content
    return blocks([
      heading(text('pipelines.testRun.debug.assistant')),
      opensValue(content) ? formatMixedText(content, depth) : content,
    ])
  })
  return said?.join('\n\n---\n\n')
}

export function formatTraceText(given: string, depth = 0): string {
  // The prefix goes first, so that a text consisting of nothing else counts as empty.
  const said = stripPreviousStepsPrefix(given)
  if (!said.trim()) return ''
  return formatTranscript(said, depth) ?? formatMixedText(said, depth)
}

/**
 * Names are tried from left to right and the first non-blank string wins. An event type that isn't
 * listed has no names to try, and its whole payload is formatted as a value.
 */
const SAID_IN: Partial<Record<string, readonly string[]>> = {
  agent_prompt: ['userMessage', 'text', 'prompt', 'message', 'content'],
  agent_llm_response: ['text', 'response', 'content', 'message'],
  agent_llm_call: ['text', 'message', 'prompt', 'userMessage'],
}
const saidBy = (event: PipelineTestEvent, payload: Fields) => firstNonBlankString(payload, SAID_IN[event.type] ?? [])

function formatEvent(event: PipelineTestEvent): string {
  const payload = normalizeTracePayload(event)
  const said = saidBy(event, payload)
  if (said !== undefined) return formatTraceText(said)
  const { content } = payload
  // Reached only if no text was found. For an answer, an object in content is formatted alone, a
  // list is shown with the payload around it, and anything else is read as text.
  if (event.type !== 'agent_llm_response' || content === undefined || content === null) return formatTraceValue(payload)
  return isRecord(content)
    ? formatTraceValue(content)
    : Array.isArray(content)
      ? formatTraceValue(payload)
      : formatTraceText(textOf(content))
}

/**
 * Headings are translated, so each entry remembers its language. After a change of language the
 * event is formatted again and the old entry replaced.
 */
const formattedEvents = new WeakMap<PipelineTestEvent, { language: string; markdown: string }>()

/** What an event of an agent says, or an empty text. An event never changes, so it is formatted once. */
export function formatTraceEventMarkdown(event: PipelineTestEvent): string {
  const language = currentLanguage()
  const known = formattedEvents.get(event)
  if (known?.language === language) return known.markdown
  const markdown = formatEvent(event)
  formattedEvents.set(event, { language, markdown })
  return markdown
}

export type StructuredAssistant =
  | { kind: 'decision'; step: Fields }
  | { kind: 'generic'; summary: string; object: Fields }

function readStructured(event: PipelineTestEvent): StructuredAssistant | null {
  const said = event.type === 'agent_llm_response' ? saidBy(event, normalizeTracePayload(event)) : undefined
  const found = said === undefined ? null : findJson(stripPreviousStepsPrefix(said))
  // The object must make up the whole answer, apart from white space around it; a list doesn't
  // qualify either.
  if (!found || found.before.trim() || found.after.trim() || !isRecord(found.value)) return null
  const object = found.value
  // Dry runs and chat completions are turned away here, before their fields could pass for a
  // decision or a summary.
  if (object['_dryRun'] === true || (Array.isArray(object['choices']) && object['choices'].length)) return null
  // A boolean done is checked first, so an object that also has a summary counts as a decision.
  // Without either, there is no structured form.
  if (typeof object['done'] === 'boolean') return { kind: 'decision', step: object }
  const summary = firstNonBlankString(object, ['reasonSummary', 'summary', 'message'])
  return summary === undefined ? null : { kind: 'generic', summary: summary.trim(), object }
}

const structured = new WeakMap<PipelineTestEvent, StructuredAssistant | null>()

/** The decision that an answer consists of. One with words around it is shown whole. */
export function readStructuredAssistant(event: PipelineTestEvent): StructuredAssistant | null {
  const known = structured.get(event)
  // Null is a stored answer meaning that nothing structured was found; only undefined means that
  // the event hasn't been read yet.
  if (known !== undefined) return known
  const read = readStructured(event)
  structured.set(event, read)
  return read
}
