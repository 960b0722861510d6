import { Checkbox } from '../../ui/Checkbox.tsx'
import { Spinner } from '../../ui/Spinner.tsx'

interface Props {
  label: string
  checked: boolean
  isBusy?: boolean
  onChange(checked: boolean): void
}

/** A wish that people can tick, with its words beside the box. */
export const CheckLine = ({ label, checked, isBusy = false, onChange }: Props) => (
  <label className="flex w-fit items-center gap-2.5 text-xs leading-4.5 text-muted">
    <Checkbox ariaLabel={label} checked={checked} disabled={isBusy} onChange={onChange} />
    <span>{label}</span>
    {isBusy && <Spinner size={12} />}
  </label>
)
