import { useEffect, useState } from 'react'
import { UserFacingError } from '../core/errors.ts'
import { useText } from '../core/i18n.ts'
import { useSubmission } from './forms/useSubmission.ts'
import { Button } from './Button.tsx'
import { Input } from './Input.tsx'
import { Modal } from './Modal.tsx'
import { Spinner } from './Spinner.tsx'

interface FormProps {
  label?: string
  initialValue?: string
  placeholder?: string
  confirmLabel?: string
  cancelLabel?: string
  /** Gets the trimmed text. While a promise that it gives runs the dialog is busy; a failure's message is shown. */
  onConfirm(text: string): unknown
  onCancel(): void
}

interface Props extends FormProps {
  isOpen: boolean
  title: string
  /** Called once the dialog has left the screen and the focus is back. */
  onAfterClose?(): void
}

/** What was sent when the dialog was left, and hasn't arrived; `was` tells the record that it was for. */
type Unheard = { was: string; text: string } | null
interface Memory {
  unheard: Unheard
  setUnheard(unheard: Unheard): void
}

function PromptForm({
  isOpen,
  title,
  label,
  initialValue = '',
  placeholder,
  onConfirm,
  onCancel,
  unheard,
  setUnheard,
  ...words
}: FormProps & Memory & { isOpen: boolean; title: string }) {
  const t = useText()
  const [value, setValue] = useState(unheard?.was === initialValue ? unheard.text : initialValue)
  const [known, setKnown] = useState(initialValue)
  const { isBusy, error, submit } = useSubmission(isOpen, 'common.error', title, {
    announces: true,
    onError: () => setUnheard(null),
  })
  useEffect(() => setUnheard(null), [setUnheard])
  const [seenError, setSeenError] = useState('')
  const trimmed = value.trim()
  if (known !== initialValue) {
    setKnown(initialValue)
    setValue(initialValue)
    setSeenError(error)
  }

  const confirm = () => {
    if (!trimmed) return
    setSeenError('')
    setUnheard({ was: initialValue, text: trimmed })
    void submit(
      async () => {
        try {
          await onConfirm(trimmed)
          setUnheard(null)
        } catch (failure) {
          // Its caller has chosen the words.
          throw failure instanceof Error ? new UserFacingError(failure.message) : failure
        }
      },
      () => {},
    )
  }

  return (
    <form
      className="flex flex-col gap-5"
      onSubmit={(event) => {
        event.preventDefault()
        confirm()
      }}
    >
      <Input
        label={label ?? t('common.name')}
        value={value}
        placeholder={placeholder}
        error={seenError === error ? '' : error}
        autoFocus
        onChange={(event) => {
          setValue(event.target.value)
          setSeenError(error)
        }}
      />
      <div className="flex flex-wrap justify-end gap-2">
        <Button variant="ghost" size="sm" onClick={onCancel}>
          {words.cancelLabel ?? t('common.cancel')}
        </Button>
        <Button type="submit" size="sm" disabled={!trimmed || isBusy} aria-busy={isBusy}>
          {isBusy && <Spinner />}
          {words.confirmLabel ?? t('common.confirm')}
        </Button>
      </div>
    </form>
  )
}

/** Asks for one line of text. Its caller closes it, usually in `onConfirm` or `onCancel`. */
export function PromptDialog({ isOpen, title, onAfterClose, ...form }: Props) {
  const [opening, setOpening] = useState({ isOpen, count: 0 })
  const [unheard, setUnheard] = useState<Unheard>(null)
  if (opening.isOpen !== isOpen) setOpening({ isOpen, count: opening.count + Number(isOpen) })
  return (
    <Modal isOpen={isOpen} onClose={form.onCancel} {...(onAfterClose && { onAfterClose })} title={title} size="sm">
      {/* Every opening starts afresh, also one that comes while the last is still leaving; but no words get lost. */}
      <PromptForm
        key={opening.count}
        isOpen={isOpen}
        title={title}
        unheard={unheard}
        setUnheard={setUnheard}
        {...form}
      />
    </Modal>
  )
}
