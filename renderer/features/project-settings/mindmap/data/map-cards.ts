/*
 * Loads the cards of a board's map and the relations of its project, and keeps the cards up to
 * date from window events. An event that carries a card goes through `take`, which either changes
 * that one entry in the list or asks for a refresh of the whole; an event without a card asks for
 * the refresh at once.
 */
import { useQuery } from '@tanstack/react-query'
import { useEffect, useEffectEvent } from 'react'
import { listProjectRelations } from '../../../../api/card-relations.ts'
import { toldCard, type Card } from '../../../../api/cards.ts'
import { listScopeMindmapCards, type MindmapCard } from '../../../../api/scopes.ts'
import { useLiveList } from '../../../../core/live-list.ts'
import { useProjectData } from '../../../projects/public.ts'

export type MapCards = readonly MindmapCard[]

const EVENTS = ['ws:card:created', 'ws:card:updated', 'ws:card:deleted', 'ws:missed'] as const

/** A card as it is by now, at its place in the tree. */
const withCard = (card: Card) => (cards: MapCards) =>
  cards.map((known) =>
    known.id === card.id ? { ...known, ...toldCard(card, known), columnId: known.columnId } : known,
  )

/** The cards of a board with all that hangs below them, as events keep them. */
export function useMapCards(scopeId: string) {
  const { orgSlug, wsSlug, projectId } = useProjectData()
  const at = [orgSlug, wsSlug, projectId] as const
  const queryKey = ['mindmap-cards', ...at, scopeId]
  const { data, error, isFetching } = useQuery({
    queryKey,
    queryFn: (): Promise<MapCards> => listScopeMindmapCards(...at, scopeId),
    refetchOnMount: 'always',
  })
  const list = useLiveList<MapCards>(queryKey)

  const take = (card: Card) => {
    if (card.projectId !== projectId) return
    const known = data?.find(({ id }) => id === card.id)
    // Whatever moves in the tree moves others with it: only the cloud knows where to.
    const isMoved = known ? known.parentTaskId !== card.parentTaskId || card.archived : !card.archived
    // A known card that only got a new title is changed in place; a new parent or archiving
    // refreshes. An unknown card refreshes too, unless it is archived: then nothing happens.
    if (isMoved) list.refresh()
    else if (known) list.change(withCard(card))
  }
  const hear = useEffectEvent((event: WindowEventMap[(typeof EVENTS)[number]]) => {
    if ('detail' in event && 'card' in event.detail) take(event.detail.card)
    else list.refresh()
  })
  useEffect(() => {
    const listening = new AbortController()
    // The controller itself serves as the options: its `signal` is read from it, so one abort
    // takes off all these listeners.
    for (const name of EVENTS) addEventListener(name, (event) => hear(event), listening)
    return () => listening.abort()
  }, [])
  // `isLoading` is true during each later fetch too, when there are cards already.
  return { cards: data, error, isLoading: isFetching, list, take }
}

export function useMapRelations() {
  const { orgSlug, wsSlug, projectId } = useProjectData()
  return useQuery({
    queryKey: ['project-relations', orgSlug, wsSlug, projectId],
    queryFn: () => listProjectRelations(orgSlug, wsSlug, projectId),
    refetchOnMount: 'always',
  })
}
