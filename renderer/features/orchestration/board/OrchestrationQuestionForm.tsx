/*
 * Shows a question of the run and takes the answer. The answer field starts closed and opens by
 * button or when a link leads here. Proposed answers and typing fill the same session draft, which
 * `send` trims and submits through `act`. When the returned run contains that answer, the draft is
 * given up, the field closes and the focus moves on.
 */
import { MessageCircleQuestionMark } from 'lucide-react'
import { useId, useRef, useState, type FormEvent } from 'react'
import { answerOrchestrationQuestion, type OrchestrationQuestion } from '../../../api/orchestration.ts'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import { Textarea } from '../../../ui/Textarea.tsx'
import { useSessionDraft } from '../../../ui/forms/useSessionDraft.ts'
import { useArrival, useShownRun } from '../run-context.ts'

/**
 * Limits what can be typed into the field.
 */
const MAX_ANSWER = 10_000

/** What the pilot wants to know, with the answers that it proposes. */
export function OrchestrationQuestionForm({ question }: { question: OrchestrationQuestion }) {
  const t = useText()
  const id = useId()
  const { location, run, person, pending, act, errorOf, openCard, focusAfterwards, ...shown } = useShownRun()
  // Somebody without the right to manage can read the question but not open the answer.
  const isDisabled = shown.isBusy || !person.canManage
  const [isOpen, setOpen] = useState(false)
  // A proposed answer replaces the whole draft and is not sent yet, so it can still be edited.
  const [answer, setAnswer, answerTaken] = useSessionDraft(`orchestration-answer:${question.id}`)
  const form = useRef<HTMLFormElement>(null)
  // The view recognises the `answer:` at the start and leaves the error to this form, where it is
  // shown at the text field.
  const key = `answer:${question.id}`
  const error = errorOf(key)
  // If the form cannot be opened, there is no enabled text field to find. The heading is taken
  // instead, which can receive the focus thanks to its `tabIndex` of -1.
  useArrival('question', question.id, {
    enter: () => setOpen(!isDisabled),
    find: () => form.current?.querySelector<HTMLElement>('textarea:enabled') ?? form.current?.querySelector('h3'),
    place: () => form.current,
  })

  const send = async (event: FormEvent) => {
    // Without this the browser would submit the form itself and load the page anew.
    event.preventDefault()
    const text = answer.trim()
    // The button is disabled in the same cases, but a submit event is checked here as well. An
    // answer of blanks alone is trimmed to nothing and not sent.
    if (!text || isDisabled) return
    // Closing the field removes the element that has the focus now, so it is noted before the
    // wait.
    const before = document.activeElement
    // The predicate looks for this very text on this question. After typing " yes " the run must
    // contain "yes"; if a colleague's different answer got there first, that does not count as
    // sent.
    const isSent = await act(
      key,
      () => answerOrchestrationQuestion(location, run.id, question.id, text),
      ({ questions }) => questions.some((one) => one.id === question.id && one.answer === text),
    )
    // The text and the open field remain, with the error beside them.
    if (!isSent) return
    // Takes the untrimmed text, which is what the draft holds.
    answerTaken(answer)
    setOpen(false)
    focusAfterwards('attention', before)
  }

  return (
    <form
      ref={form}
      data-orchestration-question={question.id}
      aria-labelledby={`${id}-title`}
      onSubmit={(event) => void send(event)}
      className="grid gap-3 rounded-lg border border-ai/24 bg-ai/8 px-4 py-3"
    >
      <div className="flex flex-wrap items-start gap-x-3 gap-y-2">
        <MessageCircleQuestionMark size={16} aria-hidden className="mt-0.5 shrink-0 text-ai" />
        <div className="min-w-[min(100%,12rem)] flex-1">
          <h3 id={`${id}-title`} tabIndex={-1} className="leading-5 font-semibold wrap-anywhere">
            {question.title}
          </h3>
          {question.details && (
            <p className="mt-0.5 wrap-anywhere whitespace-pre-wrap text-muted">{question.details}</p>
          )}
          {question.cardId && (
            <button
              type="button"
              className="mt-1 rounded-xs text-xs text-accent-text hover:underline"
              onClick={() => openCard(question.cardId!)}
            >
              {t('orchestration.openRelatedCard')}
            </button>
          )}
        </div>
        <Button
          variant="secondary"
          size="sm"
          aria-expanded={isOpen}
          disabled={isDisabled}
          onClick={() => setOpen(!isOpen)}
        >
          {t('orchestration.respond')}
        </Button>
      </div>
      {isOpen && (
        <div className="grid justify-items-start gap-2.5 pl-7">
          {question.proposedAnswers.length > 0 && (
            <div className="flex flex-wrap gap-1.5">
              {question.proposedAnswers.map((proposed) => (
                <Button
                  key={proposed}
                  variant="secondary"
                  size="sm"
                  disabled={!person.canManage}
                  onClick={() => setAnswer(proposed)}
                >
                  {proposed}
                </Button>
              ))}
            </div>
          )}
          <div className="w-full">
            <Textarea
              id={`${id}-answer`}
              autoFocus
              label={t('orchestration.answer')}
              rows={2}
              required
              maxLength={MAX_ANSWER}
              disabled={!person.canManage}
              value={answer}
              onChange={({ target }) => setAnswer(target.value)}
              {...(error && { error })}
            />
          </div>
          <Button type="submit" size="sm" disabled={isDisabled || !answer.trim()}>
            {pending === key && <Spinner />}
            {t('orchestration.sendAnswer')}
          </Button>
        </div>
      )}
    </form>
  )
}
