/*
 * Shows a report as plain Markdown when no section is recognised in it, and otherwise as a column
 * of foldable sections, text and a refusal callout. The parser yields the blocks, neighbouring
 * sections are gathered into groups, and each section holds its own open state. Text inside and
 * outside of sections goes through FeedMarkdown, so links to files are handled alike in both.
 */
import { Check, CircleAlert } from 'lucide-react'
import { useId, useState } from 'react'
import { useText } from '../../../core/i18n.ts'
import { FoldMark } from '../../../ui/FoldMark.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { MarkdownRenderer } from '../../../ui/markdown/MarkdownRenderer.tsx'
import { useFileLink } from '../data/file-reader.ts'
import { parseMissionReport, type ReportBlock } from './parse.ts'
import { isReportSectionExpandable, type ReportSection } from './sections.ts'

/** What people and agents wrote, below the headings of the screen. */
export function FeedMarkdown({ content, className = '' }: { content: string; className?: string }) {
  const openFile = useFileLink()
  return <MarkdownRenderer content={content} className={className} headingOffset={2} onFileLink={openFile} />
}

/**
 * Draws nothing for null, which covers both a section that is not about verification and one whose
 * words settle nothing.
 */
function OutcomeMark({ outcome }: Pick<ReportSection, 'outcome'>) {
  const t = useText()
  if (outcome === 'pass')
    return <Check size={14} role="img" aria-label={t('comments.outcomePass')} className="shrink-0 text-success" />
  if (outcome === 'fail')
    return <CircleAlert size={14} role="img" aria-label={t('comments.outcomeFail')} className="shrink-0 text-error" />
  return null
}

function MissionReportSection({ section }: { section: ReportSection }) {
  const t = useText()
  const bodyId = useId()
  const [isOpen, setOpen] = useState(false)
  // A preamble known only by its line about the local mission has an empty title, so boilerplate
  // gets a translated one instead.
  const title = section.isBoilerplate ? t('comments.missionStatus') : section.title
  const { itemCount: count, score, preview, outcome, body } = section
  const canOpen = isReportSectionExpandable(section)
  // Both forms of the row share this content. The count joins the title only when there is neither
  // a score nor a preview, and the preview loses its asterisks and backticks because it is shown
  // as plain text.
  const line = (
    <>
      {canOpen && <FoldMark isOpen={isOpen} />}
      <span className="shrink-0 font-medium">
        {count && !score && !preview ? t('comments.reportSectionCount', { title, count }) : title}
      </span>
      <OutcomeMark outcome={outcome} />
      {score && <span className="font-mono text-xs text-muted">{score}</span>}
      {preview && <span className="min-w-0 truncate text-muted">{preview.replaceAll(/[*`]/g, '')}</span>}
    </>
  )
  const look = 'flex min-h-7 w-full items-center gap-2 text-left'
  // A section with nothing more to show is a plain paragraph, so that no button is offered without
  // an effect.
  if (!canOpen) return <p className={look}>{line}</p>
  // The body is mounted only while open, so aria-controls is set only then; otherwise it would
  // name an element that does not exist.
  return (
    <div>
      <button
        type="button"
        aria-label={t(isOpen ? 'comments.collapseReportSection' : 'comments.expandReportSection', { title })}
        aria-expanded={isOpen}
        aria-controls={isOpen ? bodyId : undefined}
        onClick={() => setOpen(!isOpen)}
        className={`${look} -mx-1.5 w-[calc(100%+12px)] rounded-sm px-1.5 transition hover:bg-hover`}
      >
        {line}
      </button>
      {isOpen && (
        <div id={bodyId} className="pb-2 pl-5.5">
          <FeedMarkdown content={body} />
        </div>
      )}
    </div>
  )
}

/** Sections that follow each other stand together. */
function groupReportBlocks(blocks: readonly ReportBlock[]) {
  // An array in this list is a run of sections; any other entry is a single block.
  const groups: (Exclude<ReportBlock, ReportSection> | ReportSection[])[] = []
  for (const block of blocks) {
    const last = groups.at(-1)
    // A block that is not a section ends the current run: section, section, text, section becomes
    // [section, section], text, [section].
    if (block.kind !== 'collapse') groups.push(block)
    else if (Array.isArray(last)) last.push(block)
    else groups.push([block])
  }
  return groups
}

/** The words of a person or an agent. A report reads in one glance: its sections open on demand. */
export function MissionReportView({ content }: { content: string }) {
  const blocks = parseMissionReport(content)
  // Passes on the original content, since the blocks were trimmed and joined anew. Blank content
  // gives no blocks and also ends here, because `every` holds for an empty list.
  if (blocks.every(({ kind }) => kind === 'markdown')) return <FeedMarkdown content={content} />
  return (
    <div className="grid gap-2">
      {groupReportBlocks(blocks).map((group, at) => {
        // The line above a group parts it from what came before, so the first group has none. The
        // place is part of the key of a section because titles can repeat.
        if (Array.isArray(group))
          return (
            // oxlint-disable-next-line react/no-array-index-key -- a report is written once
            <div key={at} className={at > 0 ? 'border-t border-line pt-1.5' : ''}>
              {group.map((section, place) => (
                <MissionReportSection key={`${place} ${section.title}`} section={section} />
              ))}
            </div>
          )
        // The fixed key is unique, as the parser puts out one refusal at most.
        if (group.kind === 'refusal')
          return (
            <Callout key="refusal" tone="warning" className="select-text">
              {group.content}
            </Callout>
          )
        // oxlint-disable-next-line react/no-array-index-key -- a report is written once
        return <FeedMarkdown key={at} content={group.content} />
      })}
    </div>
  )
}
