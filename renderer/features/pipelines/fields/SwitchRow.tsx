import { useText } from '../../../core/i18n.ts'
import { Toggle } from '../../../ui/Toggle.tsx'
import { Reading, useCanEdit } from './reading.tsx'

interface Props {
  label: string
  checked: boolean
  onChange(next: boolean): void
}

/** Yes or no: the question at the left, its switch at the right. */
export function SwitchRow({ label, checked, onChange }: Props) {
  const t = useText()
  if (!useCanEdit()) return <Reading label={label}>{t(checked ? 'common.yes' : 'common.no')}</Reading>
  return (
    <div className="flex min-h-8 items-center justify-between gap-3">
      <span aria-hidden>{label}</span>
      <Toggle checked={checked} ariaLabel={label} onChange={onChange} />
    </div>
  )
}
