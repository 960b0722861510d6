/** Finding the result line in what an agent wrote, and the message that carries it. */
import type { ResolutionStatus } from '../../../../shared/missions.ts'
import { cutAtWord } from './redaction.ts'

export const COMPLETION_MARKER = 'QUILLON_RESULT:'

const STATUSES: ResolutionStatus[] = ['done', 'partial', 'blocked', 'needs_input', 'impossible']
const isStatus = (value: unknown): value is ResolutionStatus => STATUSES.some((status) => status === value)

const MAX_CONTRACT_CHARS = 80_000

/** The first complete JSON object in a text, for a parser to judge. */
export function extractLocalCompletionJsonObject(text: string): string | undefined {
  const start = text.indexOf('{')
  let depth = 0
  let inString = false
  for (let i = start; start >= 0 && i < text.length; i++) {
    const char = text[i]
    if (inString) {
      if (char === '\\') i++
      else if (char === '"') inString = false
    } else if (char === '"') inString = true
    else if (char === '{') depth++
    else if (char === '}' && --depth === 0) return text.slice(start, i + 1)
  }
  return undefined
}

export interface CompletionContract {
  /** What the agent wrote for people, before the result line. */
  summary: string
  fields: Record<string, unknown> & { resolutionStatus: ResolutionStatus }
  /** What it wrote after that line, against what it was told: it had thought better of it, or only quoted one. */
  afterwards: string
}

/** `missing` without a result line, `invalid` when it can't be read. */
export function readCompletionContract(text: string): CompletionContract | 'missing' | 'invalid' {
  const marker = text.lastIndexOf(COMPLETION_MARKER)
  if (marker < 0) return 'missing'
  const rest = text.slice(marker + COMPLETION_MARKER.length)
  const json = extractLocalCompletionJsonObject(rest) ?? ''
  const afterwards = rest
    .slice(rest.indexOf(json) + json.length)
    .replace(/^[\s`]+/, '')
    .trim()
  try {
    const fields = JSON.parse(json) as Record<string, unknown>
    const { resolutionStatus } = fields
    if (!isStatus(resolutionStatus)) return 'invalid'
    return {
      summary: textBeforeContract(text),
      fields: { ...fields, resolutionStatus },
      afterwards: /[\p{L}\p{N}]/u.test(afterwards) ? afterwards : '',
    }
  } catch {
    return 'invalid'
  }
}

/** Without the code fence that some agents open around their result line. One that ends their own code stays. */
export function textBeforeContract(text: string) {
  const before = text.slice(0, text.lastIndexOf(COMPLETION_MARKER)).trim()
  const isOpen = before.split('```').length % 2 === 0
  return isOpen ? before.replace(/```\w*$/, '').trim() : before
}

/** Whether it says all that a result needs, and nothing after that. */
export function isWholeResult(text: string): boolean {
  const contract = readCompletionContract(text)
  return typeof contract === 'object' && !contract.afterwards
}

const rank = (text: string) => {
  const contract = readCompletionContract(text)
  return contract === 'missing' ? 0 : contract === 'invalid' ? 1 : 2
}

/** The later message wins, unless it says less about the result than the one at hand. */
export function selectCompletionMessage(current: string, candidate: string): string {
  const text = candidate.trim()
  return text && rank(text) >= rank(current) ? text : current
}

/** What the event of a message tells about its result line. */
export function describeCompletionContract(text: string) {
  const marker = text.lastIndexOf(COMPLETION_MARKER)
  return { present: marker >= 0, valid: rank(text) === 2, chars: marker < 0 ? 0 : text.length - marker }
}

/** Shortens a long message without losing the result line at its end. */
export function retainCompletionContract(message: string, limits: { whole: number; summary: number }): string {
  const text = message.trim()
  if (text.length <= limits.whole) return text
  const marker = text.lastIndexOf(COMPLETION_MARKER)
  if (marker < 0) return cutAtWord(text, limits.whole)
  const summary = cutAtWord(text.slice(0, marker).trim(), limits.summary)
  const contract = text.slice(marker, marker + MAX_CONTRACT_CHARS)
  return summary ? `${summary}\n${contract}` : contract
}
