/*
 * Writes the next message of a conversation, an answer or an internal note. Each kind has its own
 * session draft, so changing between them loses neither text. Sending goes through the
 * conversation's act; only after success is the draft handed back as taken and the wish to resolve
 * cleared, while a failure leaves the text for another try. The mode, the wish to resolve and the
 * field's ref belong to the parent, which changes them as well.
 */
import { SendHorizontal } from 'lucide-react'
import { useRef, type Dispatch, type RefObject, type SetStateAction } from 'react'
import { postFeedbackMessage } from '../../../api/feedback-talk.ts'
import { useText } from '../../../core/i18n.ts'
import { useToastsAbove } from '../../../ui/behaviour/toasts-above.ts'
import { Button } from '../../../ui/Button.tsx'
import { ChoiceButtons } from '../../../ui/ChoiceButtons.tsx'
import { makeOnce } from '../../../ui/forms/made-once.ts'
import { useSessionDraft } from '../../../ui/forms/useSessionDraft.ts'
import { Spinner } from '../../../ui/Spinner.tsx'
import { Textarea } from '../../../ui/Textarea.tsx'
import { CheckLine } from '../CheckLine.tsx'
import type { Conversation } from './data.ts'

/** What the next message is: an answer, which may close the matter, or a note for the team alone. */
export interface Writing {
  mode: 'reply' | 'note'
  /**
   * Only an answer can resolve. Going over to a note sets this to false, and coming back does not
   * restore it.
   */
  resolves: boolean
}

interface Props {
  id: string
  admin: boolean
  conversation: Conversation
  writing: Writing
  onWriting: Dispatch<SetStateAction<Writing>>
  /**
   * Made by the parent, so that it can put the focus here when the resolved status is chosen.
   */
  field: RefObject<HTMLTextAreaElement | null>
  followsRef: RefObject<boolean>
}

export function ReplyForm({ id, admin, conversation, writing, onWriting, field, followsRef }: Props) {
  const t = useText()
  const { isBusy, error, act, reload } = conversation
  const { mode, resolves } = writing
  const isNote = mode === 'note'
  // Admins and other people get different keys, so one person's answer as an admin does not turn
  // up in their reply to the same comment.
  const reply = useSessionDraft(`feedback:${id}:${admin ? 'answer' : 'reply'}`)
  const note = useSessionDraft(`feedback:${id}:note`)
  // Both hooks run on each render and only the result is chosen, as hooks may not be called
  // conditionally.
  const [draft, setDraft, draftTaken] = isNote ? note : reply
  const body = draft.trim()
  const form = useRef<HTMLFormElement>(null)
  useToastsAbove(form, true)
  const placeholder = t(isNote ? 'feedback.notePlaceholder' : 'feedback.replyPlaceholder')

  const send = async () => {
    // Enter or a second click can submit while a message is still on its way; the button is
    // disabled only for an empty text.
    if (!body || isBusy) return
    const isDone = await act(async () => {
      const answer = await makeOnce(['feedback message', id, admin, mode, resolves, body], (requestKey) =>
        postFeedbackMessage(id, body, requestKey, admin, isNote, resolves),
      )
      // Reached only when the message was posted. The view then goes to it, even if the writer had
      // scrolled up to read.
      followsRef.current = true
      return answer
    })
    if (!isDone) return
    // Both names come from the render in which sending began. If the writer has since changed to a
    // note, this still concerns the draft of the answer and the text that was sent, and the note
    // keeps its words.
    draftTaken(draft)
    // Whoever has gone over to a note meanwhile goes on with it: it must not end in an answer.
    onWriting((now) => ({ ...now, resolves: false }))
  }

  return (
    <form
      ref={form}
      className="grid shrink-0 gap-2.5 border-t border-line px-4 py-3"
      data-internal={isNote || undefined}
      onSubmit={(event) => {
        event.preventDefault()
        void send()
      }}
    >
      {admin && (
        <ChoiceButtons
          label={t('feedback.messageType')}
          value={mode}
          options={[
            { value: 'reply', label: t('feedback.reply') },
            { value: 'note', label: t('feedback.internalNote') },
          ]}
          onChange={(name) => onWriting({ mode: name, resolves: name === 'reply' && resolves })}
        />
      )}
      {resolves && <p className="text-xs text-muted">{t('feedback.resolveHint')}</p>}
      <Textarea
        ref={field}
        id={`reply-${id}`}
        aria-label={placeholder}
        placeholder={placeholder}
        rows={3}
        maxLength={10_000}
        value={draft}
        className={isNote ? 'border-warning/50!' : ''}
        onChange={({ target }) => setDraft(target.value)}
      />
      {error && (
        <p className="flex flex-wrap items-center gap-x-2 text-xs leading-4.5 text-error">
          <span role="alert">{error}</span>
          <button
            type="button"
            className="rounded-xs font-medium text-accent-text hover:underline"
            onClick={() => void reload()}
          >
            {t('feedback.refresh')}
          </button>
        </p>
      )}
      <div className="flex flex-wrap items-center justify-between gap-x-4 gap-y-2">
        {admin && !isNote ? (
          <CheckLine
            label={t('feedback.resolve')}
            checked={resolves}
            onChange={(next) => onWriting({ mode, resolves: next })}
          />
        ) : (
          <p className="text-xs text-muted">{t(isNote ? 'feedback.noteHint' : 'feedback.privateHint')}</p>
        )}
        <Button type="submit" className="ml-auto" disabled={!body} aria-busy={isBusy}>
          {isBusy ? <Spinner /> : <SendHorizontal size={14} aria-hidden />}
          {t(isNote ? 'feedback.saveNote' : resolves ? 'feedback.sendAndResolve' : 'feedback.sendReply')}
        </Button>
      </div>
    </form>
  )
}
