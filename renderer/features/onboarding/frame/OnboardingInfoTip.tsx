import { Info } from 'lucide-react'
import { Tooltip } from '../../../ui/Tooltip.tsx'

/** A small mark that explains itself. */
export const OnboardingInfoTip = ({ text }: { text: string }) => (
  <Tooltip text={text} delay={120}>
    <button
      type="button"
      aria-label={text}
      className="grid size-6 place-items-center rounded-full text-faint hover:text-ink"
    >
      <Info size={14} aria-hidden />
    </button>
  </Tooltip>
)
