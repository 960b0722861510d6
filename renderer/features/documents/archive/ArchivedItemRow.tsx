/*
 * Draws one row of the archive with its title, a detail line and up to two buttons. It holds no
 * state: the parent decides which actions exist and when they are blocked.
 */
import { ArchiveRestore, Trash2 } from 'lucide-react'
import type { ReactNode } from 'react'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { IconButton } from '../../../ui/IconButton.tsx'
import { Entry } from '../../../ui/rows/Entry.tsx'
import { Tooltip } from '../../../ui/Tooltip.tsx'

interface Props {
  icon: ReactNode
  title: string
  /** May be empty. */
  meta: string
  /**
   * Disables both buttons; the parent sets it for every row while any one item is being changed.
   */
  busy: boolean
  /**
   * Leaving out a handler removes its button altogether instead of disabling it.
   */
  onRestore?: (() => void) | undefined
  onDelete?: (() => void) | undefined
}

export function ArchivedItemRow({ icon, title, meta, busy, onRestore, onDelete }: Props) {
  const t = useText()
  // The row is its own size container, so the restore label gives way to the icon by the row's
  // width, not the window's. Screen readers still get the label.
  return (
    <div className="@container flex items-center gap-2">
      <Tooltip text={title} onlyWhenTruncated className="min-w-0 flex-1">
        <Entry
          icon={icon}
          tint="bg-press text-muted"
          title={<span className="block truncate">{title}</span>}
          detail={meta}
        />
      </Tooltip>
      {onRestore && (
        <Button variant="secondary" size="sm" disabled={busy} onClick={onRestore} className="pointer-coarse:min-h-10">
          <ArchiveRestore size={14} aria-hidden />
          <span className="@max-sm:sr-only">{t('documents.archive.restore')}</span>
        </Button>
      )}
      {onDelete && (
        <IconButton
          size="sm"
          icon={<Trash2 />}
          label={t('documents.archive.deleteAria', { title })}
          tooltip={t('documents.deletePermanently')}
          disabled={busy}
          onClick={onDelete}
          className="pointer-coarse:size-10"
        />
      )}
    </div>
  )
}
