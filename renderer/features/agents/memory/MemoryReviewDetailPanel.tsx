/*
 * Shows one memory in full and lets a person with the right to use AI judge or edit it.
 * `useMemory` loads it and holds the current copy. Every action goes through `useActions`, which
 * runs it, puts the memory that the server returns in place of the old one, and keeps a failure
 * for the retry. Saving an edit first reads the newest state and merges with it, and asks which
 * text stays when somebody else has changed the same words.
 */
import { Check, Pencil, PencilOff, Pin, PinOff, X } from 'lucide-react'
import { useState, type ReactNode } from 'react'
import {
  confirmMemory,
  deprecateMemory,
  getMemory,
  pinMemory,
  resolveMemoryConflict,
  updateMemory,
  type AgentMemory,
} from '../../../api/memory.ts'
import { useOptionalPermissions } from '../../../contexts/permissions.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { PanelHeader } from '../../../shell/panels/PanelHeader.tsx'
import { Badge } from '../../../ui/Badge.tsx'
import { Button } from '../../../ui/Button.tsx'
import { askWhichStays } from '../../../ui/compare/which-stays.ts'
import { changedRecord } from '../../../ui/forms/changed-record.ts'
import { OvertakenError } from '../../../ui/forms/overtaken.ts'
import { mergeRecord } from '../../../ui/forms/shared-record.ts'
import { IconButton } from '../../../ui/IconButton.tsx'
import { PaneFailed, PaneLoading } from '../../../ui/layout/PaneState.tsx'
import { RetryCallout } from '../../../ui/layout/RetryCallout.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import { useMemory } from './memories.ts'
import { MemoryEditFields } from './MemoryEditFields.tsx'
import { MemoryEvidence, MemoryFacts, MemoryRelations } from './MemoryFacts.tsx'
import { trimmed, useMemoryDraft, wordsOf } from './memory-draft.ts'
import { HorizonOfMemory, StatusOfMemory } from './MemoryRow.tsx'
import { sourceOfMemory } from './vocabulary.ts'

interface Props {
  memoryId: string
  orgSlug: string
  wsSlug: string
}

/**
 * Names the action under way, so that the spinner shows on the button that was pressed.
 */
type Action = 'save' | 'confirm' | 'reject' | 'pin' | 'resolve'

/** One action at a time. One that fails can be tried again as it was, with what was typed. */
function useActions(replace: (memory: AgentMemory) => void) {
  const t = useText()
  const [running, setRunning] = useState<Action | null>(null)
  const [failed, setFailed] = useState<{ message: string; again(): void } | null>(null)
  const run = async (action: Action, work: () => Promise<AgentMemory>, onDone?: () => void) => {
    // Drops a second action while one is running, so two answers cannot race to replace the
    // memory.
    if (running) return
    setRunning(action)
    setFailed(null)
    try {
      replace(await work())
      // After `replace`, so that what follows a success already finds the new memory in place. It
      // is skipped when `work` fails.
      onDone?.()
    } catch (error) {
      // Keeps the same work and the same follow-up for the retry. While editing, the callout calls
      // `save` instead, so that the retry sends the draft as it is now and not as it was when the
      // save failed.
      const again = () => void run(action, work, onDone)
      setFailed({ message: safeErrorMessage(error, t('common.error')), again })
    }
    setRunning(null)
  }
  // `forget` removes the failure message without trying again.
  return { running, failed, run, forget: () => setFailed(null) }
}

interface DetailProps extends Omit<Props, 'memoryId'> {
  memory: AgentMemory
  replace(memory: AgentMemory): void
}

