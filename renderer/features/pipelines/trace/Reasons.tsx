/*
 * Shows an agent's reason and its decision note as two titled parts, each left out when its field
 * is falsy; textOf turns the loosely typed values into text before they are printed.
 */
import { useText } from '../../../core/i18n.ts'
import type { Fields } from '../test-run/events.ts'
import { textOf } from '../test-run/payload.ts'
import { Part, Said } from './TraceBlock.tsx'

/** Why an agent took a step, as far as it says so. */
export function Reasons({ of: { reasonSummary, decisionNote } }: { of: Fields }) {
  const t = useText()
  return (
    <>
      {Boolean(reasonSummary) && (
        <Part title={t('pipelines.testRun.reason')}>
          <Said>{textOf(reasonSummary)}</Said>
        </Part>
      )}
      {Boolean(decisionNote) && (
        <Part title={t('pipelines.testRun.decision')}>
          <Said>{textOf(decisionNote)}</Said>
        </Part>
      )}
    </>
  )
}
