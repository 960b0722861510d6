/*
 * A small form for a free answer whose text lives in a session draft under `draftKey`. Submitting
 * awaits `onSend`; a false result leaves text and form as they are, while true releases the draft
 * and may close the form.
 */
import { useEffect, useRef } from 'react'
import { useText } from '../../../../core/i18n.ts'
import { Button } from '../../../../ui/Button.tsx'
import { Textarea } from '../../../../ui/Textarea.tsx'
import { useSessionDraft } from '../../../../ui/forms/useSessionDraft.ts'

const LONGEST = 12_000

interface Props {
  /** Names the text while it is not sent. */
  draftKey: string
  disabled: boolean
  onSend(answer: string): Promise<boolean>
  onSent(): void
}

export function AnswerForm({ draftKey, disabled, onSend, onSent }: Props) {
  const t = useText()
  const [answer, setAnswer, answerTaken] = useSessionDraft(draftKey)
  const latest = useRef(answer)
  // Runs after every render, so `submit`, which still holds the text from when it was pressed, can
  // see newer typing. If "Yes" was sent and the field now says "Yes, but", the two differ and the
  // form stays open.
  useEffect(() => {
    latest.current = answer
  })
  async function submit() {
    if (!(await onSend(answer))) return
    answerTaken(answer)
    // Whoever has gone on writing keeps the form and the words.
    if (latest.current === answer) onSent()
  }
  return (
    <form
      className="grid gap-2"
      onSubmit={(event) => {
        event.preventDefault()
        void submit()
      }}
    >
      <Textarea
        id={`answer-${draftKey}`}
        label={t('pellFollowUp.yourAnswer')}
        rows={3}
        maxLength={LONGEST}
        value={answer}
        onChange={(event) => setAnswer(event.target.value)}
      />
      <Button type="submit" size="sm" className="w-fit" disabled={disabled || !answer.trim()}>
        {t('pellFollowUp.sendAnswer')}
      </Button>
    </form>
  )
}
