/*
 * Shows one comment with its messages and the controls to answer it, and for admins to set its
 * status and priority. The item and its loading come from useConversation; changes go through its
 * act, which also provides the busy state that locks the controls. What is being written and
 * whether the view follows new messages are held here, because the header, the message list and
 * the reply form share them. Choosing the resolved status sends nothing itself but prepares an
 * answer that resolves.
 */
import { ArrowLeft } from 'lucide-react'
import { useEffect, useRef, useState } from 'react'
import {
  FEEDBACK_PRIORITIES,
  FEEDBACK_STATUSES,
  setFeedbackEmailUpdates,
  updateFeedback,
  type FeedbackItem,
} from '../../../api/feedback-talk.ts'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { IconButton } from '../../../ui/IconButton.tsx'
import { changeOnce } from '../../../ui/forms/change-once.ts'
import { makeOnce } from '../../../ui/forms/made-once.ts'
import { PaneFailed, PaneLoading } from '../../../ui/layout/PaneState.tsx'
import { SelectField } from '../../../ui/select/SelectField.tsx'
import { CheckLine } from '../CheckLine.tsx'
import { ContextDetails } from '../ContextDetails.tsx'
import { authorOf } from '../FeedbackRow.tsx'
import { FeedbackStatusBadge, FeedbackTime, priorityName, statusName } from '../marks.tsx'
import { useConversation } from './data.ts'
import { Messages } from './Messages.tsx'
import { ReplyForm, type Writing } from './ReplyForm.tsx'

interface Props {
  id: string
  admin: boolean
  /** The list has no room beside it. */
  isNarrow: boolean
  onBack(): void
}

/** What a newer cloud has chosen stands among the choices too. */
const choices = (known: readonly string[], current: string, nameOf: (value: string) => string) =>
  [...new Set([...known, current])].map((value) => ({ value, label: nameOf(value) }))

function Heading({ item, admin }: { item: FeedbackItem; admin: boolean }) {
  const t = useText()
  return (
    <div className="min-w-0 flex-1">
      <h2 className="truncate text-base leading-5 font-semibold">
        {admin ? authorOf(item) : t('feedback.yourComment')}
      </h2>
      <p className="flex flex-wrap gap-x-2 text-xs leading-4.5 text-muted">
        {admin && <span className="truncate select-text">{item.user.email}</span>}
        <FeedbackTime time={item.createdAt} className="text-faint" />
      </p>
    </div>
  )
}

/** The list has gone with the row that had the focus: the keyboard goes on here. */
function BackButton({ onBack }: { onBack(): void }) {
  const t = useText()
  const button = useRef<HTMLButtonElement>(null)
  useEffect(() => {
    // The body is the active element once the focused one has been removed. If the focus stands
    // anywhere else, it is left there.
    if (document.activeElement === document.body) button.current?.focus()
  }, [])
  return <IconButton ref={button} icon={<ArrowLeft />} label={t('feedback.back')} tooltip={false} onClick={onBack} />
}

