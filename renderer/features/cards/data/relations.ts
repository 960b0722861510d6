/*
 * Reads a card's relations and changes them, with the cached list as the shared state. Adding and
 * removing both go through one helper, which lets a single change run at a time, keeps the words
 * for what goes on, and turns errors into a message. After a success the cached list is changed
 * directly and the page is told, so that others can follow. An update of this card or missed news
 * refreshes the list.
 */
import { useQuery } from '@tanstack/react-query'
import { useEffect, useEffectEvent, useState } from 'react'
import {
  createCardRelation,
  deleteCardRelation,
  listCardRelations,
  type CardRelation,
  type CardRelationType,
} from '../../../api/card-relations.ts'
import { tellPage } from '../../../api/page-events.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { text } from '../../../core/i18n.ts'
import { useLiveList } from '../../../core/live-list.ts'
import type { TextKey } from '../../../core/texts.ts'
import { useErrorLine } from '../../../ui/behaviour/useErrorLine.ts'
import { newestIn, removeOnce } from '../../../ui/forms/change-once.ts'
import { makeOnce } from '../../../ui/forms/made-once.ts'
import type { CardProject } from './card-context.ts'
import { relationsOf, withoutRelation, type SeenRelation } from '../logic/relations.ts'
import { cardKeys } from './card-keys.ts'
import { useMissed } from './missed.ts'

/**
 * A constant, so that missing data gives the same empty array at each render.
 */
const NONE: readonly CardRelation[] = []

/** The cards that a card is tied to, and the ways to change that: one at a time. */
export function useCardRelations(project: CardProject, cardId: string) {
  const { orgSlug, wsSlug, projectId } = project
  const queryKey = cardKeys(project, cardId).relations
  const { data, isLoading, isFetching, error } = useQuery({
    queryKey,
    queryFn: (): Promise<readonly CardRelation[]> => listCardRelations(orgSlug, wsSlug, projectId, cardId),
  })
  const list = useLiveList<readonly CardRelation[]>(queryKey)
  const [busy, setBusy] = useState<TextKey | null>(null)
  const { message: failure, show: tell } = useErrorLine()

  useMissed(list.refresh)
  const hear = useEffectEvent(({ detail }: WindowEventMap['ws:card:updated']) => {
    // News of other cards is ignored, even when they are tied to this one.
    if (detail.card.id === cardId) list.refresh()
  })
  useEffect(() => {
    const listening = new AbortController()
    addEventListener('ws:card:updated', (event) => hear(event), listening)
    return () => listening.abort()
  }, [])

  /** True when it was done; otherwise it has been told why not. */
  const attempt = async (work: () => Promise<void>, saying: TextKey, fallback: TextKey) => {
    // A call during another change does nothing and gives false, with no message of its own.
    if (busy) return false
    setBusy(saying)
    tell(null)
    let isDone = false
    try {
      await work()
      isDone = true
    } catch (problem) {
      tell(safeErrorMessage(problem, text(fallback)))
    }
    // Reached after a failure too, because the catch above doesn't throw again; otherwise the next
    // change would be turned down.
    setBusy(null)
    return isDone
  }
  const tellBoard = () => tellPage('quillon-card-dependencies-changed', { projectId })
  return {
    relations: relationsOf(cardId, data ?? NONE),
    isLoading,
    isFetching,
    error: error && safeErrorMessage(error, text('api.cardRelations.fetchError')),
    reload: list.reload,
    /** What goes on, in words. */
    busy,
    failure,
    add: (toCardId: string, type: CardRelationType) =>
      attempt(
        async () => {
          const at = [orgSlug, wsSlug, projectId, cardId] as const
          // The key names both cards and the type, so the same pair with another type is a
          // separate piece of work.
          const relation = await makeOnce(
            ['relation', ...at, toCardId, type],
            () => createCardRelation(...at, { toCardId, type }),
            {
              known: data,
              list: () => listCardRelations(...at),
              // The other card may stand at either end. For card a and a new tie to b, both a to b
              // and b to a match, as long as the type is the same.
              isIt: (one) => one.type === type && [one.fromCardId, one.toCardId].includes(toCardId),
            },
          )
          // The relation may be in the list already, so its id is taken out before it is added at
          // the end.
          list.change((all) => [...all.filter(({ id }) => id !== relation.id), relation])
          // Comes last, so a failed change never tells the page of anything.
          tellBoard()
        },
        'common.adding',
        'api.cardRelations.createError',
      ),
    remove: (relation: SeenRelation) =>
      attempt(
        async () => {
          // Must succeed before the list changes: an error leaves through `attempt`, and the
          // relation stays visible.
          await removeOnce(
            relation.id,
            () => deleteCardRelation(orgSlug, wsSlug, projectId, relation.id),
            newestIn(list, () => listCardRelations(orgSlug, wsSlug, projectId, cardId)),
          )
          list.change(withoutRelation(cardId, relation))
          tellBoard()
        },
        'common.removing',
        'api.cardRelations.deleteError',
      ),
  }
}
