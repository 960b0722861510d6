/*
 * Gives the two ways to answer something that waits on a card: a wide button for a ready-made
 * choice, and a form for an answer in free text. The form shows either the kept draft or the
 * earlier answer, and hands the text on screen to its caller. Only when the caller's promise says
 * true does it let go of the draft, so a refused answer stays in the field.
 */
import { useId, useState, type ReactNode } from 'react'
import type { CardAttention } from '../../../api/card-activity.ts'
import { Button } from '../../../ui/Button.tsx'
import { FoldMark } from '../../../ui/FoldMark.tsx'
import { useSessionDraft } from '../../../ui/forms/useSessionDraft.ts'

interface ChoiceProps {
  onClick(): void
  isDisabled: boolean
  /** What most people will want. */
  isFirst?: boolean
  /** It opens a text. */
  isPressed?: boolean
  children: ReactNode
}

/**
 * Without isPressed the aria-pressed attribute is left out and this is a plain button; with false
 * it is announced as a toggle that is off. The fold mark needs a plain boolean, so there undefined
 * counts as closed. Being first and being pressed share the same accent colours.
 */
export const AttentionChoiceButton = ({ onClick, isDisabled, isFirst = false, isPressed, children }: ChoiceProps) => (
  <button
    type="button"
    disabled={isDisabled}
    aria-pressed={isPressed}
    onClick={onClick}
    className={`flex min-h-9 w-full items-center gap-2 rounded-lg border px-3 py-2 text-left leading-4.5 transition disabled:opacity-40 ${isFirst || isPressed ? 'border-accent/40 bg-accent/12 hover:bg-accent/20' : 'border-line-strong bg-surface hover:bg-hover'}`}
  >
    <span className="min-w-0 flex-1 wrap-anywhere">{children}</span>
    <FoldMark isOpen={isPressed ?? false} />
  </button>
)

interface Props {
  attention: CardAttention
  label: string
  placeholder: string
  submitLabel: string
  isBusy: boolean
  /** Says whether the answer was taken. */
  onAnswer(answer: string): Promise<boolean>
}

/** An answer in one's own words. It is kept until it is taken. */
export function AnswerForm({ attention, label, placeholder, submitLabel, isBusy, onAnswer }: Props) {
  const id = useId()
  // The key holds the item's id, so the drafts of two items don't mix.
  const [typed, setTyped, taken] = useSessionDraft(`card-attention:${attention.id}`)
  // One that was opened again begins with what was said before.
  const [isFresh, setFresh] = useState(true)
  // What was typed wins. With the earlier answer "Use staging" and nothing typed, the field shows
  // "Use staging"; once somebody deletes it all, typed is '' and isFresh is false, so the field
  // stays empty instead of filling itself again.
  const draft = typed || (isFresh ? (attention.resolutionText ?? '') : '')
  const write = (text: string) => {
    setFresh(false)
    setTyped(text)
  }
  // Runs after the answer was taken, with the typed text of the render in which it was sent, also
  // when somebody went on typing meanwhile. It is '' when the earlier answer was sent unchanged.
  const forget = () => {
    setFresh(false)
    taken(typed)
  }
  return (
    <form
      className="grid gap-2"
      onSubmit={(event) => {
        // Otherwise the browser would send the form itself and load the page anew.
        event.preventDefault()
        // The same condition as on the button. Blanks alone don't count as an answer, but a real
        // one is sent as it stands, untrimmed.
        if (!isBusy && draft.trim()) void onAnswer(draft).then((isTaken) => isTaken && forget())
      }}
    >
      <label htmlFor={id} className="text-xs leading-4 font-semibold text-muted">
        {label}
      </label>
      <textarea
        id={id}
        rows={3}
        value={draft}
        placeholder={placeholder}
        onChange={({ target }) => write(target.value)}
        className="quillon-input field-sizing-content max-h-60 min-h-18 resize-y"
      />
      <Button type="submit" size="sm" className="justify-self-start" disabled={isBusy || !draft.trim()}>
        {submitLabel}
      </Button>
    </form>
  )
}
