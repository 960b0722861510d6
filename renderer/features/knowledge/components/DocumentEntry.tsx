/*
 * Draws one document as a row: type icon, title, a line of details and a small mark for the
 * context it belongs to. The raw document is turned into looks and words here, through lookups by
 * type, context and review status. The project name is found in the project list by id and goes
 * both into the details and into the name of the mark.
 */
import type { Document, DocumentReviewStatus } from '../../../api/documents.ts'
import { textFor, useText } from '../../../core/i18n.ts'
import type { TextKey } from '../../../core/texts.ts'
import { useProjectList } from '../../../shell/projects/project-list.ts'
import { formatTimeAgo } from '../../../ui/format/date-format.ts'
import { docTypeLook } from '../../../ui/document-parts/types.ts'
import { hueStyle } from '../../../ui/format/hues.ts'
import { Entry } from '../../../ui/rows/Entry.tsx'
import { Tooltip } from '../../../ui/Tooltip.tsx'
import { isVisibleTag } from '../../documents/public.ts'
import { hueOfContext } from './contexts.ts'

/**
 * Keyed by the status type, so a new status fails to compile until it has a label and colours.
 */
const REVIEWS: Record<DocumentReviewStatus, { label: TextKey; edge: string; tone: string }> = {
  pending_review: { label: 'knowledge.reviewBadge.pending', edge: 'bg-warning', tone: 'text-warning' },
  changes_requested: { label: 'knowledge.reviewBadge.changes', edge: 'bg-orange', tone: 'text-orange' },
  approved: { label: 'knowledge.reviewBadge.approved', edge: 'bg-success', tone: 'text-success' },
}
const TAGS_SHOWN = 2

/**
 * The letter alone says little, so the tooltip and the accessible name carry the full wording: the
 * kind of context, followed by the project if its name is known.
 */
function ContextMark({ contextType, project }: Pick<Document, 'contextType'> & { project: string | undefined }) {
  const kind = textFor(`knowledge.context.${contextType}`, contextType)
  const name = project ? `${kind} · ${project}` : kind
  return (
    <Tooltip text={name}>
      <span
        role="img"
        aria-label={name}
        style={hueStyle(hueOfContext(contextType))}
        className="grid size-4.5 place-items-center rounded-xs bg-(--hue)/13 text-3xs font-semibold text-(--hue)"
      >
        {textFor(`knowledge.mark.${contextType}`, '?')}
      </span>
    </Tooltip>
  )
}

/** What tells a document apart from its neighbours. */
export function DocumentEntry({ document, now }: { document: Document; now: number }) {
  const t = useText()
  const { title, docType, updatedAt, contextType, projectId, reviewStatus } = document
  // Filtered before counting, so tags that are not visible don't add to the number behind the
  // plus.
  const tags = document.tags.filter(isVisibleTag)
  // Each project has a brief of the same name.
  const project = useProjectList().projects.find(({ id }) => id === projectId)?.name
  const { Icon, label, hue } = docTypeLook(docType)
  // Without a review status this is falsy, and both the coloured edge and the wording are left
  // out. The edge is hidden from screen readers because the details say the same in words.
  const review = reviewStatus && REVIEWS[reviewStatus]
  // Five visible tags give 3, shown as two tags and '+3'. One tag gives -1, and anything not above
  // zero shows no number.
  const more = tags.length - TAGS_SHOWN
  return (
    <>
      {review && <span aria-hidden className={`absolute inset-y-2.5 left-0 w-0.5 rounded-full ${review.edge}`} />}
      <Entry
        icon={<Icon size={14} aria-hidden style={hueStyle(hue)} className="text-(--hue)" />}
        tint="bg-hover"
        title={title || t('knowledge.untitled')}
        detail={
          <>
            {review && <span className={review.tone}>{t(review.label)} · </span>}
            {`${t(label)} · ${formatTimeAgo(updatedAt, now)}`}
            {project && ` · ${project}`}
            {tags.length > 0 && ` · ${tags.slice(0, TAGS_SHOWN).join(', ')}${more > 0 ? ` +${more}` : ''}`}
          </>
        }
        time={<ContextMark contextType={contextType} project={project} />}
      />
    </>
  )
}
