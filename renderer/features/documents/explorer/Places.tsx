/*
 * Draws the fixed places as a toolbar of toggle buttons and reports the one chosen. Which is
 * pressed follows from location alone, so the caller must pass the new location back for a click
 * to show. oneStopBox is spread first, so the attributes written after it win.
 */
import { Archive, Clock3, FileQuestion, Files, Images, UsersRound, type LucideIcon } from 'lucide-react'
import { useText } from '../../../core/i18n.ts'
import type { TextKey } from '../../../core/texts.ts'
import { oneStopBox } from '../../../ui/behaviour/roving.ts'
import { PLACES, type ExplorerLocation } from '../data/shelf.ts'

/**
 * Keyed by the members of PLACES, so a place added there without a label and icon fails the type
 * check. The order on screen comes from PLACES, not from here.
 */
const LOOKS: Record<(typeof PLACES)[number], readonly [label: TextKey, Icon: LucideIcon]> = {
  all: ['docSidebar.allDocuments', Files],
  recent: ['docSidebar.recent', Clock3],
  shared: ['docSidebar.sharedWithMe', UsersRound],
  unfiled: ['docSidebar.unfiled', FileQuestion],
  media: ['docSidebar.mediaLibrary', Images],
  archived: ['docSidebar.archived', Archive],
}

interface Props {
  location: ExplorerLocation
  onSelect(location: ExplorerLocation): void
}

/** Where to look: beside the list where it is wide, else above it. */
export function Places({ location, onSelect }: Props) {
  const t = useText()
  return (
    <div
      {...oneStopBox}
      role="toolbar"
      aria-label={t('docSidebar.locationNavAria')}
      className="grid shrink-0 grid-cols-2 gap-0.5 border-b border-line p-2 @lg:w-42 @lg:grid-cols-1 @lg:content-start @lg:border-r @lg:border-b-0"
    >
      {PLACES.map((place) => {
        // A location can also be a folder id; it then equals no place, and no button is pressed.
        const [label, Icon] = LOOKS[place]
        return (
          <button
            key={place}
            type="button"
            aria-pressed={place === location}
            onClick={() => onSelect(place)}
            className="flex h-7 min-w-0 items-center gap-2 rounded-md px-2 text-left text-muted transition hover:bg-hover hover:text-ink aria-pressed:bg-press aria-pressed:text-ink @lg:h-8"
          >
            <Icon size={14} aria-hidden className="shrink-0" />
            <span className="truncate">{t(label)}</span>
          </button>
        )
      })}
    </div>
  )
}
