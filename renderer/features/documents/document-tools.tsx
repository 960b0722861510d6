/*
 * Offers the actions for a listed document in two forms, as menu entries and as buttons in its
 * row, both fed by the same `DocumentTools`. The abilities decide for each document which actions
 * appear, and the callbacks do the work, so nothing here changes a document itself. An action
 * added to one form has to be added to the other by hand.
 */
import { Archive, Check, FileText, Trash2 } from 'lucide-react'
import type { Document } from '../../api/documents.ts'
import { useText, type Translate } from '../../core/i18n.ts'
import { IconButton } from '../../ui/IconButton.tsx'
import type { MenuEntry } from '../../ui/menu/entries.ts'
import type { ContextReference } from '../../ui/menu/reference-menu.ts'
import type { DocumentAbilities } from './abilities.ts'

/** What can be done with a document where it is listed. */
export interface DocumentTools {
  abilities: DocumentAbilities
  /**
   * Asked by id, so a running approval disables the action for that document and leaves the others
   * usable.
   */
  isApproving(id: string): boolean
  onOpen(document: Document): void
  onApprove(document: Document): void
  onArchive(document: Document): void
  /** Asks whether to archive or to delete. */
  onDelete(document: Document): void
}

/** Of a document or a folder: for good, or into the archive. */
export const mayRemove = ({ archive, remove }: DocumentAbilities, item: Pick<Document, 'effectiveRole'>) =>
  archive(item) || remove(item)

/** The menu of a document. */
export function documentEntries(document: Document, tools: DocumentTools, t: Translate): MenuEntry[] {
  const { abilities, isApproving, onOpen, onApprove, onArchive, onDelete } = tools
  // An action the person may not take leaves false in its place. Somebody who may archive but
  // neither approve nor delete gets four entries: open, separator, archive, delete. With no
  // abilities only the first remains, and no separator trails behind it.
  const entries: (MenuEntry | false)[] = [
    {
      id: 'open-document',
      label: t('contextMenu.openDocument'),
      icon: <FileText size={14} aria-hidden />,
      onSelect: () => onOpen(document),
    },
    abilities.approve(document) && {
      id: 'approve-document',
      label: t('docView.approve'),
      icon: <Check size={14} aria-hidden />,
      disabled: isApproving(document.id),
      onSelect: () => onApprove(document),
    },
    mayRemove(abilities, document) && { id: 'document-separator', type: 'separator' },
    abilities.archive(document) && {
      id: 'archive-document',
      label: t('common.archive'),
      icon: <Archive size={14} aria-hidden />,
      onSelect: () => onArchive(document),
    },
    mayRemove(abilities, document) && {
      id: 'delete-document',
      label: t('common.delete'),
      icon: <Trash2 size={14} aria-hidden />,
      danger: true,
      // Also offered to somebody who may only archive, because this callback asks which of the two
      // is meant.
      onSelect: () => onDelete(document),
    },
  ]
  // Comparing with false, unlike passing `Boolean`, lets TypeScript narrow the type to
  // `MenuEntry`.
  return entries.filter((entry) => entry !== false)
}

/** As its menu names it to assistants. */
export const documentReference = ({ id, title, description }: Document): ContextReference => ({
  kind: 'document',
  id,
  name: title,
  ...(description && { summary: description }),
  query: { document: id },
})

/** The buttons of a document's row. */
export function DocumentButtons({ document, tools }: { document: Document; tools: DocumentTools }) {
  // `onOpen` is left out: these buttons offer no way to open the document.
  const { abilities, isApproving, onApprove, onArchive, onDelete } = tools
  const t = useText()
  return (
    <>
      {abilities.approve(document) && (
        <IconButton
          size="sm"
          icon={<Check />}
          label={t('docView.approve')}
          about={document.title}
          disabled={isApproving(document.id)}
          onClick={() => onApprove(document)}
        />
      )}
      {abilities.archive(document) && (
        <IconButton
          size="sm"
          icon={<Archive />}
          label={t('common.archive')}
          about={document.title}
          className="pointer-coarse:size-10"
          onClick={() => onArchive(document)}
        />
      )}
      {mayRemove(abilities, document) && (
        <IconButton
          size="sm"
          icon={<Trash2 />}
          label={t('common.delete')}
          about={document.title}
          className="pointer-coarse:size-10"
          onClick={() => onDelete(document)}
        />
      )}
    </>
  )
}
