import type { ReactNode } from 'react'
import { useText } from '../../../core/i18n.ts'
import { FormDialog } from '../../../ui/forms/FormDialog.tsx'
import { useSubmission } from '../../../ui/forms/useSubmission.ts'
import { Input } from '../../../ui/Input.tsx'

interface Props {
  isOpen: boolean
  title: string
  name: string
  placeholder: string
  /** What makes it tells of its success by itself. */
  announces?: boolean
  onName(name: string): void
  create(): Promise<unknown>
  onClose(): void
  /** What there is to choose beside the name. */
  children: ReactNode
}

/** Asks for the name of a new part of the project, and stays open until it exists. */
export function NewPartDialog({ isOpen, title, name, placeholder, announces = false, ...on }: Props) {
  const t = useText()
  const { isBusy, error, submit } = useSubmission(isOpen, 'common.error', title, { announces })
  return (
    <FormDialog
      isOpen={isOpen}
      title={title}
      submitLabel={t('common.create')}
      busyLabel={t('common.creating')}
      isBusy={isBusy}
      canSubmit={name.trim() !== ''}
      error={error}
      onSubmit={() => void submit(on.create, () => {})}
      onClose={on.onClose}
    >
      <Input
        autoFocus
        required
        label={t('common.name')}
        placeholder={placeholder}
        value={name}
        onChange={(event) => on.onName(event.target.value)}
      />
      {on.children}
    </FormDialog>
  )
}
