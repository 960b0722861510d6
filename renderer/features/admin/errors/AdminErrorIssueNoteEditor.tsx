/*
 * Shows the note of one error in a text field and leaves its saving to `useFormAutosave`. The
 * draft lives here; the hook gets it beside the stored note, both trimmed so that spaces at the
 * ends make no difference, and its state, error and retry feed the status line.
 */
import { useState } from 'react'
import type { AdminErrorIssueDetail } from '../../../api/error-issues.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { AutosaveStatus } from '../../../ui/AutosaveStatus.tsx'
import { useFormAutosave } from '../../../ui/forms/useFormAutosave.ts'
import { Textarea } from '../../../ui/Textarea.tsx'

const MOST = 4000

interface Props {
  issue: Pick<AdminErrorIssueDetail, 'id' | 'note'>
  onRead(): Promise<string>
  onSave(note: string | null): Promise<void>
}

/** What the administrators know about an error; saved while it is typed. */
export function AdminErrorIssueNoteEditor({ issue, onRead, onSave }: Props) {
  const t = useText()
  const stored = issue.note ?? ''
  // Takes the stored note at mount only. A later one gets in through `onServerChange`, and another
  // issue needs a new `key` from the parent.
  const [draft, setDraft] = useState(stored)
  const fieldId = `error-note-${issue.id}`
  const { state, error, retry } = useFormAutosave({
    draftKey: draft.trim(),
    serverKey: stored.trim(),
    readNewest: async () => (await onRead()).trim(),
    // A draft of nothing but spaces is stored as null, not as an empty text.
    save: () => onSave(draft.trim() || null),
    canSave: draft.length <= MOST,
    onServerChange: () => setDraft(stored),
    isOneText: true,
    keep: { name: `error-note:${issue.id}`, draft, restore: setDraft },
  })
  return (
    <div className="grid gap-1.5">
      <div className="flex min-h-6 items-center justify-between gap-3">
        <label htmlFor={fieldId} className="text-xs font-semibold text-muted">
          {t('admin.errors.noteLabel')}
        </label>
        <AutosaveStatus
          state={state}
          errorMessage={safeErrorMessage(error, t('admin.errors.updateError'))}
          onRetry={retry}
        />
      </div>
      <Textarea
        id={fieldId}
        rows={3}
        maxLength={MOST}
        placeholder={t('admin.errors.notePlaceholder')}
        value={draft}
        onChange={({ target }) => setDraft(target.value)}
      />
    </div>
  )
}
