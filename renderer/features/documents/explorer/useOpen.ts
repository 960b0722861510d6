import { useEffect, useEffectEvent, useState } from 'react'
import { useLocation } from 'react-router'
import { useUpdateSearchParams } from '../../../contexts/url-state.ts'
import type { DocumentLibrary } from '../data/library.ts'
import { isMediaOrArchivedLocation, PLACES, type ExplorerLocation, type Shelf } from '../data/shelf.ts'

const DOCUMENT = 'document'
export const PANELS = 'docPanels'

/** What is open: a place or a folder in the list, and a document, which the address names. */
export function useOpen(library: DocumentLibrary, shelf: Shelf, isNarrow: boolean) {
  const { documents, isLoaded, isFetching, reload, lost } = library
  const asked = new URLSearchParams(useLocation().search).get(DOCUMENT)
  const update = useUpdateSearchParams()
  const [wanted, setLocation] = useState<ExplorerLocation>('all')
  /** Shown though nobody has asked for it; null once somebody has put it away. */
  const [openingId, setOpeningId] = useState<string | null>()
  /** The document of the address whose surroundings are shown, and the one that was chosen in the list. */
  const [followed, setFollowed] = useState<string | null>(null)
  const [own, setOwn] = useState<string | null>(null)
  /** The document of the address of which is said that it isn't here. */
  const [missed, setMissed] = useState<string | null>(null)

  // Its folder may have been deleted meanwhile.
  const isKnown = PLACES.some((place) => place === wanted) || shelf.byId.has(wanted) || !isLoaded
  const location = isKnown ? wanted : 'all'

  const named = documents.find(({ id }) => id === asked)
  const first = shelf.listed('all').documents[0] ?? documents[0]
  /** Somebody else has just put it away: whoever reads or writes there must not go on in another one unawares. */
  const isLost = lost.some(({ id }) => id === openingId)
  const opening = openingId === null || isLost ? undefined : (documents.find(({ id }) => id === openingId) ?? first)
  if (opening && opening.id !== openingId) setOpeningId(opening.id)
  if (asked !== followed && (asked === null || named)) {
    setFollowed(asked)
    // The list goes where the document lies, unless it was chosen there.
    const shown = named ?? opening
    if (shown && (shown !== named || asked !== own)) setLocation(shelf.locationOf(shown, location))
  }
  // It may have been made a moment ago: the list is read once more before anybody is told that it isn't here.
  const isUnknown = asked !== null && !named && isLoaded && !isFetching && missed !== asked
  const lookAgain = useEffectEvent(() => reload().catch(() => {}))
  const giveUp = useEffectEvent((id: string | null) => {
    setMissed(id)
    setLocation((now) => (isMediaOrArchivedLocation(now) ? 'all' : now))
  })
  useEffect(() => {
    if (isUnknown) void lookAgain().then(() => giveUp(asked))
  }, [isUnknown, asked])
  const isMissing = asked === null ? isLost && !isNarrow : !named && missed === asked

  const select = (id: string | null, { replace = false } = {}) => {
    setOwn(id)
    setOpeningId(null)
    if (isMediaOrArchivedLocation(location)) setLocation('all')
    // One step back, whatever lay over it.
    update(
      (query) => {
        query.delete(PANELS)
        if (id) query.set(DOCUMENT, id)
        else query.delete(DOCUMENT)
      },
      { replace },
    )
  }
  return {
    location,
    document: named ?? (asked === null && !isNarrow ? opening : undefined),
    /** The address names a document that isn't here, and no load will bring it. */
    isMissing,
    /** The address names a document that may still come. */
    isComing: asked !== null && !named && !isMissing,
    select,
    /** Shows a document that is there now, unless another one is open. */
    offer: (id: string) => setOpeningId((now) => now ?? id),
    selectLocation(next: ExplorerLocation) {
      setLocation(next)
      const isOwnPane = isMediaOrArchivedLocation(next) || shelf.byId.has(next)
      if (isOwnPane) {
        setOpeningId(null)
        // A step back leads to the document again, and to where it lies.
        setOwn(null)
      }
      update((query) => {
        query.delete(PANELS)
        // One that isn't here may come back from the archive, and opens then.
        if (isOwnPane && named) query.delete(DOCUMENT)
      })
    },
  }
}
export type Open = ReturnType<typeof useOpen>
