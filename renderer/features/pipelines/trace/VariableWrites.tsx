/*
 * Shows each entry of outputVariables as a chip reading name = value, and adds a note to those
 * also named in defaultedOutputVariables.
 */
import { useText } from '../../../core/i18n.ts'
import type { Fields } from '../test-run/events.ts'
import { nonBlankStrings, recordOf, textOf } from '../test-run/payload.ts'
import { Chip, Chips, Part } from './TraceBlock.tsx'

/** The variables that a step has set, from its output. */
export function VariableWrites({ output }: { output: Fields }) {
  const t = useText()
  const written = Object.entries(recordOf(output['outputVariables']))
  const defaulted = nonBlankStrings(output['defaultedOutputVariables'])
  // Only the written entries decide whether anything is drawn, so a name that is listed as
  // defaulted but has no entry among them doesn't appear.
  if (!written.length) return null
  return (
    <Part title={t('pipelines.testRun.variableWrites')}>
      <Chips>
        {written.map(([name, value]) => (
          <Chip key={name} hue="violet" isCode>
            {name} = {textOf(value)}
            {defaulted.includes(name) && (
              <span className="font-sans text-muted">{t('pipelines.testRun.defaultedVariable')}</span>
            )}
          </Chip>
        ))}
      </Chips>
    </Part>
  )
}
