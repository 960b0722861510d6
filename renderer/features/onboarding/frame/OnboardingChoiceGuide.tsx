/*
 * Shows one line telling whether a single option or several may be picked. The selected count and
 * the tip appear only when `multiple` is true, so a single choice ignores both.
 */
import { OnboardingInfoTip } from './OnboardingInfoTip.tsx'

interface Props {
  multiple: boolean
  singleLabel: string
  multipleLabel: string
  selectedCountLabel?: string
  tip?: string
}

export const OnboardingChoiceGuide = ({ multiple, singleLabel, multipleLabel, selectedCountLabel, tip }: Props) => (
  <p className="mb-2 flex min-h-6 items-center gap-1.5 text-xs text-muted">
    {multiple ? multipleLabel : singleLabel}
    {multiple && selectedCountLabel && <span className="text-faint tabular-nums">· {selectedCountLabel}</span>}
    {multiple && tip && <OnboardingInfoTip text={tip} />}
  </p>
)
