import { Checkbox } from '../../../ui/Checkbox.tsx'

interface Props {
  checked: boolean
  disabled: boolean
  label: string
  /** Which one of several alike, for screen readers. */
  about?: string
  hint?: string
  onChange(): void
}

/** A check box with its words beside it, which can be pressed too. */
export const CheckLine = ({ checked, disabled, label, about, hint, onChange }: Props) => (
  // oxlint-disable-next-line jsx-a11y/label-has-associated-control -- the check box is a button inside
  <label className="flex w-fit items-start gap-2 text-xs leading-4.5">
    <Checkbox
      checked={checked}
      disabled={disabled}
      ariaLabel={about ? `${label} ${about}` : label}
      onChange={onChange}
      className="mt-px"
    />
    <span className={disabled ? 'opacity-60' : ''}>
      {label}
      {hint && <span className="block text-muted">{hint}</span>}
    </span>
  </label>
)
