import { Button, type ButtonProps } from '../../../ui/Button.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import type { Decisions } from '../data/decisions.ts'

interface Props extends ButtonProps {
  /** Tells it from the other buttons of the same thing. */
  name: string
  decisions: Decisions
}

/** Sends a decision. Until the answer is there it says so and keeps the focus; the buttons beside it wait. */
export function DecisionButton({ name, decisions: { pending }, disabled, onClick, children, ...button }: Props) {
  const isOnItsWay = pending === name
  return (
    <Button
      {...button}
      aria-busy={isOnItsWay || undefined}
      disabled={!isOnItsWay && (disabled || pending !== undefined)}
      onClick={isOnItsWay ? undefined : onClick}
    >
      {isOnItsWay && <Spinner />}
      {children}
    </Button>
  )
}
