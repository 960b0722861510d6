import { useState, type MouseEvent } from 'react'
import { useText } from '../../../core/i18n.ts'
import { PaneEmpty } from '../../../ui/layout/PaneState.tsx'
import { ContextMenu } from '../../../ui/menu/ContextMenu.tsx'
import { documentReference } from '../document-tools.tsx'
import { backgroundEntries, entriesFor, type BackgroundActions, type EntryActions } from './entry-menu.tsx'
import { EntryRows } from './EntryRows.tsx'
import { EntryTiles } from './EntryTiles.tsx'
import { isFolder, type ExplorerEntry, type Shelf } from '../data/shelf.ts'
import type { EntryDrag } from './useEntryDrag.ts'
import type { ExplorerViewMode } from './useSidebarSize.ts'

export interface EntriesProps extends EntryActions {
  /** Folders first. */
  entries: readonly ExplorerEntry[]
  /** Names the list and what it is narrowed down to. */
  place: string
  currentId: string | undefined
  shelf: Shelf
  /** What is found lies in several folders: each says in which. */
  namesFolders: boolean
  drag: EntryDrag
}

interface Props extends EntriesProps {
  mode: ExplorerViewMode
  /** Where a drop beside the entries leads; undefined where it leads nowhere. */
  dropInto: string | null | undefined
  /** Said where there is nothing to list. */
  empty: string
  /** Absent for who may create nothing. */
  background: BackgroundActions | undefined
}

export type OpenMenu = (entry: ExplorerEntry, point: { x: number; y: number }, element: HTMLElement) => void

interface Menu {
  entry: ExplorerEntry | null
  point: { x: number; y: number }
  element: HTMLElement | null
}

/** Folders and documents, as a list or as tiles, with their menus. */
export function Entries({ mode, dropInto, empty, background, ...props }: Props) {
  const t = useText()
  const { drag } = props
  const [menu, setMenu] = useState<Menu | null>(null)
  const open: OpenMenu = (entry, point, element) => setMenu({ entry, point, element })
  const openBackground = (event: MouseEvent<HTMLElement>) => {
    if (event.defaultPrevented || !background || !event.currentTarget.contains(event.target as Node)) return
    event.preventDefault()
    setMenu({ entry: null, point: { x: event.clientX, y: event.clientY }, element: null })
  }
  const entry = menu?.entry
  return (
    <div
      role="presentation"
      className={`flex min-h-0 flex-1 flex-col ${dropInto !== undefined && drag.isOver(dropInto) ? 'inset-ring-1 inset-ring-accent' : ''}`}
      onContextMenu={openBackground}
      {...drag.targetProps((element) => element.closest<HTMLElement>('[data-folder]')?.dataset['folder'] ?? dropInto)}
    >
      {!props.entries.length ? (
        <PaneEmpty title={empty} />
      ) : mode === 'list' ? (
        <EntryRows {...props} onMenu={open} />
      ) : (
        <EntryTiles key={`${mode} ${props.place}`} {...props} mode={mode} onMenu={open} />
      )}
      {menu && (
        <ContextMenu
          open
          point={menu.point}
          items={entry ? entriesFor(entry, props, t) : background ? backgroundEntries(background, t) : []}
          ariaLabel={t('toolbar.moreActions')}
          {...(menu.element && { triggerRef: { current: menu.element } })}
          reference={entry && !isFolder(entry) ? documentReference(entry) : false}
          onClose={() => setMenu(null)}
        />
      )}
    </div>
  )
}
