/*
 * Shows the conversation about one review and sends new questions. Finished messages come from the
 * review passed in, while the answer under way comes from useReviewChat and is drawn as an extra
 * row until that hook sets it to null. The send button, the form and the Enter key all go through
 * send, which empties the draft, waits for the hook, and puts the question back if nothing came of
 * it.
 */
import { ArrowUp, Bot, Square } from 'lucide-react'
import { useLayoutEffect, useRef, type ReactNode } from 'react'
import type { AiReview, AiReviewChatMessage, ReviewMaterial } from '../../../api/ai-reviews.ts'
import { useText } from '../../../core/i18n.ts'
import { useNow } from '../../../ui/behaviour/useNow.ts'
import { formatTimeAgo } from '../../../ui/format/date-format.ts'
import { useSessionDraft } from '../../../ui/forms/useSessionDraft.ts'
import { IconButton } from '../../../ui/IconButton.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { MarkdownRenderer } from '../../../ui/markdown/MarkdownRenderer.tsx'
import { CopyButton } from '../trace/CopyButton.tsx'
import { useReviewChat } from './useReviewChat.ts'

/**
 * Serves finished answers and the one still coming; the latter passes no end, so it has neither a
 * time nor a copy button.
 */
const AiWords = ({ end, children }: { end?: ReactNode; children: ReactNode }) => {
  const t = useText()
  return (
    <>
      <p className="flex min-h-7 items-center gap-1.5 text-xs text-muted">
        <Bot size={14} aria-hidden className="text-ai" />
        {t('aiReview.chatAi')}
        {end && <span className="flex flex-1 items-center justify-between gap-2">{end}</span>}
      </p>
      <div className="rounded-lg border border-ai/24 bg-ai/8 px-3 py-2">{children}</div>
    </>
  )
}

function Message({ message: { role, content, createdAt } }: { message: AiReviewChatMessage }) {
  const t = useText()
  // useNow is a hook, so the time is made before the branch on role; that way both kinds of
  // message call the same hooks.
  const time = <time dateTime={createdAt}>{formatTimeAgo(createdAt, useNow('minute'))}</time>
  if (role === 'user')
    return (
      <li>
        <p className="flex min-h-7 items-center gap-1.5 text-xs text-muted">
          {t('aiReview.chatYou')} · {time}
        </p>
        <p className="rounded-lg bg-elevated px-3 py-2 whitespace-pre-wrap wrap-anywhere">{content}</p>
      </li>
    )
  // Whatever isn't a user's message is shown as the AI's. Its text is rendered as Markdown, but
  // the copy button gets it as it was written.
  return (
    <li>
      <AiWords
        end={
          <>
            {time}
            <CopyButton textOf={() => content} label={t('common.copy')} name="AI review answer" />
          </>
        }
      >
        <MarkdownRenderer content={content} headingOffset={3} />
      </AiWords>
    </li>
  )
}

interface Props extends ReviewMaterial {
  review: AiReview
  /**
   * Gets the whole conversation, not just what is new, as the panel replaces the stored messages
   * with it.
   */
  onMessages(messages: AiReviewChatMessage[]): void
}

/** Questions about one review. */
export function AiReviewChat({ review: { id, chatMessages }, onMessages, ...material }: Props) {
  const t = useText()
  // The key holds the review's id, so questions half typed for two reviews don't share a draft.
  const [question, setQuestion] = useSessionDraft(`ai-review-question.${id}`)
  const field = useRef<HTMLTextAreaElement>(null)
  const list = useRef<HTMLUListElement>(null)
  const chat = useReviewChat({ reviewId: id, messages: chatMessages, onMessages, ...material })
  const { answer, hasFailed } = chat
  // An empty text already counts as answering: it shows the thinking line, and only null means
  // that nothing runs.
  const isAnswering = answer !== null
  // A layout effect runs before the browser paints, so the list is at its end again without a
  // visible jump after each message and each piece of the answer.
  useLayoutEffect(() => {
    list.current?.scrollTo({ top: list.current.scrollHeight })
  }, [chatMessages, answer])

  const send = async () => {
    const asked = question.trim()
    // Enter still gets here while an answer is coming, when the button has turned into stop.
    // Without this check, ask would abort that answer for the new question.
    if (!asked || isAnswering) return
    setQuestion('')
    // Who was refused needn't type it again: the question goes back to where it came from.
    if (!(await chat.ask(asked)) && !field.current?.value) {
      // Reached only if nothing was answered, nobody stopped it and the field is still empty, so a
      // question typed in the meantime isn't overwritten.
      setQuestion(asked)
      // chatMessages is still the list from before ask added the question, so handing it back
      // takes the refused question out of the conversation.
      onMessages([...chatMessages])
    }
    // The field gets the focus only if nothing else holds it, so someone who moved to another
    // control while waiting isn't pulled back.
    const { activeElement } = document
    if (!activeElement || activeElement === document.body) field.current?.focus()
  }
  return (
    <section aria-label={t('aiReview.chat')} className="flex size-full min-h-0 flex-col">
      <ul
        ref={list}
        aria-label={t('aiReview.chat')}
        // oxlint-disable-next-line jsx-a11y/no-noninteractive-tabindex -- it scrolls, and so it is reached with Tab
        tabIndex={0}
        className="flex min-h-0 flex-1 flex-col gap-3 overflow-y-auto px-4 py-3 leading-5 -outline-offset-2"
      >
        {!chatMessages.length && !isAnswering && (
          <li className="m-auto max-w-60 text-center text-xs leading-4.5 text-balance text-muted">
            {t('aiReview.chatEmpty')}
          </li>
        )}
        {chatMessages.map((message, at) => (
          // oxlint-disable-next-line react/no-array-index-key -- a conversation only grows
          <Message key={at} message={message} />
        ))}
        {isAnswering && (
          <li aria-live="polite">
            <AiWords>
              {answer ? (
                <MarkdownRenderer content={answer} headingOffset={3} />
              ) : (
                <span className="animate-pulse-soft text-muted">{t('aiReview.thinking')}</span>
              )}
            </AiWords>
          </li>
        )}
      </ul>
      {hasFailed && (
        <Callout tone="error" role="alert" className="mx-4 mb-2" onClose={chat.forgetFailure}>
          {t('aiReview.streamError')}
        </Callout>
      )}
      <form
        className="flex shrink-0 items-end gap-2 border-t border-line px-4 py-2.5"
        onSubmit={(event) => {
          // Without this the browser would submit the form itself and load a page.
          event.preventDefault()
          void send()
        }}
      >
        <textarea
          ref={field}
          rows={1}
          aria-label={t('aiReview.chatPlaceholder')}
          placeholder={t('aiReview.chatPlaceholder')}
          value={question}
          onChange={(event) => setQuestion(event.target.value)}
          onKeyDown={(event) => {
            // Shift+Enter keeps its line break, and an Enter that confirms an input method's
            // composition must not send a half-written question.
            if (event.key !== 'Enter' || event.shiftKey || event.nativeEvent.isComposing) return
            event.preventDefault()
            void send()
          }}
          className="quillon-input field-sizing-content max-h-30 min-h-9 min-w-0 flex-1 resize-none"
        />
        {isAnswering ? (
          <IconButton icon={<Square />} label={t('aiReview.stopStreaming')} variant="subtle" onClick={chat.stop} />
        ) : (
          <IconButton
            icon={<ArrowUp />}
            label={t('aiReview.send')}
            variant="subtle"
            disabled={!question.trim()}
            onClick={() => void send()}
          />
        )}
      </form>
    </section>
  )
}
