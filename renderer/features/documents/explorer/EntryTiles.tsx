/*
 * Shows folders and documents as tiles, two or three to a row, and hands clicks, menus and
 * approvals back to the caller. The flat list is cut into rows for LongRows; the flat index of the
 * current entry then gives both the row to ask LongRows for and the one tile that Tab reaches.
 * Arrow keys are handled once, on the list, by looking up the tiles that stand in the DOM at that
 * moment.
 */
import { Check, Folder } from 'lucide-react'
import { useEffect, useRef, type KeyboardEvent } from 'react'
import { useText } from '../../../core/i18n.ts'
import { docTypeLook } from '../../../ui/document-parts/types.ts'
import { hueStyle } from '../../../ui/format/hues.ts'
import { IconButton } from '../../../ui/IconButton.tsx'
import { ScrollArea } from '../../../ui/layout/ScrollArea.tsx'
import { LongRows } from '../../../ui/LongRows.tsx'
import { isContextMenuKey, keyboardMenuAnchor } from '../../../ui/menu/keyboard.ts'
import { isVisibleTag } from '../view/tags.ts'
import type { EntriesProps, OpenMenu } from './Entries.tsx'
import { pathOf } from './EntryRows.tsx'
import { isFolder, type ExplorerEntry } from '../data/shelf.ts'
import { TagsTip } from './TagsTip.tsx'

/**
 * Height must equal the tile plus the row's pb-2, since LongRows takes it as the row height. With
 * Tailwind's usual 4px step, h-21 is 84px and 84 + 8 = 92; h-25 is 100px and 100 + 8 = 108. Change
 * one and the other has to follow.
 */
const LOOKS = {
  grid: { columns: 2, height: 92, icon: 20, tile: 'h-21' },
  icons: { columns: 3, height: 108, icon: 30, tile: 'h-25' },
}

interface Props extends EntriesProps {
  mode: keyof typeof LOOKS
  onMenu: OpenMenu
}

/**
 * Five entries in two columns give ceil(5 / 2) = 3 rows, the last with one entry, because slice
 * stops at the end. The id is the row's index as text; wantedId and the tabIndex sum below both
 * rely on that.
 */
const linesOf = (entries: readonly ExplorerEntry[], columns: number) =>
  Array.from({ length: Math.ceil(entries.length / columns) }, (_, line) => ({
    id: String(line),
    entries: entries.slice(line * columns, (line + 1) * columns),
  }))

