/*
 * Draws the entries as a list in which folders and documents share one set of handlers and part
 * ways by `isFolder`. A folder row is both dragged and dropped on, and its `data-folder` is what
 * the drop target around the list looks for; a document row is only dragged. Each document row
 * gets a shared clock and, where the list draws on several folders, the path of its folder.
 */
import { Folder, Trash2, UsersRound } from 'lucide-react'
import type { Document } from '../../../api/documents.ts'
import { useText } from '../../../core/i18n.ts'
import { useNow } from '../../../ui/behaviour/useNow.ts'
import { getReviewStatusLabel } from '../../../ui/document-parts/ReviewStatusBadge.tsx'
import { docTypeLook } from '../../../ui/document-parts/types.ts'
import { formatTimeAgo } from '../../../ui/format/date-format.ts'
import { hueStyle } from '../../../ui/format/hues.ts'
import { IconButton } from '../../../ui/IconButton.tsx'
import { Entry } from '../../../ui/rows/Entry.tsx'
import { List } from '../../../ui/rows/List.tsx'
import { DocumentButtons, mayRemove } from '../document-tools.tsx'
import { isVisibleTag } from '../view/tags.ts'
import type { EntriesProps, OpenMenu } from './Entries.tsx'
import { isFolder, type Shelf } from '../data/shelf.ts'
import { TagsTip } from './TagsTip.tsx'

/**
 * Text colour by review status. It is read only when a document has a status, and a new status
 * needs its colour here.
 */
const TONES = { pending_review: 'text-warning', changes_requested: 'text-orange', approved: 'text-success' }

interface RowProps {
  document: Document
  now: number
  /** The names of the folders above it, where that is worth saying. */
  path: string
}

/**
 * The detail line starts with the review status, if any. A path then takes the place of type and
 * age, so an approved document found in Plans within Work shows its status and `Work / Plans`;
 * with an empty path, type and age return.
 */
function DocumentRow({ document, now, path }: RowProps) {
  const t = useText()
  const { title, docType, reviewStatus, updatedAt } = document
  const { Icon, label, hue } = docTypeLook(docType)
  return (
    <Entry
      icon={<Icon size={14} aria-hidden style={hueStyle(hue)} className="text-(--hue)" />}
      tint="bg-hover"
      title={<TagsTip title={title || t('documents.untitled')} tags={document.tags.filter(isVisibleTag)} />}
      detail={
        <>
          {reviewStatus && <span className={TONES[reviewStatus]}>{getReviewStatusLabel(reviewStatus)} · </span>}
          {path || `${t(label)} · ${formatTimeAgo(updatedAt, now)}`}
        </>
      }
    />
  )
}

/**
 * Names run from the outermost folder inwards. A null folder id becomes undefined, the form
 * `pathTo` is given for no folder.
 */
export const pathOf = (shelf: Shelf, folderId: string | null | undefined) =>
  shelf
    .pathTo(folderId ?? undefined)
    .map(({ name }) => name)
    .join(' / ')

/** Folders and documents, a row each. */
export function EntryRows({ onMenu, ...props }: EntriesProps & { onMenu: OpenMenu }) {
  // The whole of `props` also goes to DocumentButtons as its tools. The list is told a height of
  // 36 for a folder, which has one line, and 52 for a document with its detail line, so a row that
  // gains a line needs a new number.
  const { entries, place, currentId, shelf, namesFolders, drag, abilities, onOpen, onOpenFolder, onDelete } = props
  const t = useText()
  // Read once for the whole list, so that all ages are counted from the same moment.
  const now = useNow('minute')
  return (
    <div className="min-h-0 flex-1">
      <List
        label={t('docSidebar.documents')}
        place={place}
        rows={entries}
        nameOf={(entry) => (isFolder(entry) ? entry.name : entry.title || t('documents.untitled'))}
        rowHeight={(entry) => (isFolder(entry) ? 36 : 52)}
        currentId={currentId}
        onOpen={(entry) => (isFolder(entry) ? onOpenFolder(entry) : onOpen(entry))}
        onMenu={onMenu}
        takesFocus
        fadesIn
        actionsOf={(entry) =>
          !isFolder(entry) ? (
            <DocumentButtons document={entry} tools={props} />
          ) : (
            mayRemove(abilities, entry) && (
              <IconButton
                size="sm"
                icon={<Trash2 />}
                label={t('common.delete')}
                className="pointer-coarse:size-10"
                onClick={() => onDelete(entry)}
              />
            )
          )
        }
      >
        {(entry) =>
          isFolder(entry) ? (
            <div
              {...drag.entryProps(entry)}
              data-folder={entry.id}
              className={`-my-2 rounded-md py-2 ${drag.isOver(entry.id) ? 'bg-accent/12' : ''}`}
            >
              <Entry
                icon={<Folder size={16} aria-hidden />}
                title={entry.name}
                time={
                  entry.accessMode === 'restricted' && (
                    <UsersRound size={14} aria-label={t('docProperties.restricted')} />
                  )
                }
              />
            </div>
          ) : (
            <div {...drag.entryProps(entry)} className="-my-2 py-2">
              <DocumentRow document={entry} now={now} path={namesFolders ? pathOf(shelf, entry.folderId) : ''} />
            </div>
          )
        }
      </List>
    </div>
  )
}
