/*
 * Shows one picture of the media library in a dialog, with its model, size and date beneath.
 * `asset` alone decides whether the dialog is open, while the content comes from the last asset
 * kept in state, so picture and title are still there once `asset` has turned null.
 */
import { useState } from 'react'
import { buildMediaAssetFileUrl, type MediaAsset } from '../../../api/media.ts'
import { useText } from '../../../core/i18n.ts'
import { ApiImage } from '../../../ui/ApiImage.tsx'
import { formatShortDate } from '../../../ui/format/date-format.ts'
import { Modal } from '../../../ui/Modal.tsx'
import { formatByteSize } from '../../../ui/preview/file.ts'
import { titleOf } from './MediaAssetCard.tsx'

interface Props {
  /** It is open while there is one. */
  asset: MediaAsset | null
  orgSlug: string
  wsSlug: string
  onClose(): void
}

/** One picture, as large as the window has room for. */
export function MediaPreview({ asset, orgSlug, wsSlug, onClose }: Props) {
  const t = useText()
  /** It stays as it was while it leaves. */
  const [last, setLast] = useState(asset)
  // Setting state during render makes React render again at once with the new value; the
  // comparison ends that after one round. Null is not stored, or the picture would vanish while
  // the dialog closes.
  if (asset && asset !== last) setLast(asset)
  const shown = asset ?? last
  // `||` also catches an empty title, which `??` would let through.
  const title = (shown && titleOf(shown)) || t('mediaLibrary.untitled')
  return (
    <Modal isOpen={asset !== null} size="xl" title={title} onClose={onClose}>
      {shown && (
        <figure className="grid gap-3">
          <ApiImage
            src={buildMediaAssetFileUrl(orgSlug, wsSlug, shown.id)}
            alt={title}
            className="mx-auto max-h-[65dvh] min-h-40 min-w-40 rounded-lg object-contain"
          />
          <figcaption className="flex flex-wrap justify-center gap-x-4 text-xs text-muted">
            {shown.model && <span>{shown.model}</span>}
            <span>{formatByteSize(shown.size)}</span>
            <span>{formatShortDate(shown.createdAt)}</span>
          </figcaption>
        </figure>
      )}
    </Modal>
  )
}
