/*
 * Keeps the archived cards of a project in one cached list per search. Typed text is trimmed, left
 * to settle and then made part of the query key; the pages read for it are folded into a single
 * list with its total. Loading more, restoring and the window events all change that same cache
 * entry through the live list. While a new search is unanswered, the cards at hand are filtered
 * locally.
 */
import { useQuery, useQueryClient } from '@tanstack/react-query'
import { useEffect, useEffectEvent, useState } from 'react'
import { listArchivedCards } from '../../../api/cards.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { useLiveList } from '../../../core/live-list.ts'
import { useSettled } from '../../../ui/behaviour/useSettled.ts'
import { useProjectData } from '../../projects/public.ts'
import { ARCHIVED_CARDS_PAGE_SIZE, matching, nextPage, without, withPage, type Listed } from './listed.ts'

const ARCHIVED_CARDS_SEARCH_DEBOUNCE_MS = 300
const NONE: Listed = { cards: [], total: 0 }

/** The archived cards, as far as somebody has asked for them, and what a search leaves of them. */
export function useArchivedCards() {
  const t = useText()
  const queries = useQueryClient()
  const { orgSlug, wsSlug, projectId, labels } = useProjectData()
  const [typed, setTyped] = useState('')
  const wanted = typed.trim()
  const search = useSettled(wanted, ARCHIVED_CARDS_SEARCH_DEBOUNCE_MS)

  const queryKey = ['archived-cards', orgSlug, wsSlug, projectId, search]
  const read = (page: number) =>
    listArchivedCards(orgSlug, wsSlug, projectId, { page, limit: ARCHIVED_CARDS_PAGE_SIZE, search })
  const { data, error, isFetching, isPlaceholderData, refetch } = useQuery({
    queryKey,
    async queryFn(): Promise<Listed> {
      // As many as are shown: nobody loses their place because somebody else has archived a card.
      const shown = queries.getQueryData<Listed>(queryKey)?.cards.length ?? 0
      // With 120 cards shown and pages of 50, three pages are read; with none shown, still one.
      const count = Math.max(1, Math.ceil(shown / ARCHIVED_CARDS_PAGE_SIZE))
      // If one page fails, the whole read fails. A card that turns up in two pages is kept once by
      // withPage.
      const pages = await Promise.all(Array.from({ length: count }, (_, at) => read(at + 1)))
      return pages.reduce((listed, page) => withPage(listed, page.data, page.total), NONE)
    },
    refetchOnMount: 'always',
    placeholderData: (before) => before,
  })
  const list = useLiveList<Listed>(queryKey)
  const [loadingMore, setLoadingMore] = useState(false)
  // Holds only failures of loading more; those of the query are in `error`. That difference tells
  // `reload` which of the two to repeat.
  const [failure, setFailure] = useState('')
  const loadMore = async () => {
    setLoadingMore(true)
    setFailure('')
    try {
      // With 50 cards loaded this is page 2. After one was restored 49 remain, and page 1 is read
      // again for the card that moved up into it.
      const page = await read(nextPage(data ?? NONE))
      // Added to the list as it is now, since cards may have left it while the page was on its
      // way.
      list.change((now) => withPage(now, page.data, page.total))
    } catch (reason) {
      setFailure(safeErrorMessage(reason, t('archivedCards.loadError')))
    }
    setLoadingMore(false)
  }

  const forget = (cardId: string) => list.change((now) => without(now, cardId))
  const hear = useEffectEvent(({ detail: { card } }: WindowEventMap['ws:card:updated']) => {
    if (card.projectId !== projectId) return
    if (card.archived) list.refresh()
    else forget(card.id)
  })
  const drop = useEffectEvent(({ detail }: WindowEventMap['ws:card:deleted']) => forget(detail.cardId))
  const look = useEffectEvent(() => list.refresh())
  // The handlers are effect events and see the current project and search, so listening once is
  // enough. Aborting the one signal removes all three listeners.
  useEffect(() => {
    const listening = new AbortController()
    addEventListener('ws:card:updated', (event) => hear(event), listening)
    addEventListener('ws:card:deleted', (event) => drop(event), listening)
    addEventListener('ws:missed', () => look(), listening)
    return () => listening.abort()
  }, [])

  // False both while the typed text has yet to settle and while the previous search's cards stand
  // in for the new ones. Loading more is not offered then, as it would continue the wrong list.
  const isAnswered = wanted === search && !isPlaceholderData
  return {
    typed,
    setTyped(next: string) {
      setFailure('')
      setTyped(next)
    },
    total: data?.total ?? 0,
    // The cloud finds more than the loaded cards say: they are filtered here until it has answered.
    cards: data && (isAnswered ? data.cards : matching(data.cards, labels, typed)),
    isLoading: isFetching,
    error: failure || (error ? safeErrorMessage(error, t('archivedCards.loadError')) : ''),
    /** Tries again what failed last. */
    reload: failure ? loadMore : refetch,
    isLoadingMore: loadingMore,
    loadMore: data && isAnswered && data.cards.length < data.total ? loadMore : undefined,
    forget,
  }
}
