/*
 * Lays out one file as a row: thumbnail, name with an optional badge, size, and buttons to delete,
 * view and download. It holds no state, and each button calls what the parent passed in.
 */
import { Download, Eye, Trash2 } from 'lucide-react'
import type { ReactNode } from 'react'
import { useText } from '../../../core/i18n.ts'
import { formatFileSize } from '../../../ui/format/file-size.ts'
import { IconButton } from '../../../ui/IconButton.tsx'

interface Props {
  name: string
  size: number
  thumbnail: ReactNode
  badge?: ReactNode
  /** For pictures. */
  onView: (() => void) | undefined
  onDownload(): void
  /**
   * Undefined takes the button away, as it does for viewing. Neither prop is optional, so a caller
   * has to decide on both.
   */
  onDelete: (() => void) | undefined
}

/** A file or a picture of a card, with what can be done with it. */
export function FileRow({ name, size, thumbnail, badge, onView, onDownload, onDelete }: Props) {
  const t = useText()
  // The delete button is only transparent until the row is hovered, so it keeps its place and the
  // keyboard can reach it, which makes it visible. Touch devices have no hover and show it all the
  // time.
  return (
    <li className="group flex min-h-12 items-center gap-3 py-2 pr-1.5 pl-2">
      {thumbnail}
      <div className="min-w-0 flex-1">
        <p className="flex items-center gap-2">
          <span className="truncate" title={name}>
            {name}
          </span>
          {badge}
        </p>
        <p className="text-xs leading-4 text-muted tabular-nums">{formatFileSize(size)}</p>
      </div>
      <div className="flex shrink-0">
        {onDelete && (
          <IconButton
            size="sm"
            icon={<Trash2 />}
            label={t('attachments.deleteNamed', { name })}
            tooltip={t('common.delete')}
            className="opacity-0 group-hover:opacity-100 focus-visible:opacity-100 pointer-coarse:opacity-100"
            onClick={onDelete}
          />
        )}
        {onView && <IconButton size="sm" icon={<Eye />} label={t('attachments.viewImage')} onClick={onView} />}
        <IconButton size="sm" icon={<Download />} label={t('attachments.download')} onClick={onDownload} />
      </div>
    </li>
  )
}
