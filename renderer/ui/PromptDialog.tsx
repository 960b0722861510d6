import { useRef, useState } from 'react'
import { useText } from '../core/i18n.ts'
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

const isPending = (value: unknown): value is PromiseLike<unknown> =>
  typeof (value as PromiseLike<unknown> | undefined)?.then === 'function'

function PromptForm({ label, initialValue = '', placeholder, onConfirm, onCancel, ...words }: FormProps) {
  const t = useText()
  const [value, setValue] = useState(initialValue)
  const [known, setKnown] = useState(initialValue)
  const [busy, setBusy] = useState(false)
  const [error, setError] = useState('')
  const running = useRef(false)
  const trimmed = value.trim()
  if (known !== initialValue) {
    setKnown(initialValue)
    setValue(initialValue)
    setError('')
  }

  const submit = async () => {
    if (!trimmed || running.current) return
    const result = onConfirm(trimmed)
    if (!isPending(result)) return
    running.current = true
    setBusy(true)
    setError('')
    try {
      await result
    } catch (failure) {
      setError((failure instanceof Error && failure.message) || t('common.error'))
    }
    running.current = false
    setBusy(false)
  }

  return (
    <form
      className="flex flex-col gap-5"
      onSubmit={(event) => {
        event.preventDefault()
        void submit()
      }}
    >
      <Input
        label={label ?? t('common.name')}
        value={value}
        placeholder={placeholder}
        error={error}
        autoFocus
        onChange={(event) => {
          setValue(event.target.value)
          setError('')
        }}
      />
      <div className="flex flex-wrap justify-end gap-2">
        <Button variant="ghost" size="sm" onClick={onCancel}>
          {words.cancelLabel ?? t('common.cancel')}
        </Button>
        <Button type="submit" size="sm" disabled={!trimmed || busy} aria-busy={busy}>
          {busy && <Spinner />}
          {words.confirmLabel ?? t('common.confirm')}
        </Button>
      </div>
    </form>
  )
}

/** Asks for one line of text. Its caller closes it, usually in `onConfirm` or `onCancel`. */
export function PromptDialog({ isOpen, title, onAfterClose, ...form }: Props) {
  const [opening, setOpening] = useState({ isOpen, count: 0 })
  if (opening.isOpen !== isOpen) setOpening({ isOpen, count: opening.count + Number(isOpen) })
  return (
    <Modal isOpen={isOpen} onClose={form.onCancel} {...(onAfterClose && { onAfterClose })} title={title} size="sm">
      {/* Every opening starts afresh, also one that comes while the last is still leaving. */}
      <PromptForm key={opening.count} {...form} />
    </Modal>
  )
}
