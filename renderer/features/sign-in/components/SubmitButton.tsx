/*
 * Renders the submit button of a form, locked while busy. The caller's props are spread before
 * disabled and aria-busy, so they can't unlock a form under way.
 */
import { Button, type ButtonProps } from '../../../ui/Button.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'

interface Props extends Omit<ButtonProps, 'children'> {
  label: string
  busyLabel: string
  busy: boolean
}

export const SubmitButton = ({ label, busyLabel, busy, disabled, ...rest }: Props) => (
  <Button
    type="submit"
    variant="primary-marketing"
    size="lg"
    className="w-full"
    data-fairy-cta=""
    {...rest}
    disabled={busy || disabled}
    aria-busy={busy}
  >
    {busy && <Spinner />}
    {busy ? busyLabel : label}
  </Button>
)