function Detail({ memory, orgSlug, wsSlug, replace }: DetailProps) {
  const t = useText()
  // Decides about editing, the action buttons and the settling of contradictions. Without it the
  // panel is for reading alone.
  const mayUse = useOptionalPermissions().can('ai.use')
  const { id, status, pinned } = memory
  // `draft` is null while nobody edits. `base` is what the draft is compared against when saving,
  // to tell the person's own changes from those of others.
  const { draft, base, setDraft, start, stop, saved } = useMemoryDraft(memory)
  /** They know that somebody else has written the same meanwhile. */
  const [isSure, setSure] = useState(false)
  const { running, failed, run, forget } = useActions(replace)
  // The permission is checked along with the draft, so an open draft does not bring up the fields
  // for someone who may no longer edit.
  const isEditing = draft !== null && mayUse
  // True as well when there is no draft, because `undefined` from the optional chain is negated. A
  // title or content of blanks alone blocks saving.
  const isBlank = !draft?.title.trim() || !draft.content.trim()

  // A plain save takes `isMeant` from `isSure`, while the choice to keep one's own text passes
  // true directly, without waiting for a render. The buttons call it as `() => save()`, so that a
  // click event does not end up as `isMeant`.
  const save = (isMeant = isSure) => {
    if (!draft || isBlank) return
    const work = async () => {
      // Read anew on each try, because the copy on screen may be older than what the server holds.
      const newest = await getMemory(orgSlug, wsSlug, id)
      const theirs = trimmed(wordsOf(newest))
      // Nobody edits the tags here: none may also mean that they could not be read.
      const tags = newest.tags?.length ? { tags: newest.tags } : {}
      try {
        // All three sides are trimmed, so blanks at the ends do not count as a change. Say the
        // base title is `Tone`, the draft keeps it but has a new content, and the server now has
        // the title `Voice`: the two edits touch different fields, which is what the merge needs
        // the base for.
        const merged = mergeRecord(trimmed(draft), [trimmed(base)], theirs, isMeant)
        return await updateMemory(orgSlug, wsSlug, id, { ...changedRecord(merged, theirs, newest), ...tags })
      } catch (error) {
        const isOvertaken = error instanceof OvertakenError
        // Set after an overtaken save, so that the next press of save counts as meant. Any other
        // error, such as a lost connection, sets it back to false.
        setSure(isOvertaken)
        const onChoose = (keepsMine: boolean) => {
          // Keeping one's own text saves again with `isMeant` true. Keeping the other one clears
          // the message, ends the editing and shows the newest memory that was read above, without
          // another request.
          if (keepsMine) return save(true)
          forget()
          stop()
          replace(newest)
        }
        if (isOvertaken) askWhichStays({ texts: error.texts, onChoose })
        // Thrown on to `run`, which shows the message and skips the follow-up. Without this the
        // save would count as done, and `replace` would be given undefined.
        throw error
      }
    }
    // Runs after success alone. The consent is taken back, so that the next edit is checked
    // against others' changes again, and `saved` tells the draft that its text has been stored.
    void run('save', work, () => {
      setSure(false)
      saved()
    })
  }
  // One path for both buttons: with `m1` on show and `m2` as its rival, keeping this one sends
  // `m1` as winner and `m2` as loser, and keeping the other swaps them. The answer replaces the
  // memory on show, whichever side has won.
  const settle = (winnerId: string, loserId: string) =>
    void run('resolve', () => resolveMemoryConflict(orgSlug, wsSlug, id, { winnerId, loserId, action: 'supersede' }))
  // The spinner takes the place of the icon on the running action. The other buttons keep theirs,
  // though all are disabled meanwhile.
  const icon = (action: Action, own: ReactNode) => (running === action ? <Spinner /> : own)
  return (
    <div className="grid gap-4">
      <PanelHeader title={memory.title}>
        {mayUse && (
          <IconButton
            icon={isEditing ? <PencilOff /> : <Pencil />}
            label={t(isEditing ? 'common.cancel' : 'common.edit')}
            onClick={() => {
              // Starting and cancelling both clear an earlier failure. Otherwise a message from a
              // failed confirm would stand in the edit view, where its retry would save instead.
              forget()
              if (isEditing) stop()
              else start()
            }}
          />
        )}
      </PanelHeader>
      <div className="flex flex-wrap items-center gap-2">
        <StatusOfMemory status={status} />
        <HorizonOfMemory horizon={memory.horizon} />
        {memory.distilled && <Badge variant="ai">{t('memory.review.learned')}</Badge>}
        {pinned && (
          <Badge>
            <Pin aria-hidden />
            {t('memory.review.pinned')}
          </Badge>
        )}
        <span className="text-xs text-muted">{sourceOfMemory(memory.source)}</span>
      </div>
      {status === 'draft' && <p className="text-xs text-muted">{t('memory.review.draftUsageHint')}</p>}
      {isEditing ? (
        <MemoryEditFields draft={draft} onChange={setDraft} />
      ) : (
        <p className="rounded-lg border border-line bg-elevated p-3 leading-5 wrap-anywhere whitespace-pre-wrap select-text">
          {memory.content ?? memory.value}
        </p>
      )}
      {failed && (
        <RetryCallout isSave onRetry={isEditing ? () => save() : failed.again}>
          {failed.message}
        </RetryCallout>
      )}
      {mayUse && (
        <div className="flex flex-wrap gap-2">
          {isEditing ? (
            <Button disabled={running !== null || isBlank} onClick={() => save()}>
              {icon('save', null)}
              {t('common.save')}
            </Button>
          ) : (
            <>
              <Button
                size="sm"
                disabled={running !== null || status === 'confirmed' || status === 'deprecated'}
                onClick={() => void run('confirm', () => confirmMemory(orgSlug, wsSlug, id))}
              >
                {icon('confirm', <Check size={14} aria-hidden />)}
                {t('memory.review.confirm')}
              </Button>
              <Button
                variant="secondary"
                size="sm"
                disabled={running !== null || status === 'deprecated'}
                onClick={() => void run('reject', () => deprecateMemory(orgSlug, wsSlug, id))}
              >
                {icon('reject', <X size={14} aria-hidden />)}
                {t('memory.review.reject')}
              </Button>
              <Button
                variant="ghost"
                size="sm"
                disabled={running !== null}
                onClick={() => void run('pin', () => pinMemory(orgSlug, wsSlug, id, !pinned))}
              >
                {icon('pin', pinned ? <PinOff size={14} aria-hidden /> : <Pin size={14} aria-hidden />)}
                {t(pinned ? 'memory.review.unpin' : 'memory.review.pin')}
              </Button>
            </>
          )}
        </div>
      )}
      <MemoryFacts memory={memory} />
      <MemoryRelations
        memory={memory}
        isBusy={running !== null}
        {...(mayUse && {
          // Both callbacks are handed over together or not at all, which is what `MemoryRelations`
          // asks for before it draws the buttons.
          onKeepThis: (otherId: string) => settle(id, otherId),
          onKeepOther: (otherId: string) => settle(otherId, id),
        })}
      />
      <MemoryEvidence memory={memory} />
    </div>
  )
}

/** One memory in full, to be judged: confirmed, rejected, pinned, edited, or settled against one that contradicts it. */
export function MemoryReviewDetailPanel({ memoryId, orgSlug, wsSlug }: Props) {
  // The loaded copy and `replace` come from the same hook, so an action's answer shows up here
  // without loading again. A memory that is there is shown even if a later read fails; the error
  // pane is for having none. `Detail` is keyed by the id, so another memory starts with fresh
  // state and takes over no failure or consent from the one before.
  const { memory, error, isLoading, reload, replace } = useMemory(orgSlug, wsSlug, memoryId)
  const t = useText()
  return (
    <div className="relative h-full overflow-y-auto p-5">
      {memory ? (
        <Detail key={memoryId} memory={memory} orgSlug={orgSlug} wsSlug={wsSlug} replace={replace} />
      ) : (
        <>
          <PanelHeader title={t('memory.review.detailTitle')} />
          {isLoading ? (
            <PaneLoading />
          ) : (
            <PaneFailed description={safeErrorMessage(error, t('common.loadingError'))} onRetry={reload} />
          )}
        </>
      )}
    </div>
  )
}
