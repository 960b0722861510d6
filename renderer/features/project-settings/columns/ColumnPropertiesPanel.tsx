/*
 * Edits the name, colour, card limit and progress status of one column, each as an optimistic
 * value with its own save. A change shows at once, goes to the board's work as an update of that
 * single field, and on failure puts its message into an error line that the four fields share. The
 * summary is calculated from these optimistic values and not from the stored column, so the
 * status, colour and limit shown react before the server has answered. The outer panel finds the
 * column and starts a fresh editor for each id.
 */
import { Check } from 'lucide-react'
import { statusForColumn } from '../../../api/progress-status-rules.ts'
import type { ScopeColumn } from '../../../api/project-columns.ts'
import { useText } from '../../../core/i18n.ts'
import { useErrorLine } from '../../../ui/behaviour/useErrorLine.ts'
import { Badge } from '../../../ui/Badge.tsx'
import { useSerializedOptimisticValue } from '../../../ui/behaviour/useSerializedOptimisticValue.ts'
import { ColorPicker } from '../../../ui/color/ColorPicker.tsx'
import { formatPercent } from '../../../ui/format/number-format.ts'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { SectionHeading } from '../../../ui/layout/SectionHeading.tsx'
import { useBoardWork, useProjectData } from '../../projects/public.ts'
import { useColorNames } from '../color-names.ts'
import { useColumn } from './column.ts'
import { ColumnLimit } from './ColumnLimit.tsx'
import { ColumnStatus } from './ColumnStatus.tsx'
import { CommittedInput } from './CommittedInput.tsx'
import { roomOf } from './limit.ts'

/**
 * The column together with its board and position, once it has been found; the editor is not
 * rendered without it.
 */
type Found = NonNullable<ReturnType<typeof useColumn>['found']>

/** One field of the column: a change shows at once, and goes back when the cloud refuses it. */
function useField<Name extends 'name' | 'color' | 'wipLimit' | 'progressStatusId'>(
  { column, scopeId }: Found,
  name: Name,
  tell: (error: string) => void,
) {
  const { columnsOf } = useBoardWork()
  // Null is part of each value, because a missing setting is shown and sent as null.
  type Value = NonNullable<ScopeColumn[Name]> | null
  // Turns undefined into null, so that there is one form of not set to compare with. The callback
  // saves one value and answers whether that worked.
  return useSerializedOptimisticValue<Value>((column[name] ?? null) as Value, async (next) => {
    // Starting any save clears the message of the one before, whichever field it came from.
    tell('')
    try {
      // The computed key sends just this field, so saving the colour does not write back an older
      // name or limit.
      await columnsOf(scopeId)?.update(column.id, { [name]: next })
      return true
    } catch (failure) {
      // The failure ends here: its message is shown, and false tells the optimistic value that the
      // save was refused.
      tell((failure as Error).message)
      return false
    }
  })
}

function ColumnPropertiesEditor({ found }: { found: Found }) {
  const t = useText()
  const { progressStatuses } = useProjectData()
  const { message: error, show: setError } = useErrorLine()
  // The plain setter is left out, because the name is changed only through the save that answers
  // whether it worked. An empty name is not sent at all.
  const [name, , saveName] = useField(found, 'name', setError)
  // Null means that the column has no colour of its own. The picker gets this value and not the
  // resolved one, so that a colour taken from the status does not look chosen.
  const [ownColor, setColor] = useField(found, 'color', setError)
  const [limit, setLimit, saveLimit] = useField(found, 'wipLimit', setError)
  const [progressStatusId, setStatus] = useField(found, 'progressStatusId', setError)
  const { column, count, index, columns } = found
  // The chosen progressStatusId replaces the stored one before the status is worked out. The index
  // and the number of columns go in too, so the result can depend on the position on the board.
  const status = statusForColumn(progressStatuses, { ...column, progressStatusId }, columns.length, index, columns)
  // The column's own colour wins; after a reset, the colour of the status shows through.
  const color = ownColor ?? status.color
  // Uses the optimistic limit, so lowering it below the count turns the figure to the warning
  // colour at once.
  const { isFull } = roomOf(count, limit)
  return (
    <div className="grid gap-5">
      {error && (
        <Callout tone="error" role="alert">
          {error}
        </Callout>
      )}
      <CommittedInput
        label={t('column.name')}
        value={name ?? ''}
        onCommit={(typed) => (typed ? saveName(() => typed) : undefined)}
      />
      <div className="relative overflow-hidden rounded-lg border border-line bg-floor py-3 pr-4 pl-5">
        <i aria-hidden className="absolute inset-y-0 left-0 w-1" style={{ background: color }} />
        <p className="text-xs text-muted">{t('column.activeStatus')}</p>
        <p className="flex min-h-7 items-center gap-2 font-semibold">
          <i aria-hidden className="size-2 shrink-0 rounded-full" style={{ background: color }} />
          <span className="truncate">{status.name}</span>
          {status.isFinal && (
            <Badge variant="success">
              <Check aria-hidden />
              {t('column.finalStatus')}
            </Badge>
          )}
          <span className="ml-auto tabular-nums">{formatPercent(status.progress)}</span>
        </p>
        <div aria-hidden className="my-2 h-1 overflow-hidden rounded-full bg-press">
          <div className="h-full rounded-full" style={{ width: `${status.progress}%`, background: color }} />
        </div>
        <dl className="flex flex-wrap gap-x-6 text-xs">
          <div className="flex gap-1.5">
            <dt className="text-muted">{t('column.cardsCount')}</dt>
            <dd className="tabular-nums">{count}</dd>
          </div>
          <div className="flex gap-1.5">
            <dt className="text-muted">{t('column.wipLimit')}</dt>
            <dd className={`tabular-nums ${isFull ? 'text-warning' : ''}`}>
              {limit === null ? t('column.noWipLimitShort') : `${count}/${limit}`}
            </dd>
          </div>
        </dl>
      </div>
      <ColumnStatus current={status} onChoose={(id) => setStatus(() => id)} />
      <section className="grid gap-2">
        <SectionHeading level={3} title={t('column.color')} />
        <ColorPicker
          value={ownColor}
          nameOf={useColorNames()}
          labels={{ clear: t('column.resetColor') }}
          onChange={(next) => setColor(() => next)}
        />
      </section>
      <ColumnLimit limit={limit} count={count} onChange={setLimit} save={saveLimit} />
    </div>
  )
}

/** The settings of one column, of whichever board. Each is saved by itself. */
export function ColumnPropertiesPanel({ columnId }: { columnId: string }) {
  const { found } = useColumn(columnId)
  // The key makes a new editor for another column. Without it, the optimistic values and the error
  // of the previous column could stay on screen. Nothing is shown while no column is found.
  return found && <ColumnPropertiesEditor key={columnId} found={found} />
}
