import type { ComponentProps, ReactNode } from 'react'
import { useText } from '../../core/i18n.ts'
import { Button } from '../Button.tsx'
import { Callout } from '../layout/Callout.tsx'
import { Modal } from '../Modal.tsx'
import { Spinner } from '../Spinner.tsx'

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
  const t = useText()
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
        {error && (
          <Callout tone="error" role="alert">
            {error}
          </Callout>
        )}
        <div className="flex flex-wrap justify-end gap-2">
          <Button variant="ghost" onClick={onClose}>
            {t(isBusy ? 'common.close' : 'common.cancel')}
          </Button>
          <Button type="submit" disabled={!canSubmit} aria-busy={isBusy}>
            {isBusy && <Spinner />}
            {isBusy ? words.busyLabel : words.submitLabel}
          </Button>
        </div>
      </form>
    </Modal>
  )
}
