/*
 * Lists the subtasks of the open card with their progress, and lets somebody add, tick off and
 * delete them as far as the project's abilities allow. New titles go through an outbox, whose
 * unsent entries are shown below the list, while ticks and deletions run through attempt, which
 * puts a failure into the error line. What the server has accepted is written into the list from
 * useSubtasks with list.change, and the rows and the count of finished ones are derived from it.
 */
import { useState } from 'react'
import { deleteSubtask, listCardSubtasks, updateCard, type Subtask } from '../../../api/cards.ts'
import { useProjectAbilities } from '../../../contexts/project-abilities.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import type { TextKey } from '../../../core/texts.ts'
import { useErrorLine } from '../../../ui/behaviour/useErrorLine.ts'
import { ConfirmDialog } from '../../../ui/ConfirmDialog.tsx'
import { RetryCallout } from '../../../ui/layout/RetryCallout.tsx'
import { PaneLoading } from '../../../ui/layout/PaneState.tsx'
import { changeOnce, newestIn, removeOnce } from '../../../ui/forms/change-once.ts'
import { isThere } from '../../../ui/forms/made-once.ts'
import { UnsentEntries } from '../../../ui/forms/UnsentEntries.tsx'
import { useOutbox } from '../../../ui/forms/useOutbox.ts'
import { useSessionDraft } from '../../../ui/forms/useSessionDraft.ts'
import { ProgressBar } from '../../../ui/ProgressBar.tsx'
import sendSubtask, { type SubtaskPlace } from '../data/send-subtask.ts'
import { takeSubtask, useSubtasks } from '../data/subtasks.ts'
import { keptUntilStored, patchOf } from '../data/unsent-changes.ts'
import { useCardDetail } from '../data/card-context.ts'
import { NewEntry } from './NewEntry.tsx'
import { SubtaskRow } from './SubtaskRow.tsx'

/** The cards into which a card is divided. */
export function SubtaskList() {
  const t = useText()
  const { card, project } = useCardDetail()
  const { createCard, editCard, deleteCard } = useProjectAbilities()
  const { subtasks, isKnown, isLoading, error, list } = useSubtasks(project, card.id)
  // The card's id is part of the key, so that text typed for one card does not turn up below
  // another.
  const [typed, setTyped] = useSessionDraft(`new-subtask:${card.id}`)
  const { message: failure, show: tell } = useErrorLine()
  // The subtask whose deletion waits for a confirmation; null keeps the dialog closed.
  const [asked, setAsked] = useState<Subtask | null>(null)
  const at = [project.orgSlug, project.wsSlug, project.projectId] as const
  // Handed to changeOnce and removeOnce as their way to look up the card's subtasks.
  const read = newestIn(list, () => listCardSubtasks(...at, card.id))

  // Ends a failure of the work as text in the error line and does not pass it on, so toggle's
  // promise can be discarded. The line is emptied first, so that the message of an earlier attempt
  // does not outlive a successful one.
  const attempt = async (work: () => Promise<unknown>, fallback: TextKey) => {
    tell(null)
    try {
      await work()
    } catch (problem) {
      tell(safeErrorMessage(problem, t(fallback)))
    }
  }
  // Sends the queued titles and puts each created subtask into the list. The subtasks are handed
  // along only when isKnown is true: undefined keeps "not known" apart from a list that really is
  // empty.
  const unsent = useOutbox<string, SubtaskPlace>(
    `new-subtask:${card.id}`,
    [...at, card.id],
    async (entry) => list.change(takeSubtask(card.id, await sendSubtask(entry, isKnown ? subtasks : undefined))),
    'api.cards.createSubtaskError',
    { isEmpty: typed === '', write: setTyped },
  )
  // Queues the trimmed title and empties the line at once, without waiting for the request: ' Test
  // ' is queued as 'Test', and blanks alone add nothing.
  const create = () => {
    if (!typed.trim()) return
    unsent.add(typed.trim())
    setTyped('')
  }
  const toggle = (subtask: Subtask) => {
    // Any status other than done becomes done, and done becomes open. Ticking twice therefore ends
    // at open, even if the subtask had another status before.
    const patch = { status: subtask.status === 'done' ? 'open' : 'done' } as const
    const change = patchOf(subtask.id, subtask, patch)
    const store = async () => list.change(takeSubtask(card.id, await updateCard(...at, subtask.id, patch)))
    // Tells from a list whether the change has arrived: the subtask with this id has to carry the
    // wanted status. The id alone would not do, as the subtask was there before.
    const isDone = (all: readonly Subtask[]) =>
      all.some(({ id, status }) => id === subtask.id && status === patch.status)
    return attempt(
      () => keptUntilStored(project.projectId, change, () => changeOnce(store, { read, isDone })),
      'api.cards.updateError',
    )
  }
  const remove = async ({ id }: Subtask) => {
    await attempt(async () => {
      // Awaited before the list is changed, so a rejection skips the filter below and the row
      // stays.
      await removeOnce(id, () => deleteSubtask(...at, id), read)
      list.change((all) => all.filter((subtask) => subtask.id !== id))
    }, 'api.cards.deleteSubtaskError')
    // Reached after a failure too, since attempt has caught it: the dialog closes either way and
    // the message stands in the error line above the list.
    setAsked(null)
  }

  // Has to stay below the hooks, which React needs in the same number and order on each render,
  // loading or not.
  if (isLoading) return <PaneLoading rows={3} />
  const done = subtasks.filter(({ status }) => status === 'done').length
  return (
    <div className="grid gap-2">
      {(failure ?? error) && (
        <RetryCallout onRetry={failure ? undefined : list.reload}>{failure ?? error}</RetryCallout>
      )}
      {subtasks.length > 0 && (
        <>
          <ProgressBar done={done} total={subtasks.length} />
          <ul className="grid">
            {subtasks.map((subtask) => (
              <SubtaskRow
                key={subtask.id}
                subtask={subtask}
                onToggle={editCard ? () => void toggle(subtask) : undefined}
                onDelete={deleteCard ? () => setAsked(subtask) : undefined}
              />
            ))}
          </ul>
        </>
      )}
      <UnsentEntries
        entries={unsent.entries.filter((entry) => !isThere(entry, subtasks, (one) => one.title === entry.input))}
        onRetry={unsent.retry}
        onDrop={unsent.drop}
      />
      {createCard ? (
        <NewEntry
          label={t('subtask.addPlaceholder')}
          value={typed}
          onChange={(text) => {
            // Called for changes that come from the line, not when create empties it.
            unsent.noteTyped(text)
            setTyped(text)
          }}
          onAdd={create}
          autocomplete={{
            fieldName: 'subtask.title',
            projectId: project.projectId,
            parentTaskId: card.id,
            ...(project.scopeId && { scopeId: project.scopeId }),
          }}
        />
      ) : (
        subtasks.length === 0 && !error && <p className="text-faint">{t('common.noItems')}</p>
      )}
      {unsent.error && (
        <p role="alert" className="text-xs text-error">
          {unsent.error}
        </p>
      )}
      <ConfirmDialog
        danger
        isOpen={asked !== null}
        title={t('subtask.deleteConfirmTitle')}
        message={t('subtask.deleteConfirmMessage', { title: asked?.title ?? '' })}
        confirmLabel={t('common.delete')}
        onConfirm={() => asked && remove(asked)}
        onCancel={() => setAsked(null)}
      />
    </div>
  )
}
