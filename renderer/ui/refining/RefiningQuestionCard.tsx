/*
 * Draws one question of the refining dialogue with its number, an input chosen by its type, and a
 * comment field that can be opened below. Nothing is kept here: the answer, the comment and
 * whether the comment is open come in as props, and each change goes back to the host through a
 * callback.
 */
import { useText } from '../../core/i18n.ts'
import {
  RefiningAdvice,
  RefiningChoice,
  RefiningDateAnswer,
  RefiningScale,
  RefiningTextAnswer,
  type AnswerProps,
} from './answers.tsx'

interface Props extends AnswerProps {
  /** From 0. */
  index: number
  commentExpanded: boolean
  onToggleComment(): void
  commentValue: string
  onCommentChange(comment: string): void
}

/**
 * Both kinds of choice share one component, which reads the type again to tell one answer from
 * several. A new type needs an entry here, or it is answered in words.
 */
const INPUTS = {
  single_choice: RefiningChoice,
  multi_choice: RefiningChoice,
  scale: RefiningScale,
  text: RefiningTextAnswer,
  date: RefiningDateAnswer,
}

/** A question by which AI makes an idea clear, with the answer that fits it. Its host keeps what is answered. */
export function RefiningQuestionCard({ index, commentExpanded, onToggleComment, ...props }: Props) {
  // The comment's props are taken out so that the rest is just what the inputs accept and can be
  // spread on whichever is chosen.
  const { commentValue, onCommentChange, ...answer } = props
  const t = useText()
  const { question, type, recommendation } = answer.question
  // A newer cloud may ask in ways that this version doesn't know: words answer them all.
  const Input = Object.hasOwn(INPUTS, type) ? INPUTS[type] : RefiningTextAnswer
  // A choice marks the recommended option itself, so the separate advice is only for the other
  // types.
  const isChoice = type === 'single_choice' || type === 'multi_choice'
  // The index counts from 0, so the first question reads Q1. A text question gets no comment
  // field, as its answer is already free words; an unknown type does get one.
  return (
    <section aria-label={question} className="grid gap-2.5 rounded-lg border border-line-strong p-3.5">
      <h4 className="flex gap-2 font-semibold">
        <span className="shrink-0 text-faint tabular-nums">{`Q${index + 1}`}</span>
        <span className="min-w-0 wrap-anywhere">{question}</span>
      </h4>
      {recommendation && !isChoice && <RefiningAdvice text={recommendation} />}
      <Input {...answer} />
      {type !== 'text' && (
        <div className="grid justify-items-start gap-1.5">
          <button
            type="button"
            aria-expanded={commentExpanded}
            onClick={onToggleComment}
            className="rounded-xs text-xs text-muted hover:text-ink hover:underline"
          >
            {t(commentExpanded ? 'refining.hideComment' : 'refining.addComment')}
          </button>
          {commentExpanded && (
            <textarea
              // oxlint-disable-next-line jsx-a11y/no-autofocus -- somebody has just asked for it
              autoFocus={!commentValue}
              rows={2}
              aria-label={t('refining.commentPlaceholder')}
              placeholder={t('refining.commentPlaceholder')}
              value={commentValue}
              onChange={({ target }) => onCommentChange(target.value)}
              className="quillon-input field-sizing-content max-h-40 min-h-14 resize-y"
            />
          )}
        </div>
      )}
    </section>
  )
}
