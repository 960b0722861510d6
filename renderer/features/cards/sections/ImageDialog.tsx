/*
 * Shows one picture of a card in a large dialog, either an attachment or an asset of the media
 * library. An asset is drawn straight from its file address, while an attachment goes through a
 * hook that yields an address or an error. The dialog is open while image is set, and the last
 * picture is kept until closing has ended.
 */
import { useState } from 'react'
import type { CardAttachment } from '../../../api/card-attachments.ts'
import { buildMediaAssetFileUrl, type MediaAsset } from '../../../api/media.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { ApiImage } from '../../../ui/ApiImage.tsx'
import { Modal } from '../../../ui/Modal.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import { useAttachmentImage } from '../data/attachment-image.ts'
import { useCardDetail } from '../data/card-context.ts'

const LOOK = 'mx-auto max-h-[min(72vh,720px)] max-w-full min-h-40 object-contain'

function AttachedImage({ attachment }: { attachment: CardAttachment }) {
  const t = useText()
  const { card, project } = useCardDetail()
  const { url, error } = useAttachmentImage(project, card.id, attachment.id, true)
  // The address is tested first, so a picture that is there stays even if an error is reported
  // beside it.
  if (url) return <img src={url} alt={attachment.originalName} className={LOOK} />
  if (error)
    return (
      <p role="alert" className="py-10 text-center text-error">
        {safeErrorMessage(error, t('api.attachments.fetchError'))}
      </p>
    )
  return (
    <div role="status" className="grid h-40 place-items-center text-muted">
      <span className="sr-only">{t('common.loading')}</span>
      <Spinner size={20} />
    </div>
  )
}

/**
 * The two are told apart by whether the key "asset" is present, so an attachment must not carry
 * that key.
 */
export type ShownImage = { attachment: CardAttachment } | { asset: MediaAsset }

/** A picture of a card, as large as the window allows. */
export function ImageDialog({ image, onClose }: { image: ShownImage | null; onClose(): void }) {
  const t = useText()
  const { project } = useCardDetail()
  // It still shows while the dialog leaves.
  const [shown, setShown] = useState(image)
  // Follows a new picture at once but ignores null, which only closes the dialog. The state is
  // emptied after closing, and then nothing is rendered.
  if (image && image !== shown) setShown(image)
  if (!shown) return null
  // Empty names are passed over as well: an asset with an empty title shows its original name, and
  // one without either shows as untitled.
  const name =
    'asset' in shown
      ? shown.asset.title || shown.asset.originalName || t('mediaLibrary.untitled')
      : shown.attachment.originalName
  // The key gives each attachment a component of its own, so one picture doesn't start with the
  // loading state of another.
  return (
    <Modal isOpen={image !== null} size="xl" title={name} onClose={onClose} onAfterClose={() => setShown(null)}>
      {'asset' in shown ? (
        <ApiImage
          src={buildMediaAssetFileUrl(project.orgSlug, project.wsSlug, shown.asset.id)}
          alt={name}
          className={LOOK}
        />
      ) : (
        <AttachedImage key={shown.attachment.id} attachment={shown.attachment} />
      )}
    </Modal>
  )
}
