/*
 * A form that takes a name and an optional percentage and hands them to an outbox, which sends
 * each entry through send. Sending first finds or creates the progress status for the percentage
 * and then adds the column with its id. The name field is emptied right after an entry is handed
 * over, so the next column can be typed while earlier ones are under way. Submitting with the
 * button also marks the column as the last, and the form then closes once no entry is left and the
 * field is empty.
 */
import { X } from 'lucide-react'
import { useEffect, useEffectEvent, useState, type KeyboardEvent } from 'react'
import type { ColumnInput } from '../../../api/project-columns.ts'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { NumberField } from '../../../ui/fields/NumberField.tsx'
import { formatPercent } from '../../../ui/format/number-format.ts'
import { isThere, type Attempt } from '../../../ui/forms/made-once.ts'
import { UnsentEntries } from '../../../ui/forms/UnsentEntries.tsx'
import { useOutbox } from '../../../ui/forms/useOutbox.ts'
import { useSessionDraft } from '../../../ui/forms/useSessionDraft.ts'
import { IconButton } from '../../../ui/IconButton.tsx'
import { Input } from '../../../ui/Input.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { useProjectData, type ColumnPlace } from '../../projects/public.ts'
import { useProgressWork } from '../statuses/progress.ts'
import { asPercentage, progressChoices } from './progress-choices.ts'
import type { TypedColumn } from './send-column.ts'

const CHIP =
  'h-7 rounded-md border border-line px-2.5 text-xs font-medium text-muted tabular-nums transition hover:bg-hover hover:text-ink aria-pressed:border-accent/50 aria-pressed:bg-accent/15 aria-pressed:text-accent-text'

interface Props {
  scopeId: string
  /** What the board shows already. */
  columns: readonly { id: string; name: string }[]
  /** Rejects with the reason. */
  add(input: ColumnInput, attempt: Attempt): Promise<void>
  onClose(): void
}

/**
 * New columns at the end of a board, and the progress status that each stands for. Enter adds one and goes on to the
 * next; the button adds the last.
 */
