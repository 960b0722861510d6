/*
 * Keeps track of one drag within the explorer and hands the move to onMove once the shelf agrees.
 * entryProps makes an entry a source and records it; targetProps makes a container listen for its
 * children and asks targetOf where a drop would lead. The same fit check runs while hovering and
 * again on the drop.
 */
import { useRef, useState, type DragEvent } from 'react'
import { isFolder, type ExplorerEntry, type Shelf } from '../data/shelf.ts'

const DOCUMENT_EXPLORER_DRAG_TYPE = 'application/x-quillon-document-explorer'
/**
 * Null in the over state means no target, so the root, whose id is null, needs a name of its own
 * here.
 */
const ROOT = 'root'

interface Options {
  shelf: Shelf
  mayMove(entry: ExplorerEntry): boolean
  /** To the root with null. */
  onMove(entry: ExplorerEntry, into: string | null): void
}

/** Moves documents and folders by dragging them onto a folder, or onto the way to it. */
export function useEntryDrag({ shelf, mayMove, onMove }: Options) {
  const dragged = useRef<ExplorerEntry>(null)
  const [over, setOver] = useState<string | null>(null)
  // Browsers withhold the data until the drop and show only its types, so the entry is taken from
  // the ref. A drag begun elsewhere with this type finds the ref null and does not fit.
  const fits = (event: DragEvent, into: string | null) =>
    event.dataTransfer.types.includes(DOCUMENT_EXPLORER_DRAG_TYPE) &&
    dragged.current !== null &&
    shelf.fits(dragged.current, into)

  return {
    isOver: (into: string | null) => over === (into ?? ROOT),
    entryProps: (entry: ExplorerEntry) =>
      mayMove(entry)
        ? {
            draggable: true,
            onDragStart({ dataTransfer }: DragEvent) {
              dragged.current = entry
              const type = isFolder(entry) ? 'folder' : 'document'
              dataTransfer.setData(DOCUMENT_EXPLORER_DRAG_TYPE, JSON.stringify({ type, id: entry.id }))
              dataTransfer.effectAllowed = 'move'
            },
            // Fires for cancelled drags too, so no entry is left behind for the next one.
            onDragEnd() {
              dragged.current = null
              setOver(null)
            },
          }
        : {},
    /** `targetOf` says where a drop would lead; undefined where there is nothing to drop on. */
    targetProps: (targetOf: (element: Element) => string | null | undefined) => ({
      onDragOver(event: DragEvent) {
        const into = targetOf(event.target as Element)
        if (into === undefined || !fits(event, into)) return setOver(null)
        // Without this the browser refuses the drop and onDrop does not fire.
        event.preventDefault()
        event.dataTransfer.dropEffect = 'move'
        setOver(into ?? ROOT)
      },
      onDragLeave: () => setOver(null),
      onDrop(event: DragEvent) {
        setOver(null)
        const into = targetOf(event.target as Element)
        const entry = dragged.current
        if (into === undefined || !entry || !fits(event, into)) return
        event.preventDefault()
        onMove(entry, into)
      },
    }),
  }
}
export type EntryDrag = ReturnType<typeof useEntryDrag>
