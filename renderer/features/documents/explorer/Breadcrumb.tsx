/*
 * Draws the way from the root down to the open folder as a row of buttons, each of which selects
 * its folder and takes entries dropped on it. The shelf supplies the path. The nav holds the drop
 * handling for the whole row and finds the step under the pointer by its `data-step`, while the
 * drag object says which step to light up.
 */
import { ChevronRight } from 'lucide-react'
import { useText } from '../../../core/i18n.ts'
import type { ExplorerLocation, Shelf } from '../data/shelf.ts'
import type { EntryDrag } from './useEntryDrag.ts'

interface Props {
  shelf: Shelf
  location: ExplorerLocation
  drag: EntryDrag
  onSelect(location: ExplorerLocation): void
}

/** The folders from the root to the open one. What is dropped on one of them moves there. */
export function Breadcrumb({ shelf, location, drag, onSelect }: Props) {
  const t = useText()
  const path = shelf.pathTo(location)
  const look = 'max-w-36 truncate rounded-xs px-1 hover:text-ink aria-[current]:font-medium aria-[current]:text-ink'
  // Null stands for the root, as in the drop target below, so `over(null)` lights the first
  // button.
  const over = (into: string | null) => (drag.isOver(into) ? 'bg-accent/20 text-ink' : '')
  return (
    <nav
      aria-label={t('documents.breadcrumb')}
      className="-ml-1 flex min-w-0 flex-1 flex-wrap items-center gap-y-0.5 text-xs text-muted"
      {...drag.targetProps((element) => {
        const step = element.closest<HTMLElement>('[data-step]')?.dataset['step']
        // Undefined must be told apart first: a chevron or a gap belongs to no step, and `step ||
        // null` alone would make a drop there a move to the root.
        return step === undefined ? undefined : step || null
      })}
    >
      <button
        type="button"
        data-step=""
        aria-current={location === 'all' || undefined}
        className={`${look} ${over(null)}`}
        onClick={() => onSelect('all')}
      >
        {t('docSidebar.documents')}
      </button>
      {path.map(({ id, name }) => (
        <span key={id} className="flex min-w-0 items-center">
          <ChevronRight size={12} aria-hidden className="shrink-0 text-faint" />
          <button
            type="button"
            data-step={id}
            aria-current={location === id || undefined}
            className={`${look} ${over(id)}`}
            onClick={() => onSelect(id)}
          >
            {name}
          </button>
        </span>
      ))}
    </nav>
  )
}
