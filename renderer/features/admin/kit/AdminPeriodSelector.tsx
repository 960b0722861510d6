import { useText } from '../../../core/i18n.ts'
import { ADMIN_PERIODS, periodLabel, type AdminPeriod } from './periods.ts'

interface Props {
  value: AdminPeriod
  onChange(period: AdminPeriod): void
}

/** For how long back the figures below are reckoned. */
export function AdminPeriodSelector({ value, onChange }: Props) {
  const t = useText()
  return (
    <div
      role="group"
      aria-label={t('admin.period.label')}
      className="flex h-8 w-max rounded-lg border border-line bg-surface p-0.5"
    >
      {ADMIN_PERIODS.map((period) => (
        <button
          key={period}
          type="button"
          aria-pressed={period === value}
          className="rounded-md px-3 text-muted transition hover:text-ink aria-pressed:bg-indigo/20 aria-pressed:text-ink"
          onClick={() => onChange(period)}
        >
          {t(periodLabel(period))}
        </button>
      ))}
    </div>
  )
}
