/*
 * Builds a foldable section from a title and its body, and decides whether unfolding it would show
 * more. The title alone chooses which facts are drawn from the body, and those that do not apply
 * stay null. The test for expanding then weighs the body against the score and the preview, which
 * the row already shows.
 */
import {
  cleanReportLine,
  foldReportText,
  isCountedTitle,
  isMissionBoilerplateTitle,
  isRemainingBlockerTitle,
  isResultTitle,
  isVerificationTitle,
} from './headings.ts'
import { classifyVerificationText, type VerificationOutcome } from './outcome.ts'

export interface ReportSection {
  kind: 'collapse'
  title: string
  body: string
  /** How many things changed. */
  itemCount: number | null
  /** Of the blockers that remain. */
  score: string | null
  preview: string | null
  outcome: VerificationOutcome
  /** It tells how the mission was carried out, not what came of it. */
  isBoilerplate: boolean
}

const FENCE = /^(?:```|~~~)/
const RATIO = /\d+\s*\/\s*\d+|\d+\s*%/

const firstReportLine = (body: string) =>
  body
    .split('\n')
    .map(cleanReportLine)
    .find((line) => line && !FENCE.test(line)) ?? ''

/**
 * Reads the first closed fence if there is one, else the whole body. Lines with a bullet or a verb
 * such as 'modified' count; without any, each filled line of a fence counts, but prose outside a
 * fence gives null, as zero does.
 */
export function countChangedFileLines(body: string): number | null {
  const fenced = /```[^\n]*\n([\s\S]*?)```|~~~[^\n]*\n([\s\S]*?)~~~/.exec(body)
  const lines = (fenced ? (fenced[1] ?? fenced[2] ?? '') : body)
    .split('\n')
    .map((line) => line.trim())
    .filter((line) => line && !FENCE.test(line))
  const items = lines.filter((line) => /^(?:[-*]\s+\S|(?:modified|created|deleted|renamed)\b)/i.test(line))
  return items.length || (fenced && lines.length) || null
}

/**
 * A ratio in the title wins over one in the first line: '1 / 3' gives '1/3'. Failing both, a first
 * line that is a bare number of up to three digits serves.
 */
function extractReportScore(title: string, body: string): string | null {
  const first = firstReportLine(body)
  const ratio = RATIO.exec(title) ?? RATIO.exec(first)
  if (ratio) return ratio[0].replace(/\s+/g, '')
  return /^(?:score\s*:\s*)?(\d{1,3})$/i.exec(first)?.[1] ?? null
}

/**
 * Takes off figures, then a closing parenthesis, then a colon: 'Changed files (4)' becomes
 * 'Changed files'. A title made of nothing else is kept as it was.
 */
const reportDisplayTitle = (title: string) =>
  title
    .replace(/\s*[:：]?\s*(?:\d+\s*\/\s*\d+|\d+\s*%|\b\d+)\s*$/, '')
    .replace(/\s*\([^()]*\)\s*$/, '')
    .replace(/\s*[:：]\s*$/, '')
    .trim() || title.trim()

export function makeReportSection(title: string, body: string, isPreamble = false): ReportSection {
  const isBoilerplate = isPreamble || isMissionBoilerplateTitle(title)
  const hasScore = isRemainingBlockerTitle(title)
  return {
    kind: 'collapse',
    title: reportDisplayTitle(title),
    body,
    itemCount: isCountedTitle(title) ? countChangedFileLines(body) : null,
    score: hasScore ? extractReportScore(title, body) : null,
    preview: (isResultTitle(title) && !hasScore && !isBoilerplate && firstReportLine(body)) || null,
    outcome: isVerificationTitle(title) ? classifyVerificationText(body) : null,
    isBoilerplate,
  }
}

/**
 * Compared with folded text, so entries are in lower case.
 */
const EMPTY_REPORT_ANSWERS = new Set([
  ...['aucun', 'aucune', 'aucuns', 'none', 'rien', 'nothing', 'no'].flatMap((word) => [word, `${word}.`]),
  'n/a',
  'n.a',
  'n.a.',
  'nil',
  '0',
  '-',
  '—',
  '–',
  '.',
])
/**
 * The row cuts off a long preview, so a line above this length can still be opened.
 */
const LINE_LENGTH = 88

/** Whether there is more to read than its line shows. */
export function isReportSectionExpandable({ body, score, preview }: ReportSection): boolean {
  const lines = body
    .split('\n')
    .map(cleanReportLine)
    .filter((line) => line && !FENCE.test(line))
  // Several lines always give more to read, and no lines never do; only a single line needs the
  // checks below.
  if (lines.length !== 1) return lines.length > 1
  const line = lines[0]!
  const folded = foldReportText(line)
  if (EMPTY_REPORT_ANSWERS.has(folded)) return false
  // Spaces are ignored, so a body of '1 / 3' equals the score '1/3' and adds nothing.
  if (score && folded.replaceAll(' ', '') === foldReportText(score).replaceAll(' ', '')) return false
  return !(preview && folded === foldReportText(preview) && line.length <= LINE_LENGTH)
}
