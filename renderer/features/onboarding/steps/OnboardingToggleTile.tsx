/*
 * Draws a button that is switched on and off, with the state held by the caller.
 */
import { Check, Plus } from 'lucide-react'
import { tileClassName } from './tile-look.ts'

interface Props {
  /**
   * Drives the pressed state, the colours and the icon together. While it is off, a plus and a
   * dashed border mark the tile as something to add.
   */
  active: boolean
  heading: string
  supporting: string
  onClick(): void
}

export const OnboardingToggleTile = ({ active, heading, supporting, onClick }: Props) => (
  <button
    type="button"
    aria-pressed={active}
    onClick={onClick}
    className={tileClassName(active, 'accent', active ? '' : 'border-dashed')}
  >
    <span aria-hidden className={`mt-0.5 ${active ? 'text-accent' : 'text-faint'}`}>
      {active ? <Check size={16} /> : <Plus size={16} />}
    </span>
    <span className="min-w-0">
      <span className="block text-md leading-5 font-medium">{heading}</span>
      <span className="mt-0.5 block leading-4.5 text-muted">{supporting}</span>
    </span>
  </button>
)
