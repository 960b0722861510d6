/*
 * Builds the menus of the explorer as plain data: one for a listed entry, one for the empty
 * background. Labels come from the translate function passed in, so these are ordinary functions
 * and not hooks. Choosing an item calls back into the actions the caller supplied.
 */
import { FilePlus2, FolderOpen, FolderPlus, Trash2, Upload, type LucideIcon } from 'lucide-react'
import type { DocumentFolder } from '../../../api/document-folders.ts'
import type { Translate } from '../../../core/i18n.ts'
import type { MenuEntry } from '../../../ui/menu/entries.ts'
import { documentEntries, mayRemove, type DocumentTools } from '../document-tools.tsx'
import { isFolder, type ExplorerEntry } from '../data/shelf.ts'

/** What can be done with what is listed. */
export interface EntryActions extends DocumentTools {
  onOpenFolder(folder: DocumentFolder): void
  onDelete(entry: ExplorerEntry): void
}

export interface BackgroundActions {
  onNew(): void
  onNewFolder(): void
  onImport(): void
}

const icon = (Icon: LucideIcon) => <Icon size={14} aria-hidden />

/**
 * Documents go to the shared documentEntries, which is why EntryActions extends DocumentTools;
 * folders get their menu here.
 */
export function entriesFor(entry: ExplorerEntry, actions: EntryActions, t: Translate): MenuEntry[] {
  if (!isFolder(entry)) return documentEntries(entry, actions, t)
  const open: MenuEntry = {
    id: 'open-folder',
    label: t('contextMenu.openFolder'),
    icon: icon(FolderOpen),
    onSelect: () => actions.onOpenFolder(entry),
  }
  // Opening is offered for each folder, deleting only where mayRemove agrees. The separator comes
  // and goes with the delete item, so a menu of one item does not end in a line.
  if (!mayRemove(actions.abilities, entry)) return [open]
  return [
    open,
    { id: 'folder-separator', type: 'separator' },
    {
      id: 'delete-folder',
      label: t('common.delete'),
      icon: icon(Trash2),
      danger: true,
      onSelect: () => actions.onDelete(entry),
    },
  ]
}

export const backgroundEntries = ({ onNew, onNewFolder, onImport }: BackgroundActions, t: Translate): MenuEntry[] => [
  { id: 'new-document', label: t('contextMenu.newDocument'), icon: icon(FilePlus2), onSelect: onNew },
  { id: 'new-folder', label: t('contextMenu.newFolder'), icon: icon(FolderPlus), onSelect: onNewFolder },
  { id: 'background-separator', type: 'separator' },
  { id: 'import-documents', label: t('contextMenu.importDocuments'), icon: icon(Upload), onSelect: onImport },
]
