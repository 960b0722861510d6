import type { ComponentProps, ReactNode } from 'react'
import { Modal } from '../Modal.tsx'
import { FormFoot } from './FormFoot.tsx'

interface Props {
  isOpen: boolean
  title: string
  size?: ComponentProps<typeof Modal>['size']
  submitLabel: string
  busyLabel: string
  isBusy: boolean
  canSubmit: boolean
  error: string
  onSubmit(): void
  onClose(): void
  children: ReactNode
}

/**
 * A dialog with a form that makes something, sent by `useSubmission`. It can be left at any time, and its fields stay
 * open: what was sent goes on, and a message says later how it ended.
 */
export function FormDialog({
  isOpen,
  title,
  size,
  isBusy,
  canSubmit,
  error,
  onSubmit,
  onClose,
  children,
  ...words
}: Props) {
  return (
    <Modal isOpen={isOpen} title={title} {...(size && { size })} onClose={onClose}>
      <form
        className="grid gap-4"
        onSubmit={(event) => {
          event.preventDefault()
          if (canSubmit && !isBusy) onSubmit()
        }}
      >
        {children}
        <FormFoot
          error={error}
          isBusy={isBusy}
          canSubmit={canSubmit}
          submitLabel={words.submitLabel}
          busyLabel={words.busyLabel}
          onLeave={onClose}
        />
      </form>
    </Modal>
  )
}
