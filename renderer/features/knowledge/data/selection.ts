import { useEffect, useEffectEvent, useState } from 'react'
import type { Document } from '../../../api/documents.ts'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { useOpened } from '../../../contexts/url-state.ts'
import { useText } from '../../../core/i18n.ts'
import type { DocumentLibrary } from '../../documents/public.ts'

/**
 * The open document: the one that the address names, else the first one where there is room beside the list. An address
 * without a name stays as it is, so that one step back leads away from the page.
 */
export function useSelection({ documents, isLoaded, isFetching, reload }: DocumentLibrary, isNarrow: boolean) {
  const { value: asked, open, close } = useOpened('document')
  const [first] = documents
  /** What came first when the page opened: nobody's new document takes its place. */
  const [openingId, setOpeningId] = useState(first?.id)
  const opening = documents.find(({ id }) => id === openingId) ?? first
  if (opening?.id !== openingId) setOpeningId(opening?.id)

  const named = documents.find(({ id }) => id === asked)
  /** The last one that was here, or for whose sake the list was read once more: it may have been made a moment ago. */
  const [settled, setSettled] = useState<string | null>(null)
  if (named && settled !== asked) setSettled(asked)
  const isUnknown = isLoaded && asked !== null && !named && !isFetching && settled !== asked
  const lookAgain = useEffectEvent(() => reload().catch(() => {}))
  useEffect(() => {
    if (isUnknown) void lookAgain().then(() => setSettled(asked))
  }, [isUnknown, asked])
  const isComing = asked !== null && (isFetching || isUnknown)
  const rest = isNarrow || isComing ? undefined : asked === null ? opening : first

  // A load that failed says nothing about what the address names.
  const isWrong = isLoaded && asked !== null && !named && !isComing
  const mend = useEffectEvent(() => close(asked, rest?.id))
  useEffect(() => {
    if (isWrong) mend()
  }, [isWrong])
  return { current: named ?? rest, select: (id: string | null) => (id ? open(id) : close()) }
}

/** Another one, or the list, takes the place of the open document when somebody else puts that away: its reader has to know. */
export function useLossTold(current: Document | undefined, lost: readonly Document[]) {
  const t = useText()
  const { addNotification } = useNotifications()
  const tell = useEffectEvent((left: string | undefined) => {
    const gone = lost.find((document) => document.id === left)
    if (!gone) return
    const title = gone.title || t('knowledge.untitled')
    addNotification({ type: 'info', message: t('knowledge.goneMeanwhile', { title }) })
  })
  const id = current?.id
  useEffect(() => () => tell(id), [id])
}
