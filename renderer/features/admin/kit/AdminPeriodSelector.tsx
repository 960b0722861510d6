/*
 * Offers the periods of `ADMIN_PERIODS` as a row of choices; it keeps no state, so the choice
 * moves only when the caller passes a new `value` after `onChange`.
 */
import { useText } from '../../../core/i18n.ts'
import { ChoiceButtons } from '../../../ui/ChoiceButtons.tsx'
import { ADMIN_PERIODS, periodLabel, type AdminPeriod } from './periods.ts'

interface Props {
  value: AdminPeriod
  onChange(period: AdminPeriod): void
}

/** For how long back the figures below are reckoned. */
export function AdminPeriodSelector({ value, onChange }: Props) {
  const t = useText()
  return (
    <ChoiceButtons
      label={t('admin.period.label')}
      value={value}
      options={ADMIN_PERIODS.map((period) => ({ value: period, label: t(periodLabel(period)), tone: 'indigo' }))}
      onChange={onChange}
    />
  )
}
