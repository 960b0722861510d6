/*
 * Shows one name as a text field that saves itself, or as plain text to those who may not edit.
 * Typing changes only the local draft; useFormAutosave gets the trimmed draft and the trimmed
 * value to compare, calls save, and hands back the state, error and retry that AutosaveStatus
 * shows beside the label.
 */
import { useId, useState } from 'react'
import { safeErrorMessage } from '../core/errors.ts'
import { useText } from '../core/i18n.ts'
import { AutosaveStatus } from './AutosaveStatus.tsx'
import { Input } from './Input.tsx'
import { useFormAutosave } from './forms/useFormAutosave.ts'

interface Props {
  label: string
  value: string
  canEdit: boolean
  save(name: string): Promise<unknown>
  /** The name as it is by now, where no event tells of it. The page shows it from then on. */
  read?(): Promise<string>
  errorFallback: string
  maxLength?: number
  /** Names the record and the field in the whole program: what is not saved then waits on this computer. */
  draftName?: string
}

export function EditableNameField({
  label,
  value,
  canEdit,
  save,
  read,
  errorFallback,
  maxLength = 200,
  draftName,
}: Props) {
  const t = useText()
  const id = `editable-name-${useId().replaceAll(':', '')}`
  const [draft, setDraft] = useState(value ?? '')
  // Both keys are trimmed, so "Ana " and "Ana" give the same key, while the field keeps the space
  // that was typed. A blank draft turns canSave off and puts the nameRequired error under the
  // field instead.
  const name = draft.trim()
  const { state, error, retry } = useFormAutosave({
    draftKey: name,
    serverKey: (value ?? '').trim(),
    canSave: canEdit && name !== '',
    save: () => save(name),
    onServerChange: () => setDraft(value ?? ''),
    isOneText: true,
    ...(read && { readNewest: async () => (await read()).trim() }),
    keep: draftName === undefined ? undefined : { name: draftName, draft, restore: setDraft },
  })

  // Stays below the hooks, which must run in the same order on each render even when canEdit
  // changes.
  if (!canEdit)
    return (
      <div className="flex flex-col gap-1.5">
        <span className="text-xs leading-4 text-muted">{label}</span>
        <span className="wrap-anywhere">{value || '—'}</span>
      </div>
    )
  return (
    <div className="flex flex-col gap-1.5">
      <div className="flex h-5 items-center justify-between gap-3">
        <label htmlFor={id} className="text-xs font-semibold text-muted">
          {label}
        </label>
        <AutosaveStatus state={state} errorMessage={safeErrorMessage(error, errorFallback)} onRetry={retry} />
      </div>
      <Input
        id={id}
        value={draft}
        maxLength={maxLength}
        onChange={(event) => setDraft(event.target.value)}
        {...(name ? {} : { error: t('settings.nameRequired') })}
      />
    </div>
  )
}
