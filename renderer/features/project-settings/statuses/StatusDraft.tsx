/*
 * Lets somebody edit a list of progress statuses and saves it without a button. Changes go into a
 * draft; a normalized copy of it is shown and compared with the normalized server list, and a
 * difference is saved after a short delay. Before saving, the list is read anew and merged, and a
 * change on the server puts its list into the draft. While the list is being dropped, the server's
 * list is shown, the rows are inert and nothing is saved or kept.
 */
import { Check, Plus } from 'lucide-react'
import { useState } from 'react'
import { createProgressStatus, normalizeProgressStatuses } from '../../../api/progress-status-rules.ts'
import type { ProgressStatus } from '../../../api/progress-statuses.ts'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { ConfirmDialog } from '../../../ui/ConfirmDialog.tsx'
import { useFormAutosave } from '../../../ui/forms/useFormAutosave.ts'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { SortableList } from '../../../ui/sortable/SortableList.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import { mergeStatuses } from './merge.ts'
import { StatusRow } from './StatusRow.tsx'

/**
 * Holds for adding here; the button is off from twenty statuses on.
 */
const MOST = 20

interface Props {
  statuses: readonly ProgressStatus[]
  /** Names the list in the whole program: what is not saved waits under it on this computer. */
  name: string
  /** Nothing of what was changed here counts any more. */
  isDropped: boolean
  onSave(statuses: ProgressStatus[]): Promise<unknown>
  /** The list as it is by now, which the page shows from then on. */
  onRead(): Promise<readonly ProgressStatus[]>
  /** How many columns stand for a status; undefined where nobody knows. */
  columnsOf(statusId: string): number | undefined
}

/** The list while somebody changes it. Names stand as they are typed, and are cleaned only in what is saved. */
export function StatusDraft({ statuses, name: listName, isDropped, onSave, onRead, columnsOf }: Props) {
  const t = useText()
  const server = normalizeProgressStatuses(statuses)
  // Takes the server's list only at the first render; later ones come in through onServerChange,
  // or with a new key from the editor above.
  const [draft, setDraft] = useState(server)
  const shown = isDropped ? server : normalizeProgressStatuses(draft)
  // One empty name holds back the saving of the whole list, other changes included.
  const isUnnamed = shown.some(({ name }) => !name)
  const { state, error, retry } = useFormAutosave({
    draftKey: JSON.stringify(shown),
    serverKey: JSON.stringify(server),
    canSave: !isDropped && !isUnnamed,
    // onSave takes the whole list, so the current one is read right before and merged in;
    // otherwise a change made elsewhere would be overwritten. When reading fails, nothing is sent.
    save: async (isSure, own) => onSave(mergeStatuses(shown, own, await onRead(), isSure)),
    onServerChange: () => setDraft(server),
    delay: 600,
    keep: isDropped ? undefined : { name: listName, draft, isMerged: true, restore: setDraft },
  })
  /** The one whose name is still to be typed. */
  const [addedId, setAddedId] = useState('')
  const add = () => {
    const added = createProgressStatus(draft, t('progressStatuses.newStatus'))
    // Begins with the shown list, so names typed so far are cleaned at this point.
    setDraft([...shown, added])
    setAddedId(added.id)
  }
  const [leaving, setLeaving] = useState<ProgressStatus | null>(null)
  const remove = (status: ProgressStatus) => {
    // Filters the latest draft, as the list may have changed while the dialog was open.
    setDraft((now) => now.filter(({ id }) => id !== status.id))
    setLeaving(null)
  }
  /** One that was added a moment ago stands for nothing yet. */
  const usesOf = ({ id }: ProgressStatus) => (server.some((status) => status.id === id) ? columnsOf(id) : 0)
  // Undefined and 0 differ: a row with no columns is removed at once, while an unknown number
  // opens the dialog, which then warns without a count.
  const uses = leaving ? usesOf(leaving) : 0
  // The field shows the name as typed, because a cleaned one would change under the cursor. A row
  // that the draft lacks keeps its own name.
  const typedName = ({ id, name }: ProgressStatus) => draft.find((status) => status.id === id)?.name ?? name

  // The order decides: a save under way comes first, and a missing name goes before an error or a
  // waiting change, because nothing is sent until it is filled in.
  const status = () => {
    if (state === 'saving')
      return (
        <>
          <Spinner size={12} />
          {t('common.saving')}
        </>
      )
    if (isUnnamed) return t('progressStatuses.notSaved')
    if (state === 'error')
      return (
        <>
          <span className="text-error">
            {error instanceof Error && error.message ? error.message : t('common.saveError')}
          </span>
          <Button variant="secondary" size="sm" onClick={retry}>
            {t('common.retry')}
          </Button>
        </>
      )
    if (state === 'pending') return t('common.autoSave')
    return (
      <>
        <Check size={12} aria-hidden className="text-success" />
        {t('progressStatuses.saved')}
      </>
    )
  }
  return (
    <>
      {isUnnamed && (
        <Callout tone="warning" role="alert">
          {t('api.progressStatuses.nameRequired')}
        </Callout>
      )}
      <div inert={isDropped} className={isDropped ? 'opacity-40' : undefined}>
        <SortableList
          items={shown}
          className="divide-y divide-line rounded-lg border border-line bg-floor"
          getLabel={({ name }) => name || t('progressStatuses.newStatus')}
          onReorder={(ids) => setDraft((now) => now.map((one) => ({ ...one, order: ids.indexOf(one.id) })))}
          renderRow={(row, { grip }) => (
            <StatusRow
              grip={grip}
              isNew={row.id === addedId}
              status={{ ...row, name: isDropped ? row.name : typedName(row) }}
              onChange={(changes) =>
                setDraft((now) => now.map((one) => (one.id === row.id ? { ...one, ...changes } : one)))
              }
              onDelete={shown.length > 1 ? () => (usesOf(row) === 0 ? remove(row) : setLeaving(row)) : undefined}
            />
          )}
        />
      </div>
      <footer className="flex min-h-8 flex-wrap items-center justify-between gap-2">
        <Button variant="secondary" disabled={isDropped || shown.length >= MOST} onClick={add}>
          <Plus size={14} aria-hidden />
          {t('progressStatuses.add')}
        </Button>
        <p role="status" className="flex items-center gap-2 text-xs text-muted">
          {status()}
        </p>
      </footer>
      <ConfirmDialog
        isOpen={leaving !== null}
        danger
        title={t('progressStatuses.deleteTitle', { name: leaving?.name ?? '' })}
        message={
          uses === undefined ? t('progressStatuses.deleteAnywhere') : t('progressStatuses.deleteUsed', { count: uses })
        }
        confirmLabel={t('common.delete')}
        onConfirm={() => leaving && remove(leaving)}
        onCancel={() => setLeaving(null)}
      />
    </>
  )
}
