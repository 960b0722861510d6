/*
 * Draws the round mark of a phase, with a tint and a number or icon that look picks from the state
 * and the accepted percentage. The first test that fits wins, so their order matters.
 */
import { Check, Lock, Sparkles } from 'lucide-react'
import type { PhaseState } from '../logic/phase-state.ts'

interface Props {
  /** From 0. */
  index: number
  state: PhaseState | undefined
  /** How much is accepted. */
  percent: number | null
}

function look({ index, state, percent }: Props) {
  // Comes before the states, so even a locked phase gets the check at 100.
  if (percent === 100) return { tint: 'border-success/40 bg-success/15 text-success', mark: <Check /> }
  // Both 0 and null fail here and fall through to the next line. Index 2 shows a 3 either way, in
  // the accent tint at 40 percent and in the ai tint at 0.
  if (state === 'executed' && percent)
    return { tint: 'border-accent/40 bg-accent/15 text-accent-text', mark: index + 1 }
  if (state === 'executed') return { tint: 'border-ai/40 bg-ai/15 text-ai-text', mark: index + 1 }
  if (state === 'next') return { tint: 'border-accent/40 bg-accent/15 text-accent-text', mark: <Sparkles /> }
  if (state === 'locked') return { tint: 'border-line bg-elevated text-faint', mark: <Lock /> }
  return { tint: 'border-line-strong bg-elevated text-muted', mark: index + 1 }
}

/** Where the phase stands on the line: its words say the same. */
export function PhaseMarker(props: Props) {
  const { tint, mark } = look(props)
  return (
    <span aria-hidden className="relative mt-2.5 size-8 shrink-0 rounded-full bg-floor">
      <span
        className={`grid size-full place-items-center rounded-full border text-xs font-semibold tabular-nums [&_svg]:size-3.5 ${tint}`}
      >
        {mark}
      </span>
    </span>
  )
}
