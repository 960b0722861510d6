/*
 * Opens a card when only its ids are known. The project is loaded first and its list searched; a
 * card that isn't in it is looked up among all cards, archived ones included. What is found goes
 * to CardDetailHost, and until then the host gets the id as loading. If loading fails or the card
 * doesn't exist, the panel closes with a notification.
 */
import { useQuery } from '@tanstack/react-query'
import { useEffect, useEffectEvent } from 'react'
import { listCards } from '../../../api/cards.ts'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { useProjectAroundCard } from '../../projects/public.ts'
import { knownGone, rescueWords } from '../intro/description-copy.ts'
import CardDetailHost from './CardDetailHost.tsx'

interface Props {
  open: boolean
  orgSlug: string
  wsSlug: string
  projectId: string
  cardId: string
  /** The screen on which it opens, in the words of the address. */
  initialPanel?: string | null
  initialAttentionId?: string | null
  onClose(): void
}

/** Subtasks and archived cards stand in no list of their project: they are looked up. */
function useLookedUpCard({ orgSlug, wsSlug, projectId, cardId }: Props, isMissing: boolean) {
  return useQuery({
    queryKey: ['looked-up-card', orgSlug, wsSlug, projectId, cardId],
    // Null stands for "not found", since a query must not return undefined. That lets a finished
    // search without a result be told from one that is still running.
    queryFn: async () =>
      (await listCards(orgSlug, wsSlug, projectId, { archived: 'all' })).find(({ id }) => id === cardId) ?? null,
    enabled: isMissing,
    gcTime: 0,
  })
}

/** Opens a card over a screen that doesn't have its project. */
export default function RemoteCardPanel(props: Props) {
  const { open, orgSlug, wsSlug, projectId, cardId, onClose } = props
  const t = useText()
  const { addNotification } = useNotifications()
  const id = { orgSlug, wsSlug, projectId: open ? projectId : '' }
  const { project, error, cardSaved, cardDeleted } = useProjectAroundCard(id)
  const listed = project?.cards.find((card) => card.id === cardId)
  // Waits for the project, because before that it isn't known whether the list has the card.
  const lookedUp = useLookedUpCard(props, open && project !== null && !listed)
  const card = listed ?? lookedUp.data ?? null

  const failure = error ?? lookedUp.error
  // Gone means that the search has succeeded and found nothing; a failed search is an error
  // instead.
  const isGone = !card && lookedUp.isSuccess
  const giveUp = useEffectEvent(async () => {
    onClose()
    // A failure says nothing about the card, so the error is shown and no words are rescued.
    if (!isGone) return addNotification({ type: 'error', message: safeErrorMessage(failure, t('common.error')) })
    if (!knownGone.has(cardId)) addNotification(await rescueWords(cardId))
  })
  // A boolean, so the effect below runs when the state flips and not again on each render that
  // follows.
  const isOver = open && (failure !== null || isGone)
  useEffect(() => {
    if (isOver) void giveUp()
  }, [isOver])

  // Stands in with empty lists until the project has arrived, so the host can be drawn at once.
  const known = project ?? { orgSlug, wsSlug, projectId, cards: [], members: [], labels: [], customFields: [] }
  return (
    <CardDetailHost
      card={open ? card : null}
      loadingId={open && !isOver ? cardId : undefined}
      project={{ ...known, scopeId: null }}
      panel={props.initialPanel ?? null}
      attentionId={props.initialAttentionId ?? null}
      onClose={onClose}
      onSaved={cardSaved}
      onDeleted={cardDeleted}
    />
  )
}