/** Folders and documents, several beside each other. Tab comes to one of them, the arrows lead to the others. */
export function EntryTiles({ entries, mode, place, currentId, shelf, namesFolders, drag, onMenu, ...does }: Props) {
  const { abilities, isApproving } = does
  const t = useText()
  const list = useRef<HTMLUListElement>(null)
  const { columns, height, icon, tile } = LOOKS[mode]
  const lines = linesOf(entries, columns)
  const currentAt = entries.findIndex(({ id }) => id === currentId)
  // findIndex gives -1 when the current entry is not listed, so the first tile becomes the Tab
  // stop; otherwise no tile could be reached by Tab. A tile knows its flat index as row * columns
  // + column: row 2, column 1 of two columns is 5.
  const stop = Math.max(0, currentAt)

  // Follows a change of the current entry, not each render, so scrolling by hand is not undone.
  // With "nearest", a tile already in full view stays put, and a tile that is not in the DOM is
  // passed over.
  useEffect(() => {
    if (currentId) list.current?.querySelector('[data-tile][aria-current]')?.scrollIntoView({ block: 'nearest' })
  }, [currentId])

  const onKeyDown = (event: KeyboardEvent<HTMLElement>) => {
    // Read anew on each key, so the indexes count the tiles now in the DOM, in reading order, and
    // not the places in entries.
    const tiles = [...list.current!.querySelectorAll<HTMLElement>('[data-tile]')]
    const at = tiles.indexOf(event.target as HTMLElement)
    const steps: Record<string, number> = {
      ArrowRight: at + 1,
      ArrowLeft: at - 1,
      ArrowDown: at + columns,
      ArrowUp: at - columns,
      Home: 0,
      End: tiles.length - 1,
    }
    const next = steps[event.key]
    // A key pressed on the approve button gives -1 and is left alone, as are keys without a step.
    if (at < 0 || next === undefined) return
    event.preventDefault()
    // Past either end there is no tile and focus stays: with five tiles in three columns,
    // ArrowDown from index 2 leads to 5, which is undefined.
    tiles[next]?.focus()
  }
  return (
    <ScrollArea place={`${place} ${mode}`}>
      {/* oxlint-disable-next-line jsx-a11y/no-noninteractive-element-interactions -- the tiles inside have the focus */}
      <ul ref={list} aria-label={t('docSidebar.documents')} className="grid p-2" onKeyDown={onKeyDown}>
        <LongRows
          items={lines}
          idOf={({ id }) => id}
          rowHeight={height}
          wantedId={currentAt < 0 ? undefined : String(Math.floor(currentAt / columns))}
        >
          {(line) => (
            <li
              key={line.id}
              className="grid gap-2 pb-2"
              style={{ gridTemplateColumns: `repeat(${columns}, minmax(0, 1fr))` }}
            >
              {line.entries.map((entry, column) => {
                const isDocument = !isFolder(entry)
                const { Icon, hue } = isDocument ? docTypeLook(entry.docType) : { Icon: Folder, hue: undefined }
                const isCurrent = entry.id === currentId
                // An empty title counts as none, hence || and not ??.
                const name = isDocument ? entry.title || t('documents.untitled') : entry.name
                const path = isDocument && namesFolders ? pathOf(shelf, entry.folderId) : ''
                const words = <span className="line-clamp-2 leading-4 wrap-anywhere">{name}</span>
                // The approve button is a sibling of the tile button, laid over its corner,
                // because HTML allows no button inside a button. The wrapper therefore carries the
                // drag props and the folder id for both.
                return (
                  <div
                    key={entry.id}
                    className="relative"
                    {...(!isDocument && { 'data-folder': entry.id })}
                    {...drag.entryProps(entry)}
                  >
                    <button
                      type="button"
                      data-tile
                      tabIndex={Number(line.id) * columns + column === stop ? 0 : -1}
                      aria-current={isCurrent || undefined}
                      onClick={() => (isDocument ? does.onOpen(entry) : does.onOpenFolder(entry))}
                      onContextMenu={(event) => {
                        event.preventDefault()
                        onMenu(entry, { x: event.clientX, y: event.clientY }, event.currentTarget)
                      }}
                      onKeyDown={(event) => {
                        // Other keys pass through and bubble up to the list, where arrows, Home
                        // and End move the focus.
                        if (!isContextMenuKey(event)) return
                        event.preventDefault()
                        onMenu(entry, keyboardMenuAnchor(event.currentTarget), event.currentTarget)
                      }}
                      className={`flex w-full flex-col items-center justify-center gap-1.5 rounded-lg border px-2 text-center text-xs transition hover:bg-hover aria-[current]:border-accent/50 aria-[current]:bg-press ${tile} ${drag.isOver(entry.id) ? 'border-accent bg-accent/12' : 'border-line'}`}
                    >
                      <Icon
                        size={icon}
                        strokeWidth={1.5}
                        aria-hidden
                        {...(hue && { style: hueStyle(hue) })}
                        className={`shrink-0 ${hue ? 'text-(--hue)' : 'text-muted'}`}
                      />
                      {isDocument ? (
                        <TagsTip title={name} tags={entry.tags.filter(isVisibleTag)}>
                          {words}
                        </TagsTip>
                      ) : (
                        words
                      )}
                      {path && <span className="w-full truncate text-3xs text-faint">{path}</span>}
                    </button>
                    {isDocument && abilities.approve(entry) && (
                      <div className="absolute top-1 right-1">
                        <IconButton
                          size="sm"
                          icon={<Check className="text-warning" />}
                          label={t('docView.approve')}
                          about={name}
                          disabled={isApproving(entry.id)}
                          onClick={() => does.onApprove(entry)}
                        />
                      </div>
                    )}
                  </div>
                )
              })}
            </li>
          )}
        </LongRows>
      </ul>
    </ScrollArea>
  )
}
