/*
 * Draws the small square in front of a file on a card: the picture itself for image attachments, a
 * file icon for the rest. A picture's button is watched for coming into sight, and that flag goes
 * to the image hook, whose url then feeds both the tile and the hover preview.
 */
import { FileText } from 'lucide-react'
import type { CardAttachment } from '../../../api/card-attachments.ts'
import { useText } from '../../../core/i18n.ts'
import { useSeen } from '../../../ui/behaviour/useSeen.ts'
import { Spinner } from '../../../ui/Spinner.tsx'
import { isImageAttachment, useAttachmentImage } from '../data/attachment-image.ts'
import { useCardDetail } from '../data/card-context.ts'
import { HoverImagePreview } from './HoverImagePreview.tsx'

/**
 * Library pictures in the resources section use it too, so a change of size here moves both kinds
 * of row.
 */
export const TILE = 'grid size-8 shrink-0 place-items-center overflow-hidden rounded-md bg-press text-faint'

interface Props {
  attachment: CardAttachment
  /** For pictures. */
  onOpen(): void
}

/** A picture on a card, loaded once it comes into sight. */
function Picture({ attachment, onOpen }: Props) {
  const t = useText()
  const { card, project } = useCardDetail()
  const [tile, wasSeen] = useSeen<HTMLButtonElement>('0px')
  // A url wins over an error below, so the file icon stands in only when there is no picture to
  // show.
  const { url, error } = useAttachmentImage(project, card.id, attachment.id, wasSeen)
  return (
    <HoverImagePreview url={url} alt={attachment.originalName}>
      <button
        ref={tile}
        type="button"
        // The row has another button that does the same.
        tabIndex={-1}
        aria-label={t('attachments.viewImage')}
        className={TILE}
        onClick={onOpen}
      >
        {url ? (
          <img src={url} alt="" decoding="async" className="size-full object-cover" />
        ) : error ? (
          <FileText size={16} aria-hidden />
        ) : (
          <Spinner />
        )}
      </button>
    </HoverImagePreview>
  )
}

/** What a file on a card looks like, in small. */
export const AttachmentThumbnail = (props: Props) =>
  isImageAttachment(props.attachment) ? (
    <Picture {...props} />
  ) : (
    <span className={TILE}>
      <FileText size={16} aria-hidden />
    </span>
  )
