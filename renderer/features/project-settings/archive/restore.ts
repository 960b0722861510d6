/*
 * Restores a card in two steps: it is unarchived on the server, then given a place on the open
 * board unless it is a subtask. Only when both have gone through does the card leave the archive
 * list and reach cardSaved. If the second step fails the first is undone, so the order of the
 * calls matters.
 */
import { useState } from 'react'
import { updateCard, type Card } from '../../../api/cards.ts'
import { addScopeTask } from '../../../api/scopes.ts'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { useProjectAbilities } from '../../../contexts/project-abilities.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { warnOnFailure } from '../../../core/warnings.ts'
import { useBusyIds } from '../../../ui/behaviour/useBusyIds.ts'
import { changeOnce } from '../../../ui/forms/change-once.ts'
import {
  useBoardWork,
  useCardOperations,
  useProjectData,
  useProjectPlace,
  useScopeData,
} from '../../projects/public.ts'

/** Brings archived cards back: onto the open board, or a subtask to its parent. */
export function useRestore(onRestored: (cardId: string) => void) {
  const t = useText()
  const { addNotification } = useNotifications()
  const { archiveCard } = useProjectAbilities()
  const { orgSlug, wsSlug, projectId } = useProjectData()
  const { scope } = useProjectPlace()
  const { columns } = useScopeData()
  const { cardSaved } = useCardOperations()
  const { readPlaces } = useBoardWork()
  const busy = useBusyIds()
  const [notice, setNotice] = useState('')
  const at = [orgSlug, wsSlug, projectId] as const

  const place = async ({ id, columnId }: Card) => {
    // Falls back to the first column when the card's own is not on this board.
    const column = columns.find((known) => known.id === columnId) ?? columns[0]
    if (!scope || !column) return
    const places = await readPlaces(scope.id)
    // A card that already has a place keeps it; adding it again is skipped.
    if (places.some(({ taskId }) => taskId === id)) return
    await addScopeTask(...at, scope.id, id, column.id)
    await readPlaces(scope.id)
  }
  const restore = async ({ id, title }: Card) => {
    setNotice('')
    let restored: Card
    try {
      const send = () => updateCard(...at, id, { archived: false })
      // Sent once more it changes nothing, and tells how the card is.
      restored = await changeOnce(send, { read: send, isDone: () => true })
    } catch (failure) {
      const message = safeErrorMessage(failure, t('archivedCards.restoreError'))
      setNotice(message)
      addNotification({ type: 'error', message })
      // Leaves before onRestored, so the row stays and can be tried again.
      return
    }
    // Judged by the server's answer, not by the listed card, which may be older.
    const isSubtask = Boolean(restored.parentTaskId)
    try {
      if (!isSubtask) await place(restored)
    } catch (failure) {
      console.warn('[ArchivedCardsPanel] restored card placement failed', failure)
      // Archived again so that the card does not end up active without a place. Should this fail
      // as well, it is only logged, and the user still gets the warning below.
      await updateCard(...at, id, { archived: true }).catch(
        warnOnFailure('[ArchivedCardsPanel] restored card rollback failed'),
      )
      const message = t('archivedCards.restorePlacementWarning')
      setNotice(message)
      addNotification({ type: 'warning', message })
      return
    }
    onRestored(id)
    cardSaved(restored)
    addNotification({
      type: 'success',
      message: t(isSubtask ? 'archivedCards.restoredSubtask' : 'archivedCards.restored', {
        title: title || t('common.untitled'),
      }),
    })
  }
  // Busy state is kept by card id, so one row can wait while others stay usable. Without the
  // archiveCard ability `restore` is undefined.
  return {
    notice,
    isRestoring: busy.isBusy,
    restore: archiveCard ? (card: Card) => busy.during(card.id, () => restore(card)) : undefined,
  }
}
