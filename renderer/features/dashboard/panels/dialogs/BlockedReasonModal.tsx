/*
 * Asks for the reason why something is blocked and hands it, trimmed, to the caller. The text is a
 * session draft under the name of the target, so closing the dialog by other means than Cancel
 * keeps it. Success and Cancel clear it, a failed save doesn't.
 */
import { useRef, useState, type KeyboardEvent } from 'react'
import { useText } from '../../../../core/i18n.ts'
import { Button } from '../../../../ui/Button.tsx'
import { Input } from '../../../../ui/Input.tsx'
import { Modal } from '../../../../ui/Modal.tsx'
import { Spinner } from '../../../../ui/Spinner.tsx'
import { useSessionDraft } from '../../../../ui/forms/useSessionDraft.ts'

interface Props {
  /** What is blocked; its text is kept under this name until it is saved. */
  target: string
  onClose(): void
  /** Rejects once the person has been told what went wrong; the dialog then stays with the text. */
  onSubmit(reason: string): Promise<unknown>
}

/** Nothing is blocked without a reason. */
export function BlockedReasonModal({ target, onClose, onSubmit }: Props) {
  const t = useText()
  const [reason, setReason] = useSessionDraft(target)
  const [isSaving, setSaving] = useState(false)
  // A ref beside the state, because state changes only with the next render: two quick presses of
  // Enter would both still see isSaving as false.
  const isSent = useRef(false)
  // Spaces alone count as no reason: '  ' trims to an empty text, which disables the button and
  // stops submit.
  const typed = reason.trim()
  const submit = async () => {
    if (!typed || isSent.current) return
    isSent.current = true
    setSaving(true)
    try {
      await onSubmit(typed)
      // Cleared only after the save went through; a rejection skips both this and the closing.
      setReason('')
      onClose()
    } catch {
      // The person has been told.
    }
    // Reached after success and failure alike, so that a failed save can be tried again.
    isSent.current = false
    setSaving(false)
  }
  const onKeyDown = (event: KeyboardEvent) => {
    // Enter submits, except with Shift or while an input method is composing, where it confirms
    // the characters and not the form.
    if (event.key !== 'Enter' || event.shiftKey || event.nativeEvent.isComposing) return
    event.preventDefault()
    void submit()
  }
  return (
    <Modal
      isOpen
      size="sm"
      onClose={onClose}
      title={t('cockpit.blocked_reason_title')}
      footer={
        <div className="flex justify-end gap-2">
          <Button
            variant="ghost"
            onClick={() => {
              // Cancel drops the draft, whereas the modal's own closing calls just onClose.
              setReason('')
              onClose()
            }}
          >
            {t('cockpit.cancel')}
          </Button>
          <Button disabled={!typed || isSaving} aria-busy={isSaving} onClick={() => void submit()}>
            {isSaving && <Spinner />}
            {t('cockpit.confirm')}
          </Button>
        </div>
      }
    >
      <Input
        autoFocus
        label={t('cockpit.blocked_reason_label')}
        placeholder={t('cockpit.blocked_reason_placeholder')}
        value={reason}
        onChange={({ target: field }) => setReason(field.value)}
        onKeyDown={onKeyDown}
      />
    </Modal>
  )
}
