/*
 * Shows a few generated pictures as tiles that can be looked at large or downloaded. The picture
 * and the eye button of a tile set the same state, which opens the one preview that all tiles
 * share. Downloads share one error line above the tiles. The list is taken as it comes: which
 * pictures belong in it, and in what order, is up to the caller.
 */
import { Download, Eye } from 'lucide-react'
import { useState } from 'react'
import { buildMediaAssetFileUrl, downloadMediaAsset, type MediaAsset } from '../../../api/media.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { ApiImage } from '../../../ui/ApiImage.tsx'
import { Badge } from '../../../ui/Badge.tsx'
import { IconButton } from '../../../ui/IconButton.tsx'
import { SectionHeading } from '../../../ui/layout/SectionHeading.tsx'
import { Modal } from '../../../ui/Modal.tsx'
import { useCardDetail } from '../../cards/public.ts'

/**
 * Counts from the front of the list, with no sorting here. Of six pictures the first four get a
 * tile and the other two are left out.
 */
const MOST_SHOWN = 4

/** The newest pictures that agents made for the card. */
export function AttentionGeneratedImages({ assets }: { assets: readonly MediaAsset[] }) {
  const t = useText()
  const { orgSlug, wsSlug } = useCardDetail().project
  // Holds the picture itself, not its id, so an open preview doesn't depend on the picture still
  // being among the tiles. Null means closed.
  const [shown, setShown] = useState<MediaAsset | null>(null)
  const [error, setError] = useState<string | null>(null)
  // Skips empty names as well as missing ones: a title of '' with the original name "chart.png"
  // gives "chart.png".
  const nameOf = ({ title, originalName }: MediaAsset) => title || originalName || t('mediaLibrary.untitled')
  const download = async (asset: MediaAsset) => {
    // Takes away the message of an earlier try, whichever picture it was about, so that a download
    // that works doesn't stand under an old error.
    setError(null)
    try {
      await downloadMediaAsset(orgSlug, wsSlug, asset)
    } catch (caught) {
      // Caught here because the click handler doesn't wait for the promise; this line is the only
      // sign of a failure. If two downloads fail, the later message replaces the earlier one.
      setError(safeErrorMessage(caught, t('api.mediaAssets.downloadError')))
    }
  }
  // The picture in a tile has an empty alt, since the button around it already carries the name.
  // In the preview there is no such button, so there the picture is named itself.
  return (
    <section>
      <SectionHeading level={3} title={t('card.attention.generatedImagesSection')}>
        <Badge variant="ai">{t('mediaLibrary.aiBadge')}</Badge>
      </SectionHeading>
      <p className="text-muted">{t('card.attention.generatedImagesHeading')}</p>
      {error && (
        <p role="alert" className="mt-2 text-xs text-error">
          {error}
        </p>
      )}
      <ul className="mt-3 grid grid-cols-2 gap-2.5">
        {assets.slice(0, MOST_SHOWN).map((asset) => (
          <li key={asset.id} className="min-w-0 overflow-hidden rounded-lg border border-line">
            <button
              type="button"
              aria-label={t('mediaLibrary.openPreview', { title: nameOf(asset) })}
              onClick={() => setShown(asset)}
              className="block w-full -outline-offset-2"
            >
              <ApiImage
                src={buildMediaAssetFileUrl(orgSlug, wsSlug, asset.id)}
                alt=""
                loading="lazy"
                className="h-32 w-full object-cover"
              />
            </button>
            <div className="flex items-center gap-0.5 py-1 pr-1 pl-2.5">
              <span className="min-w-0 flex-1 truncate text-xs">{nameOf(asset)}</span>
              <IconButton
                size="sm"
                icon={<Eye />}
                label={t('attachments.viewImage')}
                about={nameOf(asset)}
                onClick={() => setShown(asset)}
              />
              <IconButton
                size="sm"
                icon={<Download />}
                label={t('attachments.download')}
                about={nameOf(asset)}
                onClick={() => void download(asset)}
              />
            </div>
          </li>
        ))}
      </ul>
      <Modal isOpen={shown !== null} size="xl" title={shown && nameOf(shown)} onClose={() => setShown(null)}>
        {shown && (
          <ApiImage
            src={buildMediaAssetFileUrl(orgSlug, wsSlug, shown.id)}
            alt={nameOf(shown)}
            className="mx-auto max-h-[70dvh] max-w-full object-contain"
          />
        )}
      </Modal>
    </section>
  )
}
