/*
 * Offers a form that sets the status of a card to in progress or done together with a reason for
 * passing over its dependencies. A button opens and closes the form, and the reason is held as a
 * draft under the id of the card. Submitting saves status and reason in one call. Success clears
 * the draft and closes the form, while a failure leaves both as they are.
 */
import { useRef, useState, type KeyboardEvent } from 'react'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { useSessionDraft } from '../../../ui/forms/useSessionDraft.ts'
import { SelectField } from '../../../ui/select/SelectField.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import { Textarea } from '../../../ui/Textarea.tsx'
import { useCardDetail } from '../data/card-context.ts'

/**
 * Counted without the spaces around the reason: " ab " has 2 characters and can't be sent, "abc"
 * can. The upper limit applies to the text as typed, spaces included.
 */
const SHORTEST = 3
const LONGEST = 1000

/**
 * The select offers the same two, so a status added here needs an option there.
 */
type Status = 'in_progress' | 'done'

/** Starts or ends a card although it still waits for others, and says why. */
export function DependencyOverride({ isLocked }: { isLocked: boolean }) {
  const t = useText()
  const { card, save } = useCardDetail()
  const [isOpen, setOpen] = useState(false)
  const [status, setStatus] = useState<Status>('in_progress')
  // The card id in the key keeps the reason for one card from turning up in the form of another.
  const [reason, setReason, reasonTaken] = useSessionDraft(`dependency-override:${card.id}`)
  const toggle = useRef<HTMLButtonElement>(null)
  const [isSaving, setSaving] = useState(false)
  // Locked from outside or saving: either one disables both buttons and stops a submit.
  const isBusy = isLocked || isSaving
  const why = reason.trim()

  const close = () => {
    setOpen(false)
    toggle.current?.focus({ preventScroll: true })
  }
  const submit = async () => {
    setSaving(true)
    try {
      await save({ status, dependencyOverrideReason: why }, 'orchestration.overrideError')
      // Reached only once the save has succeeded, since a rejection jumps to the catch. The draft
      // is reported as it was typed, not in the trimmed form that was sent.
      reasonTaken(reason)
      close()
    } catch {
      // It has been told; the reason stays to be sent again.
    }
    // Runs after success and failure alike, because the catch ends the error. Without it a failed
    // save would leave the form locked.
    setSaving(false)
  }
  const onKeyDown = (event: KeyboardEvent) => {
    // An Escape that something inside the form has already handled, or that belongs to an input
    // method, doesn't close the form.
    if (event.key !== 'Escape' || event.defaultPrevented || event.nativeEvent.isComposing) return
    event.preventDefault()
    // Keeps the same key press from also reaching handlers around the form.
    event.stopPropagation()
    close()
  }
  return (
    <div className="grid gap-3 border-t border-line pt-4">
      <Button
        ref={toggle}
        size="sm"
        variant="ghost"
        className="-ml-3 justify-self-start"
        aria-expanded={isOpen}
        disabled={isBusy}
        onClick={() => setOpen(!isOpen)}
      >
        {t('orchestration.overrideDependency')}
      </Button>
      {isOpen && (
        // oxlint-disable-next-line jsx-a11y/no-noninteractive-element-interactions -- Escape closes the form, wherever the focus is in it
        <form
          className="grid gap-3 rounded-lg border border-line bg-surface p-3"
          onKeyDown={onKeyDown}
          onSubmit={(event) => {
            // Without this the browser would send the form itself and load a page.
            event.preventDefault()
            // The same conditions as on the button, so a submit that comes another way has to meet
            // them too.
            if (!isBusy && why.length >= SHORTEST) void submit()
          }}
        >
          <p className="text-xs leading-4.5 text-muted">{t('orchestration.overrideHelp')}</p>
          <SelectField<Status>
            label={t('orchestration.overrideAction')}
            value={status}
            options={[
              { value: 'in_progress', label: t('orchestration.startBlockedCard') },
              { value: 'done', label: t('orchestration.finishBlockedCard') },
            ]}
            onChange={setStatus}
          />
          <Textarea
            autoFocus
            required
            rows={2}
            maxLength={LONGEST}
            label={t('orchestration.overrideReason')}
            value={reason}
            onChange={({ target }) => setReason(target.value)}
          />
          <Button type="submit" size="sm" className="justify-self-end" disabled={isBusy || why.length < SHORTEST}>
            {isSaving && <Spinner />}
            {t('orchestration.applyOverride')}
          </Button>
        </form>
      )}
    </div>
  )
}