/** One comment, what was said about it, and where more can be said. */
export function FeedbackConversation({ id, admin, isNarrow, onBack }: Props) {
  const t = useText()
  const conversation = useConversation(id, admin)
  // Held here and not in the reply form, because the status field sets it too.
  const [writing, setWriting] = useState<Writing>({ mode: 'reply', resolves: false })
  const field = useRef<HTMLTextAreaElement>(null)
  // Messages writes this while scrolling and ReplyForm after sending. As a ref it changes without
  // rendering everything again at each scroll step. It begins as true, so a conversation opens at
  // its newest message.
  const followsRef = useRef(true)
  const { item, error, isFetching, isBusy, act, read } = conversation

  if (!item) {
    // A retry after a failure shows the loading state and not the old error, since isFetching is
    // asked first. Once an item is there, neither state replaces it, and a later error appears in
    // the reply form.
    if (isFetching || !error) return <PaneLoading rows={4} label={t('feedback.loading')} />
    return (
      <div className="flex flex-1 flex-col items-center pb-10">
        <PaneFailed description={error} onRetry={conversation.reload} />
        <Button variant="ghost" size="sm" onClick={onBack}>
          <ArrowLeft size={14} aria-hidden />
          {t('feedback.back')}
        </Button>
      </div>
    )
  }

  // Sends one change, either of status or of priority. The item's version is part of the list
  // given to makeOnce, so the same choice made on a later version gives a different list. The item
  // passed to updateFeedback is the one on screen when the choice was made.
  const update = (changes: { status: string } | { priority: string }) =>
    void act(() =>
      changeOnce(
        () =>
          makeOnce(['feedback change', id, item.version, changes], (requestKey) =>
            updateFeedback(item, changes, requestKey),
          ),
        {
          read,
          // Tells from a newly read item whether the change has taken hold, looking only at the
          // field that was to change.
          isDone: (now) => ('status' in changes ? now.status === changes.status : now.priority === changes.priority),
          // Compares the status even when the priority was to change. If the screen showed another
          // status and the item now read says 'resolved', the text names that one; an unchanged
          // status gives undefined.
          overtakenBy: (now) =>
            now.status === item.status ? undefined : t('feedback.decidedMeanwhile', { status: statusName(now.status) }),
        },
      ),
    )
  // An item without a priority is shown as 'normal', and choosing 'normal' for it then sends
  // nothing.
  const { status, priority = 'normal' } = item
  return (
    <>
      <header className="flex min-h-14 shrink-0 items-center gap-3 border-b border-line px-4 py-2.5">
        {isNarrow && <BackButton onBack={onBack} />}
        <Heading item={item} admin={admin} />
        <FeedbackStatusBadge status={status} />
      </header>
      {admin && (
        <div className="flex shrink-0 flex-wrap gap-2 border-b border-line px-4 py-2">
          <SelectField
            ariaLabel={t('feedback.statusLabel')}
            value={status}
            options={choices(FEEDBACK_STATUSES, status, statusName)}
            disabled={isBusy}
            triggerClassName="quillon-input quillon-input-compact"
            className="w-44"
            onChange={(next) => {
              if (next === status) return
              // Any status but 'resolved' is sent at once. For 'resolved' the field goes on
              // showing the old status, because its value comes from the item, until an answer has
              // been sent that resolves.
              if (next !== 'resolved') return update({ status: next })
              // Nobody's comment is closed without a word.
              setWriting({ mode: 'reply', resolves: true })
              // Waits a frame, so that the form has changed to an answer before its field gets the
              // focus.
              requestAnimationFrame(() => field.current?.focus())
            }}
          />
          <SelectField
            ariaLabel={t('feedback.priorityLabel')}
            value={priority}
            options={choices(FEEDBACK_PRIORITIES, priority, priorityName)}
            disabled={isBusy}
            triggerClassName="quillon-input quillon-input-compact"
            className="w-36"
            onChange={(next) => {
              // Choosing the value that is already set makes no request.
              if (next !== priority) update({ priority: next })
            }}
          />
        </div>
      )}
      {item.context && (
        <div className="max-h-1/3 shrink-0 overflow-y-auto border-b border-line px-4 [&>div]:border-t-0">
          <ContextDetails context={item.context} withLanguage />
        </div>
      )}
      <Messages
        item={item}
        followsRef={followsRef}
        isLoadingOlder={conversation.isLoadingOlder}
        onOlder={() => void conversation.loadOlder()}
      />
      <ReplyForm
        id={id}
        admin={admin}
        conversation={conversation}
        writing={writing}
        onWriting={setWriting}
        field={field}
        followsRef={followsRef}
      />
      {!admin && (
        <div className="shrink-0 px-4 pb-3">
          <CheckLine
            label={t('feedback.emailUpdates')}
            checked={item.emailUpdates}
            isBusy={isBusy}
            onChange={(next) =>
              void act(() =>
                changeOnce(() => setFeedbackEmailUpdates(id, next), {
                  read,
                  // Asks for the wanted value and not for a mere change: if the setting already
                  // equals next, the wish is fulfilled.
                  isDone: (now) => now.emailUpdates === next,
                }),
              )
            }
          />
        </div>
      )}
    </>
  )
}
