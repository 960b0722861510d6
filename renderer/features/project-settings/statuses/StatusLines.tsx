import type { ProgressStatus } from '../../../api/progress-statuses.ts'
import { useText } from '../../../core/i18n.ts'
import { Badge } from '../../../ui/Badge.tsx'
import { formatPercent } from '../../../ui/format/number-format.ts'

/** The list for those who may only read it. */
export function StatusLines({ label, statuses }: { label: string; statuses: readonly ProgressStatus[] }) {
  const t = useText()
  return (
    <ul aria-label={label} className="divide-y divide-line rounded-lg border border-line bg-floor">
      {statuses.map(({ id, name, color, isFinal, progress }) => (
        <li key={id} className="flex min-h-10 items-center gap-2.5 px-3 py-1.5">
          <i aria-hidden className="size-2 shrink-0 rounded-full" style={{ background: color }} />
          <span className="min-w-0 flex-1 wrap-anywhere">{name}</span>
          {isFinal && <Badge variant="success">{t('progressStatuses.final')}</Badge>}
          <span className="w-12 text-right text-muted tabular-nums">{formatPercent(progress)}</span>
        </li>
      ))}
    </ul>
  )
}
