/*
 * Shows the attachments of a comment, pictures as thumbnails and everything else as plain name
 * tags. CommentFiles splits the list and remembers which picture is open; a thumbnail loads its
 * own image and reports a click, which opens the dialog over the card. The thumbnails read the
 * card and project from useCardDetail, so they have to be rendered where that context exists.
 */
import { ImageOff, Paperclip } from 'lucide-react'
import { Suspense, useState } from 'react'
import type { CardAttachment } from '../../../api/card-attachments.ts'
import { useText } from '../../../core/i18n.ts'
import { Spinner } from '../../../ui/Spinner.tsx'
import { CardImageDialog, isImageAttachment, useAttachmentImage, useCardDetail } from '../../cards/public.ts'

/**
 * One picture as a button with three faces: the image once there is a url, the file name with a
 * broken-image icon after an error, and a spinner until either arrives.
 */
function CommentImageThumbnail({ attachment, onOpen }: { attachment: CardAttachment; onOpen(): void }) {
  const t = useText()
  const { card, project } = useCardDetail()
  const { originalName: name, id } = attachment
  const { url, error } = useAttachmentImage(project, card.id, id, true)
  // Disabled until the url is there, so a picture that is loading or has failed cannot be opened.
  // The url is tested before the error, so an image at hand wins.
  return (
    <button
      type="button"
      disabled={!url}
      aria-label={t('comments.openAttachment', { name })}
      onClick={onOpen}
      className="grid h-32 place-items-center overflow-hidden rounded-lg border border-line bg-press text-faint transition enabled:hover:border-line-strong"
    >
      {url ? (
        <img src={url} alt={name} decoding="async" className="size-full object-cover" />
      ) : error ? (
        <span className="grid justify-items-center gap-1.5 px-2 text-xs wrap-anywhere">
          <ImageOff size={16} aria-hidden />
          {name}
        </span>
      ) : (
        <span role="status" aria-label={name}>
          <Spinner />
        </span>
      )}
    </button>
  )
}

/** The pictures and other files of a comment. */
export function CommentFiles({ attachments }: { attachments: readonly CardAttachment[] }) {
  // The attachment open in the dialog, or null when it is closed. One state serves all thumbnails,
  // so at most one dialog is open.
  const [shown, setShown] = useState<CardAttachment | null>(null)
  const images = attachments.filter(isImageAttachment)
  // The exact complement of the pictures, so no file is lost or shown twice; both lists keep the
  // original order.
  const others = attachments.filter((attachment) => !isImageAttachment(attachment))
  // The Suspense has no fallback: should the dialog suspend while it loads, nothing is shown in
  // its place and the thumbnails stay where they are.
  return (
    <>
      {images.length > 0 && (
        <div className="mt-2 grid max-w-90 grid-cols-2 gap-2">
          {images.map((image) => (
            <CommentImageThumbnail key={image.id} attachment={image} onOpen={() => setShown(image)} />
          ))}
        </div>
      )}
      {others.length > 0 && (
        <ul className="mt-2 flex flex-wrap gap-1.5">
          {others.map(({ id, originalName }) => (
            <li key={id} className="flex max-w-full items-center gap-1.5 rounded-sm bg-hover px-2 py-1 text-xs">
              <Paperclip size={12} aria-hidden className="shrink-0 text-faint" />
              <span className="truncate">{originalName}</span>
            </li>
          ))}
        </ul>
      )}
      <Suspense>{shown && <CardImageDialog image={{ attachment: shown }} onClose={() => setShown(null)} />}</Suspense>
    </>
  )
}
