/*
 * Draws one document as a list row that folds open to show its content, with buttons to unlink,
 * approve and open it. The row keeps no state of its own: the parent says whether it is open or
 * busy and gets each press back through a callback. The content is mounted only while the row is
 * open.
 */
import { Check, ExternalLink, FileText, Unlink } from 'lucide-react'
import { useId } from 'react'
import type { Document, DocumentReviewStatus } from '../../../api/documents.ts'
import { useText } from '../../../core/i18n.ts'
import type { TextKey } from '../../../core/texts.ts'
import { Badge, type BadgeVariant } from '../../../ui/Badge.tsx'
import { RichTextEditor } from '../../../ui/editor/RichTextEditor.tsx'
import { FoldMark } from '../../../ui/FoldMark.tsx'
import { IconButton } from '../../../ui/IconButton.tsx'
import { useCardDetail } from '../data/card-context.ts'
import { cardDocumentHref } from '../logic/documents.ts'
import { IconLink } from './IconLink.tsx'

/**
 * Being a `Record` over the status type, it fails to compile when a status is added there without
 * a label and variant here. Two statuses share `warning`, so only the label tells them apart.
 */
const REVIEWS: Record<DocumentReviewStatus, { label: TextKey; variant: BadgeVariant }> = {
  pending_review: { label: 'cardDocuments.statusPending', variant: 'warning' },
  approved: { label: 'cardDocuments.statusApproved', variant: 'success' },
  changes_requested: { label: 'cardDocuments.statusChanges', variant: 'warning' },
}

function Content({ document }: { document: Document }) {
  const t = useText()
  const { orgSlug, wsSlug } = useCardDetail().project
  const { id, content, contentFormat, contentRevision } = document
  // Null and empty content both end here, before the format is looked at.
  if (!content) return <p className="text-muted">{t('documents.noContent')}</p>
  // Any other format is shown as plain text with its line breaks kept; React escapes it, so markup
  // in it appears as typed.
  if (contentFormat !== 'tiptap_json') return <p className="whitespace-pre-wrap">{content}</p>
  // The key joins id and revision, so a new revision mounts a fresh editor instead of passing new
  // content to a running one. When document `d1` goes from revision 3 to 4, the key changes from
  // `d1 3` to `d1 4`.
  return (
    <RichTextEditor
      key={`${id} ${contentRevision}`}
      editable={false}
      content={content}
      contentFormat={contentFormat}
      workspaceSlugs={{ orgSlug, wsSlug }}
    />
  )
}

interface Props {
  document: Document
  isOpen: boolean
  isBusy: boolean
  onToggle(): void
  /**
   * Undefined leaves the button out altogether, while `isBusy` keeps it in place but disabled. The
   * same holds for `onApprove`.
   */
  onUnlink: (() => void) | undefined
  onApprove: (() => void) | undefined
}

/** A document that a card sees, with a look into it. */
export function CardDocumentRow({ document, isOpen, isBusy, onToggle, onUnlink, onApprove }: Props) {
  const t = useText()
  const { orgSlug, wsSlug } = useCardDetail().project
  // The toggle names this id in `aria-controls` only while the row is open, since no element
  // carries it otherwise.
  const contentId = useId()
  // `||` rather than `??`, so an empty title falls back as well. The action buttons are given this
  // text too, to tell them apart from those of other rows.
  const title = document.title || t('documents.untitled')
  // A missing review status stays falsy here, and no badge is drawn.
  const review = document.reviewStatus && REVIEWS[document.reviewStatus]
  return (
    <li className="group">
      <div className="flex min-h-10 items-center gap-1 pr-1.5">
        <button
          type="button"
          aria-expanded={isOpen}
          aria-controls={isOpen ? contentId : undefined}
          className="flex min-w-0 flex-1 items-center gap-2 self-stretch rounded-lg py-2 pl-2.5 text-left -outline-offset-2"
          onClick={onToggle}
        >
          <FoldMark isOpen={isOpen} />
          <FileText size={14} aria-hidden className="shrink-0 text-faint" />
          <span className="min-w-0 truncate">{title}</span>
          {review && <Badge variant={review.variant}>{t(review.label)}</Badge>}
        </button>
        {onUnlink && (
          <IconButton
            size="sm"
            icon={<Unlink />}
            label={t('cardDocuments.unlink', { title })}
            disabled={isBusy}
            className="opacity-0 group-hover:opacity-100 focus-visible:opacity-100 pointer-coarse:opacity-100"
            onClick={onUnlink}
          />
        )}
        {onApprove && (
          <IconButton
            size="sm"
            icon={<Check />}
            label={t('docView.approve')}
            about={title}
            disabled={isBusy}
            onClick={onApprove}
          />
        )}
        <IconLink
          to={cardDocumentHref(orgSlug, wsSlug, document)}
          icon={<ExternalLink aria-hidden />}
          label={t('cardDocuments.openDocument')}
          name={title}
        />
      </div>
      {isOpen && (
        <div
          id={contentId}
          // oxlint-disable-next-line jsx-a11y/no-noninteractive-tabindex -- it scrolls, and keys must reach it too
          tabIndex={0}
          className="relative max-h-62.5 overflow-y-auto border-t border-line bg-floor px-3 py-2.5 leading-5 select-text"
        >
          <Content document={document} />
        </div>
      )}
    </li>
  )
}
