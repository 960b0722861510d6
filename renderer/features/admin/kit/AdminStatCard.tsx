import type { ReactNode } from 'react'
import { formatNumber } from '../../../ui/format/number-format.ts'
import { FigureTile } from '../../../ui/layout/FigureTile.tsx'
import { formatAdminPercent } from './format.ts'

interface AdminStatTrend {
  /** In percent. */
  value: number
  /** Against what it is measured. */
  label: string
}

interface Props {
  label: string
  /** A text shows as it is: amounts and percentages come written out. */
  value: number | string
  /** 14 px. */
  icon?: ReactNode
  trend?: AdminStatTrend
}

function TrendLine({ value, label }: AdminStatTrend) {
  const isUp = value >= 0
  return (
    <span className={`inline-flex items-center gap-1.5 ${isUp ? 'text-success' : 'text-error'}`}>
      <span className="grid size-4 place-items-center rounded-full bg-current/15 text-2xs leading-none font-semibold">
        {isUp ? '+' : '-'}
      </span>
      {formatAdminPercent(Math.abs(value))} {label}
    </span>
  )
}

/** One figure and what it counts. */
export function AdminStatCard({ label, value, icon, trend }: Props) {
  return (
    <FigureTile
      label={label}
      value={typeof value === 'number' ? formatNumber(value) : (value ?? '—')}
      icon={icon}
      detail={trend && <TrendLine {...trend} />}
    />
  )
}
