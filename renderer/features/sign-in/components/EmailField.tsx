/*
 * A controlled email input shared by several forms; the parent keeps the value, and the prop named
 * of selects the label and placeholder, so 'register' reads auth.register.email.
 */
import { useText } from '../../../core/i18n.ts'
import { Input } from '../../../ui/Input.tsx'
import { lookAtField } from '../logic/persona-looks.ts'

interface Props {
  /** Whose words stand on it. */
  of: 'login' | 'register' | 'forgotPassword'
  /**
   * Passed on untrimmed; NewAccountForm trims it when submitting.
   */
  value: string
  onChange(value: string): void
}

/** The address with which every way in begins. */
export function EmailField({ of, value, onChange }: Props) {
  const t = useText()
  return (
    <Input
      label={t(`auth.${of}.email`)}
      type="email"
      autoComplete="email"
      placeholder={t(`auth.${of}.emailPlaceholder`)}
      required
      data-pell-focus=""
      value={value}
      onFocus={lookAtField}
      onChange={({ target }) => onChange(target.value)}
    />
  )
}