export function AddColumn({ scopeId, columns, add, onClose }: Props) {
  const t = useText()
  const { orgSlug, wsSlug, projectId, progressStatuses } = useProjectData()
  const progress = useProgressWork()
  // Kept as a session draft for each board, so closing with Escape does not lose the text. The
  // percentage is plain state and starts at automatic each time.
  const [name, setName] = useSessionDraft(`new-column.${scopeId}`)
  const [percentage, setPercentage] = useState<TypedColumn['percentage']>(null)
  // Tells whether the percentage came from the free number field. Then no preset is shown as
  // pressed, even if the number equals one of them.
  const [isOther, setOther] = useState(false)
  const [isLast, setLast] = useState(false)
  const send = async (wanted: TypedColumn, attempt: Attempt) => {
    // An existing status with the same progress is reused: at 50, a status that already stands at
    // 50 is taken and none is created.
    const known = progressStatuses.find((status) => status.progress === wanted.percentage)
    // The status has to exist before the column, which refers to it by id. If creating it fails,
    // the column is not added in this attempt.
    const status = known ?? (wanted.percentage === null ? undefined : await progress?.createAt(wanted.percentage))
    // Without a status the field is left out altogether, not sent as undefined.
    await add({ name: wanted.name, ...(status && { progressStatusId: status.id }) }, attempt)
  }
  const unsent = useOutbox<TypedColumn, ColumnPlace>(
    `new-column:${scopeId}`,
    { orgSlug, wsSlug, projectId, scopeId },
    (entry) => send(entry.input, entry),
    'column.error.add',
    {
      isEmpty: name === '',
      // Puts a column back into the fields. The last mark is taken off as well, because with it
      // still set, emptying the name could close the form under the person who is correcting it.
      write(column) {
        setName(column.name)
        setPercentage(column.percentage)
        setLast(false)
      },
    },
  )
  // Text in the field counts as not stored, so a name typed after pressing the button keeps the
  // form open.
  const isAllStored = unsent.entries.length === 0 && name === ''
  // Calls the current onClose without making it a dependency, so a new callback from the parent
  // does not run the effect again.
  const finish = useEffectEvent(onClose)
  useEffect(() => {
    if (isLast && isAllStored) finish()
  }, [isLast, isAllStored])

  // Cancelling gives up the draft, unlike Escape, so the name is emptied before the form closes.
  const leave = () => {
    unsent.forgetReturned()
    setName('')
    onClose()
  }
  /** What was typed is there again the next time. */
  const closeOnEscape = (event: KeyboardEvent) => {
    // A key pressed during composition belongs to the input method, where Escape dismisses a
    // suggestion and must not close the form.
    if (event.key !== 'Escape' || event.nativeEvent.isComposing) return
    event.preventDefault()
    onClose()
  }
  // Used by the presets and for resetting. It leaves the free field, which then shows empty.
  const choose = (next: number | null) => {
    setPercentage(next)
    setOther(false)
  }
  // Answers whether something was handed over. A name of blanks alone is refused, and ' Review '
  // goes out as 'Review'.
  const submit = () => {
    if (!name.trim()) return false
    unsent.add({ name: name.trim(), percentage })
    setName('')
    // The next column starts at automatic and does not inherit the percentage of the one before.
    choose(null)
    return true
  }
  return (
    <form
      aria-label={t('overview.addColumn')}
      className="grid gap-2 border-t border-line p-3"
      onSubmit={(event) => {
        event.preventDefault()
        // Only an accepted name marks the end, so submitting an empty field leaves the form open.
        if (submit()) setLast(true)
      }}
    >
      <UnsentEntries
        entries={unsent.entries.filter((entry) => !isThere(entry, columns, (one) => one.name === entry.input.name))}
        onRetry={unsent.retry}
        onDrop={unsent.drop}
      />
      <div className="flex items-center gap-2">
        <div className="min-w-0 flex-1">
          <Input
            autoFocus
            autoComplete="off"
            aria-label={t('overview.columnNamePlaceholder')}
            placeholder={t('overview.columnNamePlaceholder')}
            value={name}
            onChange={({ target }) => {
              unsent.noteTyped(target.value)
              setName(target.value)
            }}
            onKeyDown={(event) => {
              closeOnEscape(event)
              if (event.key !== 'Enter' || event.nativeEvent.isComposing) return
              // Without this, Enter would also submit the form, which would set the last mark and
              // close it instead of going on to the next column.
              event.preventDefault()
              submit()
            }}
          />
        </div>
        <Button type="submit" className="h-9" disabled={!name.trim()}>
          {t('common.add')}
        </Button>
        <IconButton icon={<X />} label={t('common.cancel')} onClick={leave} />
      </div>
      <div role="group" aria-label={t('column.progressPresets')} className="flex flex-wrap items-center gap-1.5">
        <span className="mr-auto text-xs text-muted">{t('column.exactProgress')}</span>
        <button type="button" aria-pressed={percentage === null} className={CHIP} onClick={() => choose(null)}>
          {t('column.progressAuto')}
        </button>
        {progressChoices(progressStatuses, progress !== null).map((choice) => (
          <button
            key={choice}
            type="button"
            aria-pressed={!isOther && choice === percentage}
            className={CHIP}
            onClick={() => choose(choice)}
          >
            {formatPercent(choice)}
          </button>
        ))}
        {progress && (
          <span className="flex w-20 items-center gap-1 text-xs text-muted">
            <NumberField
              mayBeEmpty
              aria-label={t('column.progressOther')}
              placeholder={t('column.progressOther')}
              className="quillon-input-compact h-7!"
              onKeyDown={closeOnEscape}
              value={isOther ? percentage : null}
              onChange={(next) => {
                // An emptied field means automatic again; a number goes through asPercentage
                // before it is kept.
                setPercentage(next === null ? null : asPercentage(next))
                setOther(next !== null)
              }}
            />
            %
          </span>
        )}
      </div>
      {unsent.error && (
        <Callout tone="error" role="alert">
          {unsent.error}
        </Callout>
      )}
    </form>
  )
}
