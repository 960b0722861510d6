import { Bell, Bot, CircleQuestionMark, Repeat, Split, UserRoundCheck, Zap, type LucideIcon } from 'lucide-react'
import type { PipelineStep } from '../../../api/pipeline-steps.ts'
import type { HueOrColour } from '../../../ui/format/hues.ts'

export type StepKind = PipelineStep['type']

interface KindStyle {
  icon: LucideIcon
  /** Of its step, its panel and its plain links. */
  color: `#${string}`
  hue: HueOrColour
  glow: string
}

/** In the order in which steps are offered. */
export const PIPELINE_STEP_KIND_STYLES: Record<StepKind, KindStyle> = {
  agent_execution: { icon: Bot, color: '#3b82f6', hue: 'sky', glow: 'rgba(56, 189, 248, 0.15)' },
  approval_gate: { icon: UserRoundCheck, color: '#f59e0b', hue: 'amber', glow: 'rgba(245, 158, 11, 0.15)' },
  condition: { icon: Split, color: '#8b5cf6', hue: 'violet', glow: 'rgba(139, 92, 246, 0.15)' },
  notification: { icon: Bell, color: '#22c55e', hue: 'emerald', glow: 'rgba(34, 197, 94, 0.15)' },
  action: { icon: Zap, color: '#818cf8', hue: 'indigo', glow: 'rgba(129, 140, 248, 0.16)' },
  loop: { icon: Repeat, color: '#06b6d4', hue: 'cyan', glow: 'rgba(6, 182, 212, 0.15)' },
}
export const STEP_KINDS = Object.keys(PIPELINE_STEP_KIND_STYLES) as StepKind[]

const UNKNOWN: KindStyle = {
  icon: CircleQuestionMark,
  color: '#94a3b8',
  hue: 'slate',
  glow: 'rgba(148, 163, 184, 0.15)',
}

/** Also for a kind that only a newer cloud knows. */
export const stepKindStyle = (kind: string): KindStyle =>
  (PIPELINE_STEP_KIND_STYLES as Partial<Record<string, KindStyle>>)[kind] ?? UNKNOWN
