/*
 * Shows the memory entries of one team and offers adding, replacing and deleting them to those who
 * may manage it. The section owns the query and hands its reload down to the form, so both check a
 * write against entries fetched just now instead of the cached list. Saving goes: reload, compare,
 * upsert, reload, close. Deleting goes through changeOnce with the same reload as its check. A
 * failure ends as a text in the component that started the action.
 */
import { useQuery } from '@tanstack/react-query'
import { Plus, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { deleteTeamMemory, listTeamMemories, upsertTeamMemory, type TeamMemory } from '../../../api/teams.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { useEscapeLayer } from '../../../ui/behaviour/escape.ts'
import { useBusyIds } from '../../../ui/behaviour/useBusyIds.ts'
import { Button } from '../../../ui/Button.tsx'
import { ConfirmDialog } from '../../../ui/ConfirmDialog.tsx'
import { changeOnce } from '../../../ui/forms/change-once.ts'
import { useSessionDraft } from '../../../ui/forms/useSessionDraft.ts'
import { IconButton } from '../../../ui/IconButton.tsx'
import { Input } from '../../../ui/Input.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { SectionHeading } from '../../../ui/layout/SectionHeading.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import { Textarea } from '../../../ui/Textarea.tsx'

interface Props {
  orgSlug: string
  wsSlug: string
  teamId: string
  canManage: boolean
}

interface FormProps extends Omit<Props, 'canManage'> {
  /** The entries as they are now: somebody else may have written one since. */
  reload(): Promise<readonly TeamMemory[]>
  onClose(): void
}

function MemoryForm({ orgSlug, wsSlug, teamId, reload, onClose }: FormProps) {
  const t = useText()
  // The draft names carry the team id, so what was typed for one team doesn't turn up in the form
  // of another.
  const [key, setKey, keyTaken] = useSessionDraft(`team-memory.${teamId}.key`)
  const [value, setValue, valueTaken] = useSessionDraft(`team-memory.${teamId}.value`)
  const [isBusy, setBusy] = useState(false)
  const [error, setError] = useState('')
  /** What would be written over. */
  const [known, setKnown] = useState<TeamMemory | null>(null)

  // mayReplace is false when the form is submitted and true when the dialog has been confirmed.
  // With false, a fresh list is searched for the same trimmed key: typing " deploy " while
  // "deploy" is stored with another value opens the dialog and sends nothing. With true the lookup
  // is skipped, or the same conflict would bring up the dialog again after each confirmation.
  const save = async (mayReplace: boolean) => {
    // The save button is marked busy but not disabled, so a second submit has to be turned away
    // here.
    if (isBusy) return
    // Blank text counts as missing, for the key and the value alike. The trimming is for the
    // checks only: the text is sent as it was typed.
    if (!key.trim()) return setError(t('api.memory.keyRequired'))
    if (!value.trim()) return setError(t('api.memory.valueRequired'))
    setBusy(true)
    setError('')
    try {
      const same = mayReplace ? undefined : (await reload()).find((entry) => entry.key?.trim() === key.trim())
      // An entry that already has this very value is no conflict and goes on to the upsert without
      // a question. Unlike the key, the value is compared untrimmed, so "a" against "a " does open
      // the dialog.
      if (same && same.value !== value) setKnown(same)
      else {
        await upsertTeamMemory(orgSlug, wsSlug, teamId, { key, value })
        // Reached only after the upsert has resolved. A failed one jumps to the catch, and the
        // typed text stays in the fields for another try.
        keyTaken(key)
        valueTaken(value)
        // Waited for before closing, so the list already holds the new entry when the form goes
        // away.
        await reload()
        onClose()
      }
    } catch (failure) {
      setError(safeErrorMessage(failure, t('api.teams.upsertMemoryFailed')))
    }
    // The catch doesn't throw again, so this runs after success, conflict and failure alike, and
    // the form can be submitted once more.
    setBusy(false)
  }
  // It closes the form, and not the panel around it; what was typed waits for the next time.
  useEscapeLayer(true, onClose)
  return (
    <form
      className="mb-3 grid gap-2.5 rounded-lg border border-line-strong bg-elevated p-3"
      onSubmit={(event) => {
        // Without this the browser would submit the form itself and load the page anew.
        event.preventDefault()
        void save(false)
      }}
    >
      <Input
        autoFocus
        aria-label={t('team.teams.memoryKeyPlaceholder')}
        placeholder={t('team.teams.memoryKeyPlaceholder')}
        className="font-mono"
        value={key}
        onChange={(event) => setKey(event.target.value)}
      />
      <Textarea
        id="team-memory-value"
        aria-label={t('team.teams.memoryValuePlaceholder')}
        placeholder={t('team.teams.memoryValuePlaceholder')}
        rows={3}
        className="resize-none!"
        value={value}
        onChange={(event) => setValue(event.target.value)}
      />
      {error && (
        <Callout tone="error" role="alert">
          {error}
        </Callout>
      )}
      <div className="flex justify-end gap-2">
        <Button variant="ghost" size="sm" onClick={onClose}>
          {t('common.cancel')}
        </Button>
        <Button type="submit" size="sm" aria-busy={isBusy}>
          {isBusy && <Spinner />}
          {t('common.save')}
        </Button>
      </div>
      <ConfirmDialog
        isOpen={known !== null}
        title={t('team.teams.replaceMemoryTitle')}
        message={t('team.teams.replaceMemoryMessage', { key: known?.key ?? '', value: known?.value ?? '' })}
        confirmLabel={t('team.teams.replaceMemory')}
        onConfirm={() => {
          // Clearing known closes the dialog before the write starts. The write takes the key and
          // value of the form, not those of the entry in known.
          setKnown(null)
          return save(true)
        }}
        onCancel={() => setKnown(null)}
      />
    </form>
  )
}

/** What a whole team remembers, its agents too. */
export function TeamMemorySection({ orgSlug, wsSlug, teamId, canManage }: Props) {
  const t = useText()
  const { isBusy, during } = useBusyIds()
  const [isAdding, setAdding] = useState(false)
  const [error, setError] = useState('')
  // Org, workspace and team are in the key, so each team has a cache entry of its own. With
  // refetchOnMount set to 'always', mounting fetches again even while the cached list still counts
  // as fresh.
  const {
    data,
    error: loadError,
    refetch,
  } = useQuery({
    queryKey: ['team-memories', orgSlug, wsSlug, teamId],
    queryFn: () => listTeamMemories(orgSlug, wsSlug, teamId),
    refetchOnMount: 'always',
  })
  // throwOnError makes a failed refetch reject. Without it the promise would resolve with the old
  // data, and save and remove would take a stale list for the present one.
  const reload = async () => (await refetch({ throwOnError: true })).data ?? []
  const remove = async ({ id }: TeamMemory) => {
    // Busy is tracked by entry id: a second click on the same entry is dropped, while another
    // entry can still be deleted.
    if (isBusy(id)) return
    setError('')
    try {
      await during(id, async () => {
        // changeOnce gets the delete together with a way to tell whether it has taken effect,
        // which is the case once the id is missing from a newly read list.
        await changeOnce(() => deleteTeamMemory(orgSlug, wsSlug, teamId, id), {
          read: reload,
          // An empty list counts as done too, since some gives false there.
          isDone: (all) => !all.some((entry) => entry.id === id),
        })
        // Stands inside the callback, so the work handed to during ends only when the new list has
        // arrived.
        await reload()
      })
    } catch (failure) {
      setError(safeErrorMessage(failure, t('api.teams.deleteMemoryFailed')))
    }
  }
  // A failed delete hides a loading error until the next delete clears it; the callout shows one
  // text at a time.
  const message = error || (loadError ? safeErrorMessage(loadError, t('common.loadingError')) : '')
  return (
    <section>
      <SectionHeading title={t('team.teams.sharedMemory')} level={3}>
        {canManage && !isAdding && (
          <Button variant="ghost" size="sm" onClick={() => setAdding(true)}>
            <Plus size={14} aria-hidden />
            {t('team.teams.addMemory')}
          </Button>
        )}
      </SectionHeading>
      {message && (
        <Callout tone="error" role="alert" className="mb-2">
          {message}
        </Callout>
      )}
      {isAdding && (
        <MemoryForm
          orgSlug={orgSlug}
          wsSlug={wsSlug}
          teamId={teamId}
          reload={reload}
          onClose={() => setAdding(false)}
        />
      )}
      {data?.length === 0 && !isAdding && <p className="text-muted">{t('team.teams.noMemory')}</p>}
      <ul className="divide-y divide-line">
        {data?.map((entry) => (
          <li key={entry.id} className="flex items-start gap-3 py-2.5">
            <div className="min-w-0 flex-1">
              <p className="font-mono text-xs leading-4.5 wrap-anywhere text-muted">{entry.key}</p>
              <p className="mt-0.5 leading-5 wrap-anywhere whitespace-pre-line">{entry.value}</p>
            </div>
            {canManage && (
              <IconButton
                size="sm"
                icon={<Trash2 />}
                label={t('team.teams.deleteMemory', { key: entry.key })}
                aria-busy={isBusy(entry.id)}
                onClick={() => void remove(entry)}
              />
            )}
          </li>
        ))}
      </ul>
    </section>
  )
}
