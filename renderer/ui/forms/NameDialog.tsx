import type { ReactNode } from 'react'
import { useText } from '../../core/i18n.ts'
import type { TextKey } from '../../core/texts.ts'
import { typeOver } from '../behaviour/text-entry.ts'
import { Input } from '../Input.tsx'
import { FormDialog } from './FormDialog.tsx'
import { useSubmission } from './useSubmission.ts'

interface Props<Made> {
  isOpen: boolean
  title: string
  label?: string
  name: string
  /** Nobody has written it: whoever types at once writes over it. */
  isMadeUp?: boolean
  placeholder: string
  maxLength?: number
  /** Where the failure says nothing itself. */
  failure?: TextKey
  /** What makes it tells of its success by itself. */
  announces?: boolean
  onName(name: string): void
  create(): Promise<Made>
  /** Not where the dialog was left meanwhile. */
  onCreated?(made: Made): void
  onClose(): void
  /** What there is to choose beside the name. */
  children?: ReactNode
}

/** Asks for the name of something new, and stays open until it exists. */
export function NameDialog<Made>({ isOpen, title, name, failure, announces = false, ...props }: Props<Made>) {
  const t = useText()
  const { isBusy, error, submit } = useSubmission(isOpen, failure, title, { announces })
  return (
    <FormDialog
      isOpen={isOpen}
      title={title}
      submitLabel={t('common.create')}
      busyLabel={t('common.creating')}
      isBusy={isBusy}
      canSubmit={name.trim() !== ''}
      error={error}
      onSubmit={() => void submit(props.create, (made) => props.onCreated?.(made))}
      onClose={props.onClose}
    >
      <Input
        ref={props.isMadeUp ? typeOver : undefined}
        autoFocus
        required
        label={props.label ?? t('common.name')}
        placeholder={props.placeholder}
        maxLength={props.maxLength}
        value={name}
        onChange={({ target }) => props.onName(target.value)}
      />
      {props.children}
    </FormDialog>
  )
}
