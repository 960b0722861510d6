/** What the further tools print: one record, a record a line, or plain text. */
import { errorTextOf, isRecord, type JsonRecord, parseJsonLine, rawTypeOf, recordOf, textOf } from '../../json.ts'
import { COMPLETION_MARKER, readCompletionContract } from '../mission/completion-message.ts'
import { LastWord } from '../mission/last-word.ts'
import { extractJsonObjectText, stripTerminalFormatting } from '../../../programs/texts.ts'
import type { AdditionalRunnerDefinition } from './definitions.ts'

const MAX_PLAIN_CHARS = 1_000_000
/** Of what stands before the line with the result. */
const MAX_SUMMARY_CHARS = 30_000
/** Longer than any record that a tool prints for people to read. */
const MAX_RECORD_LINES = 20_000
const MESSAGE_FIELDS = ['result', 'response', 'text', 'summary', 'message', 'content']
const DESCRIPTIONS: Record<string, string> = {
  result: 'Local runner produced a result.',
  assistant: 'Local runner emitted an assistant message.',
  system: 'Local runner emitted a system event.',
}
const FAILURES = ['error', 'run_aborted']
/** Cline ends through a tool, which puts this before what the agent said. */
const SUBMISSION = /^Submission recorded(?: \([^)\n]*\))?:\s*/

/** The words in a record, wherever its tool puts them. */
function extractMessageFromValue(value: unknown): string {
  if (typeof value === 'string') return value.trim()
  if (Array.isArray(value)) return value.map(extractMessageFromValue).filter(Boolean).join('\n')
  if (!isRecord(value)) return ''
  for (const field of MESSAGE_FIELDS) {
    const message = extractMessageFromValue(value[field])
    if (message) return message
  }
  return typeof value['item'] === 'object' ? extractMessageFromValue(value['item']) : ''
}

function summarizeStructuredEvent(record: JsonRecord): string {
  const type = rawTypeOf(record)
  return DESCRIPTIONS[type] ?? (type ? `Local runner event: ${type}` : 'Local runner emitted a structured event.')
}

/** What a tool answered to its model stands in records of the “user”. */
const isForeign = (record: JsonRecord) => rawTypeOf(record) === 'user'

function toolsIn(record: JsonRecord): string[] {
  const { content } = recordOf(record['message'])
  const blocks = Array.isArray(content) ? content.map(recordOf) : []
  return blocks.filter(({ type }) => type === 'tool_use').map(({ name }) => textOf(name))
}

const hasResult = (text: string) => typeof readCompletionContract(text) === 'object'

interface OutputNote {
  message: string
  rawType: string | undefined
}

/** Reads the output of one run: notes for people on the way, and the tool's last word at the end. */
export class OutputReader {
  private readonly printsText: boolean
  private readonly refusal: RegExp | undefined
  private readonly remark: RegExp | undefined
  private readonly question: RegExp | undefined
  /** Why the tool ended without a result, in its own words. */
  failure: string | undefined
  private answer = new LastWord()
  private plain = ''
  /** What the record before was called, when it had no words. */
  private described = ''
  /** The lines of a record that is printed over several. */
  private open: string[] | undefined

  constructor({ printsText = false, refusal, remark, question }: Partial<AdditionalRunnerDefinition> = {}) {
    this.printsText = printsText
    this.refusal = refusal
    this.remark = remark
    this.question = question
  }

  read(line: string): OutputNote[] {
    if (this.printsText) return [this.takeText(line)]
    if (this.open) return this.continueRecord(this.open, line)
    const record = parseJsonLine(line)
    if (record) return [this.takeRecord(record)]
    if (line.trimEnd() !== '{') return [this.takeText(line)]
    this.open = [line]
    return []
  }

  lastWord(): string {
    for (const line of this.open ?? []) this.takeText(line)
    this.open = undefined
    return this.answer.text || endOf(stripTerminalFormatting(this.plain.slice(-MAX_PLAIN_CHARS)).trim())
  }

  /** Some tools end in good order although they have failed. */
  get isUnanswered() {
    return this.failure !== undefined && !this.answer.text
  }

  private continueRecord(open: string[], line: string): OutputNote[] {
    open.push(line)
    const isEnd = line.startsWith('}')
    if (!isEnd && open.length < MAX_RECORD_LINES) return []
    this.open = undefined
    const record = isEnd ? parseJsonLine(open.join('\n')) : undefined
    return record ? [this.takeRecord(record)] : open.map((text) => this.takeText(text))
  }

  private takeRecord(record: JsonRecord): OutputNote {
    const words = extractMessageFromValue(record).replace(SUBMISSION, '')
    const failure = isForeign(record) ? undefined : this.failureIn(record, words)
    const tools = toolsIn(record)
    if (failure && !tools.length) {
      this.failure = failure
      if (!hasResult(this.answer.text)) this.answer = new LastWord()
    } else if (!isForeign(record)) this.answer.say(words)
    if (tools.length) this.failure = undefined
    this.answer.goOnWith(tools)
    const description = words ? '' : summarizeStructuredEvent(record)
    // The same again would say nothing more.
    const isNews = description !== this.described
    this.described = description
    return { message: words || (isNews ? description : ''), rawType: rawTypeOf(record) || undefined }
  }

  private failureIn(record: JsonRecord, words: string): string | undefined {
    const { is_error: isError, error } = record
    if (isError !== true && !error && !FAILURES.includes(rawTypeOf(record)))
      return hasResult(words) ? undefined : this.refusal?.exec(words)?.[1]
    return errorTextOf(error) || words || 'The tool reported an error.'
  }

  private takeText(line: string): OutputNote {
    const text = stripTerminalFormatting(line).trim()
    if (this.question?.test(text)) {
      const before = this.plain.trimEnd()
      const file = before.lastIndexOf('\n') + 1
      if (!before.includes(COMPLETION_MARKER, file)) this.plain = before.slice(0, file)
    } else if (!this.remark?.test(text)) this.plain += `${line}\n`
    // To cut it costs milliseconds, which a long output must not take for each of its lines.
    if (this.plain.length > 2 * MAX_PLAIN_CHARS) this.plain = this.plain.slice(-MAX_PLAIN_CHARS)
    return { message: text, rawType: undefined }
  }
}

/** Some tools print all that they do, with their answer at the end. Of half a word, a secret would not be recognized. */
function endOf(text: string): string {
  const marker = text.lastIndexOf(COMPLETION_MARKER)
  const start = (marker < 0 ? text.length : marker) - MAX_SUMMARY_CHARS
  return start > 0 ? text.slice(start).replace(/^\S*\s+/, '') : text
}

/** Some tools explain a failure in a record, behind warnings and traces; only one sentence of it is for people. */
export function readableFailure(text: string): string {
  const plain = stripTerminalFormatting(text).trim()
  const recordIn = (part: string) => parseJsonLine(extractJsonObjectText(part))
  const { error, message } = recordIn(plain) ?? recordIn(plain.slice(plain.lastIndexOf('\n{'))) ?? {}
  return errorTextOf(error) || textOf(message) || plain
}
