import { X } from 'lucide-react'
import { useState, type KeyboardEvent } from 'react'
import type { ColumnInput } from '../../../api/project-columns.ts'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { NumberField } from '../../../ui/fields/NumberField.tsx'
import { formatPercent } from '../../../ui/format/number-format.ts'
import { useSessionDraft } from '../../../ui/forms/useSessionDraft.ts'
import { IconButton } from '../../../ui/IconButton.tsx'
import { Input } from '../../../ui/Input.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import { useProjectData } from '../../projects/public.ts'
import { useProgressWork } from '../statuses/progress.ts'
import { asPercentage, progressChoices } from './progress-choices.ts'

const CHIP =
  'h-7 rounded-md border border-line px-2.5 text-xs font-medium text-muted tabular-nums transition hover:bg-hover hover:text-ink aria-pressed:border-accent/50 aria-pressed:bg-accent/15 aria-pressed:text-accent-text'

interface Props {
  scopeId: string
  /** Rejects with the reason. */
  add(input: ColumnInput): Promise<void>
  onClose(): void
}

/** A new column at the end of a board, and the progress status that it stands for. */
export function AddColumn({ scopeId, add, onClose }: Props) {
  const t = useText()
  const { progressStatuses } = useProjectData()
  const progress = useProgressWork()
  const [name, setName] = useSessionDraft(`new-column.${scopeId}`)
  /** Null leaves it to the column's name and place. */
  const [percentage, setPercentage] = useState<number | null>(null)
  const [isOther, setOther] = useState(false)
  const [error, setError] = useState('')
  const [isBusy, setBusy] = useState(false)

  const leave = () => {
    setName('')
    onClose()
  }
  /** What was typed is there again the next time. */
  const closeOnEscape = (event: KeyboardEvent) => {
    if (event.key !== 'Escape' || event.nativeEvent.isComposing) return
    event.preventDefault()
    onClose()
  }
  const choose = (next: number | null) => {
    setPercentage(next)
    setOther(false)
  }
  const send = async () => {
    setBusy(true)
    setError('')
    try {
      const known = progressStatuses.find((status) => status.progress === percentage)
      const status = known ?? (percentage === null ? undefined : await progress?.createAt(percentage))
      await add({ name: name.trim(), ...(status && { progressStatusId: status.id }) })
      leave()
    } catch (failure) {
      setError((failure as Error).message)
      setBusy(false)
    }
  }
  return (
    <form
      aria-label={t('overview.addColumn')}
      className="grid grid-cols-1 gap-2 border-t border-line p-3"
      onSubmit={(event) => {
        event.preventDefault()
        if (name.trim() && !isBusy) void send()
      }}
    >
      <div className="flex items-center gap-2">
        <div className="min-w-0 flex-1">
          <Input
            autoFocus
            autoComplete="off"
            aria-label={t('overview.columnNamePlaceholder')}
            placeholder={t('overview.columnNamePlaceholder')}
            value={name}
            onChange={({ target }) => setName(target.value)}
            onKeyDown={closeOnEscape}
          />
        </div>
        <Button type="submit" className="h-9" disabled={isBusy || !name.trim()}>
          {isBusy && <Spinner />}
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
                setPercentage(next === null ? null : asPercentage(next))
                setOther(next !== null)
              }}
            />
            %
          </span>
        )}
      </div>
      {error && (
        <Callout tone="error" role="alert">
          {error}
        </Callout>
      )}
    </form>
  )
}
