import { Bell, Bot, CircleQuestionMark, Repeat, Split, UserRoundCheck, Zap, type LucideIcon } from 'lucide-react'
import type { PipelineStep } from '../../../api/pipeline-steps.ts'

export type StepKind = PipelineStep['type']

interface KindStyle {
  icon: LucideIcon
  /** Of its step, its panel and its plain links. */
  color: `#${string}`
}

/** In the order in which steps are offered. */
export const PIPELINE_STEP_KIND_STYLES: Record<StepKind, KindStyle> = {
  agent_execution: { icon: Bot, color: '#3b82f6' },
  approval_gate: { icon: UserRoundCheck, color: '#f59e0b' },
  condition: { icon: Split, color: '#8b5cf6' },
  notification: { icon: Bell, color: '#22c55e' },
  action: { icon: Zap, color: '#818cf8' },
  loop: { icon: Repeat, color: '#06b6d4' },
}
export const STEP_KINDS = Object.keys(PIPELINE_STEP_KIND_STYLES) as StepKind[]

const UNKNOWN: KindStyle = {
  icon: CircleQuestionMark,
  color: '#94a3b8',
}

/** Also for a kind that only a newer cloud knows. */
export const stepKindStyle = (kind: string): KindStyle =>
  (PIPELINE_STEP_KIND_STYLES as Partial<Record<string, KindStyle>>)[kind] ?? UNKNOWN
