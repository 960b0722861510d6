import type { PipelineStep } from '../../../api/pipeline-steps.ts'
import { textFor, type Translate } from '../../../core/i18n.ts'
import { actionTypeLabel, isGenericActionLabel } from './actions.ts'

const stepKindLabel = (kind = '') => textFor(`pipelines.stepTypes.${kind}`, kind.replace('_', ' '))

/** What a step is called. Older versions put its number into the name itself. */
export function stepTitle(step: PipelineStep, t: Translate): string {
  const label = step.label ?? ''
  if (step.type === 'action') {
    const typeLabel = actionTypeLabel(step.actionType, t)
    if (isGenericActionLabel(label, typeLabel, t)) return typeLabel
  }
  return label.replace(/^#\d+\s*/, '').trim() || stepKindLabel(step.type ?? undefined)
}

/** The name of one of these steps; the workflow may have lost it since. */
export const stepNameOf = (steps: readonly PipelineStep[], index: number, t: Translate): string =>
  steps[index] ? stepTitle(steps[index], t) : t('pipelines.testRun.stepNumber', { n: index + 1 })

/** `number` is the one that people see; a step that can't be reached has none. */
export function stepPanelTitle(step: PipelineStep, number: number | undefined, t: Translate): string {
  const title = stepTitle(step, t)
  return number === undefined ? title : `${t('pipelines.editor.stepNumber', { number })} · ${title}`
}
