/*
 * Cuts a report into an ordered list of blocks: known sections, the text between them, and a
 * refusal at the head if there is one. One walk over the lines keeps pending text, the open
 * section and the current code fence. The next heading or the end settles whether the open part is
 * a section or mere text. An opening about the mission is then split off from the first block.
 */
import {
  cleanReportLine,
  isKnownTitle,
  isLocalMissionLine,
  isMissionBoilerplateTitle,
  parseReportHeading,
} from './headings.ts'
import { makeReportSection, type ReportSection } from './sections.ts'

export type ReportBlock =
  | { kind: 'markdown'; content: string }
  /** Why Quillon takes a result for less than its agent does. */
  | { kind: 'refusal'; content: string }
  | ReportSection

const isBlank = (line: string) => !line.trim()
const isReportPreambleLine = (line: string) =>
  isMissionBoilerplateTitle(parseReportHeading(line)?.title ?? cleanReportLine(line)) || isLocalMissionLine(line)

/**
 * Splits off the wanted lines at the start, passing over blank ones between them. Blank lines at
 * the end of the run go back to the rest, so both parts together are still the whole input.
 */
function leading(lines: readonly string[], isWanted: (line: string) => boolean) {
  const end = lines.findIndex((line) => !isBlank(line) && !isWanted(line))
  const run = lines.slice(0, end < 0 ? lines.length : end)
  while (run.length && isBlank(run.at(-1)!)) run.pop()
  return { run, rest: lines.slice(run.length) }
}

/** What a report begins with about the mission itself becomes a section. */
export function splitReportPreamble(blocks: ReportBlock[]): ReportBlock[] {
  const [first, ...others] = blocks
  if (first?.kind !== 'markdown') return blocks
  const { run, rest } = leading(first.content.split('\n'), isReportPreambleLine)
  if (!run.some((line) => !isBlank(line))) return blocks
  const titles = run.map((line) => parseReportHeading(line)?.title ?? cleanReportLine(line))
  // Stays empty when only a line about the local mission was found; the preamble flag below marks
  // the section as boilerplate even so.
  const title = titles.find((text) => isMissionBoilerplateTitle(text)) ?? ''
  const content = rest.join('\n').trim()
  return [
    makeReportSection(title, run.join('\n').trim(), true),
    ...(content ? [{ kind: 'markdown' as const, content }] : []),
    ...others,
  ]
}

/** The program itself adds this line behind the last section, of which it is no part. */
const REFUSAL = /^Quillon (?:did not accept|n[’']a pas accepté) .*$/m

/** Divides a report into the sections that are known, and the text between them. */
export function parseMissionReport(report: string): ReportBlock[] {
  const text = report.replaceAll('\r\n', '\n')
  const refusal = REFUSAL.exec(text)
  const blocks: ReportBlock[] = []
  let pending: string[] = []
  let open: { title: string; line: string; body: string[] } | undefined
  // Holds the marker that opened the current code fence, or nothing outside of one.
  let fence = ''

  // Joins text to a preceding text block, so two of them never stand side by side. It must run
  // before a section is pushed, or the text would land behind it.
  const flush = () => {
    const content = pending.join('\n').trim()
    pending = []
    const last = blocks.at(-1)
    if (!content) return
    if (last?.kind === 'markdown') last.content += `\n\n${content}`
    else blocks.push({ kind: 'markdown', content })
  }
  // Settles the open part. An unknown title, or a known one without content, goes back to the
  // pending text with its heading line intact: '## Changes' right before '## Verification' stays
  // text.
  const close = () => {
    if (!open) return
    const { title, line, body } = open
    open = undefined
    const content = body.join('\n').trim()
    if (isMissionBoilerplateTitle(title)) {
      flush()
      // Only the lines on the local mission belong to this section; what follows becomes text
      // behind it.
      const { run, rest } = leading(body, isLocalMissionLine)
      blocks.push(makeReportSection(title, [line, ...run].join('\n')))
      if (rest.some((other) => !isBlank(other))) pending.push(...rest)
    } else if (content && isKnownTitle(title)) {
      flush()
      blocks.push(makeReportSection(title, content))
    } else pending.push(line, ...body)
  }

  for (const line of text.replace(REFUSAL, '').split('\n')) {
    const marker = /^(?:`{3,}|~{3,})/.exec(line)?.[0]
    // Uses the fence state from before this line, so the line that closes a fence is not read as a
    // heading either.
    const heading = fence || marker ? undefined : parseReportHeading(line)
    if (fence) {
      // A fence needs its own marker to close: three backticks do not end one opened with four.
      if (line.startsWith(fence)) fence = ''
    } else if (marker) fence = marker
    if (heading) {
      close()
      open = { title: heading.title, line, body: heading.rest ? [heading.rest] : [] }
    } else (open?.body ?? pending).push(line)
  }
  // This order matters, since close may hand lines back to the pending text that flush then
  // writes.
  close()
  flush()
  const parts = splitReportPreamble(blocks)
  if (!refusal) return parts
  // Checks that the agent calls passed are the ones that were not accepted.
  const doubted = parts.map((part) =>
    part.kind === 'collapse' && part.outcome === 'pass' ? { ...part, outcome: null } : part,
  )
  return [{ kind: 'refusal', content: refusal[0] }, ...doubted]
}
