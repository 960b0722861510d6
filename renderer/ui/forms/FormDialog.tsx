import type { ReactNode } from 'react'
import { useText } from '../../core/i18n.ts'
import { Button } from '../Button.tsx'
import { Callout } from '../layout/Callout.tsx'
import { Modal } from '../Modal.tsx'
import { Spinner } from '../Spinner.tsx'

interface Props {
  isOpen: boolean
  title: string
  submitLabel: string
  busyLabel: string
  isBusy: boolean
  canSubmit: boolean
  error: string
  onSubmit(): void
  onClose(): void
  children: ReactNode
}

/** A dialog with a form that makes something: while it does, the dialog stays. */
export function FormDialog({ isOpen, title, isBusy, canSubmit, error, onSubmit, onClose, children, ...words }: Props) {
  const t = useText()
  return (
    <Modal
      isOpen={isOpen}
      title={title}
      onClose={() => {
        if (!isBusy) onClose()
      }}
    >
      <form
        className="grid gap-4"
        onSubmit={(event) => {
          event.preventDefault()
          if (canSubmit) onSubmit()
        }}
      >
        <fieldset disabled={isBusy} className="grid min-w-0 gap-4">
          {children}
        </fieldset>
        {error && (
          <Callout tone="error" role="alert">
            {error}
          </Callout>
        )}
        <div className="flex flex-wrap justify-end gap-2">
          <Button variant="ghost" disabled={isBusy} onClick={onClose}>
            {t('common.cancel')}
          </Button>
          <Button type="submit" disabled={isBusy || !canSubmit} aria-busy={isBusy}>
            {isBusy && <Spinner />}
            {isBusy ? words.busyLabel : words.submitLabel}
          </Button>
        </div>
      </form>
    </Modal>
  )
}
