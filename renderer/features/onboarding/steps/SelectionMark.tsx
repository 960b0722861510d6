import { Check } from 'lucide-react'

/** Square where several can be chosen, round where one can. */
export const SelectionMark = ({ isSelected, isMultiple = true }: { isSelected: boolean; isMultiple?: boolean }) => (
  <span
    aria-hidden
    className={`grid size-4.5 shrink-0 place-items-center border transition ${isMultiple ? 'rounded-xs' : 'rounded-full'} ${isSelected ? 'border-accent-fill bg-accent-fill text-white' : 'border-line-strong bg-floor'}`}
  >
    {isSelected && <Check size={12} strokeWidth={3} className="onboarding-check" />}
  </span>
)
