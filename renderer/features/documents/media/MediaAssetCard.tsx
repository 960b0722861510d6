/*
 * Shows one picture of the media library with its title, date, size and actions. The card keeps no
 * data of its own: the asset and the copied mark come from the parent, and each button only calls
 * back. Actions that may be missing are passed as undefined, and their buttons then disappear. The
 * picture itself is requested only when the card comes near the visible area.
 */
import { Check, Copy, Download, Expand, ImagePlus, Sparkles, Trash2 } from 'lucide-react'
import { buildMediaAssetFileUrl, type MediaAsset } from '../../../api/media.ts'
import { useText } from '../../../core/i18n.ts'
import { ApiImage } from '../../../ui/ApiImage.tsx'
import { Badge } from '../../../ui/Badge.tsx'
import { useSeen } from '../../../ui/behaviour/useSeen.ts'
import { formatShortDate } from '../../../ui/format/date-format.ts'
import { IconButton } from '../../../ui/IconButton.tsx'
import { formatByteSize } from '../../../ui/preview/file.ts'
import { Tooltip } from '../../../ui/Tooltip.tsx'

/** How far out of sight a picture is fetched. */
const AHEAD = '400px'

/**
 * Empty strings count as missing too: a title of '' with the original name cat.png gives cat.png.
 * The result may be empty, so whoever shows it has to supply a substitute.
 */
export const titleOf = ({ title, originalName }: MediaAsset) => title || originalName || ''

interface Props {
  asset: MediaAsset
  orgSlug: string
  wsSlug: string
  /** Its address has just been copied. */
  copied: boolean
  /**
   * Called both by the picture itself and by the preview button below it.
   */
  onPreview(): void
  /**
   * Undefined where there is no text to put the picture into; the insert button is then left out.
   */
  onInsert: (() => void) | undefined
  onCopy(): void
  onDownload(): void
  /** Absent for who may not. */
  onDelete: (() => void) | undefined
}

/** One picture of the library. */
export function MediaAssetCard({ asset, orgSlug, wsSlug, copied, onPreview, onInsert, ...does }: Props) {
  // The remaining callbacks were gathered in does and are unpacked here.
  const { onCopy, onDownload, onDelete } = does
  const t = useText()
  // The ref sits on the frame, not on the image. The frame has a fixed ratio of 4 to 3, so it
  // takes up its room before the image exists, and the list doesn't jump when the image arrives.
  const [place, isNear] = useSeen<HTMLDivElement>(AHEAD)
  // Also used in the labels of the buttons, which would otherwise name nothing for a picture
  // without title and file name.
  const title = titleOf(asset) || t('mediaLibrary.untitled')
  return (
    <li className="flex flex-col overflow-hidden rounded-lg border border-line bg-surface">
      <div ref={place} className="relative aspect-4/3 bg-floor">
        <button
          type="button"
          aria-label={t('mediaLibrary.openPreview', { title })}
          className="absolute inset-0 block -outline-offset-2"
          onClick={onPreview}
        >
          {isNear && (
            <ApiImage
              src={buildMediaAssetFileUrl(orgSlug, wsSlug, asset.id)}
              alt=""
              decoding="async"
              className="size-full object-contain"
            />
          )}
        </button>
        {asset.source === 'ai_generated' && (
          <Badge variant="ai" className="pointer-events-none absolute top-2 left-2 bg-floor!">
            <Sparkles aria-hidden />
            {t('mediaLibrary.aiBadge')}
          </Badge>
        )}
      </div>
      <div className="flex items-center gap-1 py-1.5 pr-1.5 pl-3">
        <div className="min-w-0 flex-1">
          <Tooltip text={title} onlyWhenTruncated className="flex min-w-0">
            <span className="truncate leading-5">{title}</span>
          </Tooltip>
          <p className="truncate text-xs leading-4 text-muted">
            {`${formatShortDate(asset.createdAt)} - ${formatByteSize(asset.size)}`}
          </p>
        </div>
      </div>
      <div className="flex gap-0.5 px-1.5 pb-1.5">
        {onInsert && (
          <IconButton
            size="sm"
            variant="primary"
            icon={<ImagePlus />}
            label={t('mediaLibrary.insert')}
            onClick={onInsert}
          />
        )}
        <IconButton size="sm" icon={<Expand />} label={t('mediaLibrary.preview')} about={title} onClick={onPreview} />
        <IconButton
          size="sm"
          icon={copied ? <Check /> : <Copy />}
          label={t('mediaLibrary.copyLink')}
          about={title}
          tooltip={t(copied ? 'mediaLibrary.copied' : 'mediaLibrary.copyLink')}
          onClick={onCopy}
        />
        <IconButton size="sm" icon={<Download />} label={t('preview.download')} about={title} onClick={onDownload} />
        {onDelete && (
          <IconButton
            size="sm"
            icon={<Trash2 />}
            label={t('common.delete')}
            about={title}
            className="ml-auto"
            onClick={onDelete}
          />
        )}
      </div>
    </li>
  )
}
