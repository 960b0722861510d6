/*
 * Draws the buttons in the header of an open card and carries out archiving and deleting. Each
 * button depends on permissions, project abilities or filled slots. Starting a workflow, like
 * structuring, merely moves the person to another screen through `place`. Archive and delete both
 * run through attempt, which does the work, closes the card and then tells the lists, or reports
 * the error and leaves the card open.
 */
import { Archive, Play, Sparkles, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { deleteCard, updateCard, type Card } from '../../../api/cards.ts'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { usePermissions } from '../../../contexts/permissions.ts'
import { useProjectAbilities } from '../../../contexts/project-abilities.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import type { TextKey } from '../../../core/texts.ts'
import { isFilled } from '../../../shell/Slot.tsx'
import { afterScreen } from '../../../ui/behaviour/focus-heir.ts'
import { ConfirmDialog } from '../../../ui/ConfirmDialog.tsx'
import { IconButton } from '../../../ui/IconButton.tsx'
import { WorkflowButton } from '../sections/WorkflowButton.tsx'
import type { CardProject } from '../data/card-context.ts'
import { takeCardAway } from '../data/take-away.ts'
import { knownGone, noteGone } from '../intro/description-copy.ts'
import type { CardPlace } from './place.ts'
import { getStructureScreen } from './slots.ts'

interface Props {
  card: Card
  project: CardProject
  place: CardPlace
  onSaved(card: Card): void
  onDeleted(cardId: string): void
  onClose(): void
}

/** What can be done with an open card as a whole. */
export function HeaderActions({ card, project, place, onSaved, onDeleted, onClose }: Props) {
  const t = useText()
  const { can } = usePermissions()
  const { editCard, archiveCard, deleteCard: canDelete } = useProjectAbilities()
  const { addNotification } = useNotifications()
  const [isAsked, setAsked] = useState(false)
  // The three leading arguments of the API calls, kept as a tuple so that they can be spread in
  // this order.
  const at = [project.orgSlug, project.wsSlug, project.projectId] as const

  // `work` has to reject for a failure to be noticed; `tell` runs after success alone. Errors end
  // here, so callers can await this without a catch of their own.
  const attempt = async (work: () => Promise<unknown>, fallback: TextKey, tell: () => void) => {
    try {
      await work()
      onClose()
      // The address takes a moment. A card that leaves the lists before would be looked up, and open once more.
      afterScreen(tell)
    } catch (error) {
      addNotification({ type: 'error', message: safeErrorMessage(error, t(fallback)) })
    }
  }
  const archive = () => {
    // Starts as a local copy and is replaced by the server's answer in `store`. The last callback
    // reads the variable when it runs, so onSaved gets the answer and not the copy.
    let archived = { ...card, archived: true }
    const store = async () => {
      archived = await updateCard(...at, card.id, { archived: true })
    }
    return attempt(
      () => takeCardAway(at, card, store),
      'card.error.archive',
      () => {
        onSaved(archived)
        addNotification({ type: 'success', message: t('card.archived', { title: card.title || t('common.untitled') }) })
      },
    )
  }
  // The card is marked as gone before the request starts, so the mark has to be taken back if the
  // request fails.
  const remove = async () => {
    // The news of it may be quicker than the answer.
    noteGone(card.id)
    const work = () =>
      takeCardAway(at, card, () => deleteCard(...at, card.id), 'all').catch((failure) => {
        // The card still exists after a failure, so it must not count as gone. The error is thrown
        // again because attempt would otherwise take the deletion for done, close the card and
        // call onDeleted.
        knownGone.delete(card.id)
        throw failure
      })
    // Comes back after success and failure alike, so the question is closed in both cases; a
    // failure is then told by the notification.
    await attempt(work, 'card.error.delete', () => onDeleted(card.id))
    setAsked(false)
  }
  return (
    <span className="flex items-center">
      {isFilled('cardActivity') && can('pipeline.run') && (
        <IconButton
          icon={<Play />}
          label={t(card.cardAttentionState === 'blocked' ? 'pipelines.launch.openRecovery' : 'pipelines.context.run')}
          onClick={() => {
            // Both calls are needed: the flag is handed to the activity slot, which is in sight
            // only when that screen is shown.
            place.setLaunchOpen(true)
            place.show('activity')
          }}
        />
      )}
      {isFilled('cardStructure') && editCard && can('ai.use') && (
        <IconButton
          icon={
            <span className="relative">
              <Sparkles />
              {!card.description?.trim() && (
                <i aria-hidden className="absolute -top-1 -right-1 size-1.5 rounded-full bg-ai" />
              )}
            </span>
          }
          label={t(card.description?.trim() ? 'card.structure.button' : 'card.structure.incomplete')}
          onClick={() => place.show(getStructureScreen(card.aiStructure))}
        />
      )}
      {can('pipeline.read') && <WorkflowButton card={card} project={project} canEdit={editCard} onSaved={onSaved} />}
      {((archiveCard && !card.archived) || canDelete) && (
        <i aria-hidden className="mx-1 h-4 w-px shrink-0 bg-line-strong" />
      )}
      {archiveCard && !card.archived && (
        <IconButton icon={<Archive />} label={t('cardModal.archiveTooltip')} onClick={() => void archive()} />
      )}
      {canDelete && (
        <IconButton icon={<Trash2 />} label={t('common.delete')} about={card.title} onClick={() => setAsked(true)} />
      )}
      <ConfirmDialog
        danger
        isOpen={isAsked}
        title={t('card.deleteTitle')}
        message={t('card.deleteConfirmMessage')}
        confirmLabel={t('common.delete')}
        onConfirm={remove}
        onCancel={() => setAsked(false)}
      />
    </span>
  )
}
