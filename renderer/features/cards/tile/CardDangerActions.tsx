/*
 * Draws the small buttons for editing, archiving and deleting a card, and leaves the work to its
 * callbacks. Archiving and deleting are offered only where their callback is given.
 */
import { Archive, Ellipsis, Pencil, Trash2 } from 'lucide-react'
import { useText } from '../../../core/i18n.ts'
import { IconButton } from '../../../ui/IconButton.tsx'
import { keepPressesInside } from '../../../ui/behaviour/layers.ts'

interface Props {
  /** Of the card. */
  title: string
  /**
   * Required, so the edit button is there even where the other two are left out.
   */
  onEdit(): void
  onArchive: (() => void) | undefined
  onDelete: (() => void) | undefined
  /**
   * Disables the delete button and turns its icon into dots; editing and archiving stay usable.
   */
  isDeleting: boolean
}

/** What can be done with a card in one click. A press here never picks the card up. */
export function CardDangerActions({ title, onEdit, onArchive, onDelete, isDeleting }: Props) {
  const t = useText()
  // Floats over the lower right corner, but on devices without hover it joins the normal flow, so
  // that it does not cover the content.
  return (
    <span
      {...keepPressesInside}
      className="absolute right-1.5 bottom-1 flex rounded-md bg-elevated [@media(hover:none)]:static [@media(hover:none)]:ml-auto [@media(hover:none)]:bg-transparent"
    >
      <IconButton size="sm" icon={<Pencil />} label={t('common.edit')} about={title} onClick={onEdit} />
      {onArchive && (
        <IconButton size="sm" icon={<Archive />} label={t('common.archive')} about={title} onClick={onArchive} />
      )}
      {onDelete && (
        <IconButton
          size="sm"
          icon={isDeleting ? <Ellipsis /> : <Trash2 />}
          label={t('common.delete')}
          about={title}
          disabled={isDeleting}
          onClick={onDelete}
        />
      )}
    </span>
  )
}
