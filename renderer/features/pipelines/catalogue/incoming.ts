/*
 * Maps the modes in which a step waits for its predecessors to icons and text keys. Both functions
 * read one table, but an unknown mode gets the text of `any` from the summary and undefined from
 * the style.
 */
import { ListOrdered, Medal, Merge, Split, type LucideIcon } from 'lucide-react'
import type { PipelineStep } from '../../../api/pipeline-steps.ts'
import type { Translate } from '../../../core/i18n.ts'

export type IncomingMode = NonNullable<PipelineStep['incomingMode']>

/** How a step waits for those that lead to it. */
export const INCOMING_MODES = {
  any: { icon: Split, label: 'pipelines.editor.incomingModeAny' },
  all: { icon: Merge, label: 'pipelines.editor.incomingModeAll' },
  sequence: { icon: ListOrdered, label: 'pipelines.editor.incomingModeSequence' },
  first_n: { icon: Medal, label: 'pipelines.editor.incomingModeFirstN' },
} as const satisfies Record<IncomingMode, { icon: LucideIcon; label: string }>

export function incomingModeSummary(mode: string | undefined, limit: number | undefined, t: Translate): string {
  // Without a limit the count is 1; a limit of 0 stays 0.
  if (mode === 'first_n') return t('pipelines.editor.incomingModeFirstNSummary', { count: limit ?? 1 })
  return t(INCOMING_MODES[mode === 'all' || mode === 'sequence' ? mode : 'any'].label)
}

/** Nothing for a mode that only a newer cloud knows. */
export function incomingModeStyle(mode: string = 'any') {
  // An own-key check, so that an inherited name such as `toString` doesn't pass as a mode.
  if (!Object.hasOwn(INCOMING_MODES, mode)) return undefined
  const { icon, label } = INCOMING_MODES[mode as IncomingMode]
  return { icon, shortLabel: `${label}Short` as const }
}
