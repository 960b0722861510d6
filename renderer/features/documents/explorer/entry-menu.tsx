import { Archive, Check, FilePlus2, FileText, FolderOpen, FolderPlus, Trash2, Upload } from 'lucide-react'
import type { DocumentFolder } from '../../../api/document-folders.ts'
import type { Document } from '../../../api/documents.ts'
import type { Translate } from '../../../core/i18n.ts'
import type { MenuEntry } from '../../../ui/menu/entries.ts'
import type { DocumentAbilities } from '../abilities.ts'
import { isFolder, type ExplorerEntry } from './logic/shelf.ts'

/** What can be done with what is listed. */
export interface EntryActions {
  abilities: DocumentAbilities
  isApproving(id: string): boolean
  onOpen(document: Document): void
  onOpenFolder(folder: DocumentFolder): void
  onApprove(document: Document): void
  onArchive(document: Document): void
  /** Asks whether to archive or to delete. */
  onDelete(entry: ExplorerEntry): void
}

export interface BackgroundActions {
  onNew(): void
  onNewFolder(): void
  onImport(): void
}

export const mayRemove = ({ archive, remove }: DocumentAbilities, entry: ExplorerEntry) =>
  archive(entry) || remove(entry)

const icon = (Icon: typeof Archive) => <Icon size={14} aria-hidden />

export function entriesFor(entry: ExplorerEntry, actions: EntryActions, t: Translate): MenuEntry[] {
  const { abilities, isApproving, onOpen, onOpenFolder, onApprove, onArchive, onDelete } = actions
  const remove: MenuEntry = {
    id: isFolder(entry) ? 'delete-folder' : 'delete-document',
    label: t('common.delete'),
    icon: icon(Trash2),
    danger: true,
    onSelect: () => onDelete(entry),
  }
  const canRemove = mayRemove(abilities, entry)
  if (isFolder(entry)) {
    const open: MenuEntry = {
      id: 'open-folder',
      label: t('contextMenu.openFolder'),
      icon: icon(FolderOpen),
      onSelect: () => onOpenFolder(entry),
    }
    return canRemove ? [open, { id: 'folder-separator', type: 'separator' }, remove] : [open]
  }
  const entries: (MenuEntry | false)[] = [
    {
      id: 'open-document',
      label: t('contextMenu.openDocument'),
      icon: icon(FileText),
      onSelect: () => onOpen(entry),
    },
    abilities.approve(entry) && {
      id: 'approve-document',
      label: t('docView.approve'),
      icon: icon(Check),
      disabled: isApproving(entry.id),
      onSelect: () => onApprove(entry),
    },
    canRemove && { id: 'document-separator', type: 'separator' },
    abilities.archive(entry) && {
      id: 'archive-document',
      label: t('common.archive'),
      icon: icon(Archive),
      onSelect: () => onArchive(entry),
    },
    canRemove && remove,
  ]
  return entries.filter((one) => one !== false)
}

export const backgroundEntries = ({ onNew, onNewFolder, onImport }: BackgroundActions, t: Translate): MenuEntry[] => [
  { id: 'new-document', label: t('contextMenu.newDocument'), icon: icon(FilePlus2), onSelect: onNew },
  { id: 'new-folder', label: t('contextMenu.newFolder'), icon: icon(FolderPlus), onSelect: onNewFolder },
  { id: 'background-separator', type: 'separator' },
  { id: 'import-documents', label: t('contextMenu.importDocuments'), icon: icon(Upload), onSelect: onImport },
]
