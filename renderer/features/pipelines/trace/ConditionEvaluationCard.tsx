/*
 * Shows how a condition step reached its verdict, as a numbered list inside a coloured block. The
 * evaluation record is read once into plain texts at the top of ConditionEvaluationCard, and the
 * list then follows the logic: the source step if there is one, the field with the value found,
 * and the comparison with the expected value. The found value appears in both of the last two
 * items in the hue of the verdict. MissingVariables is exported because the notification preview
 * warns in the same way.
 */
import { Check, X } from 'lucide-react'
import { useState } from 'react'
import { textFor, useText } from '../../../core/i18n.ts'
import type { Hue } from '../../../ui/format/hues.ts'
import type { Fields } from '../test-run/events.ts'
import { toJson } from './found-json.ts'
import { nonBlankStrings, numberOf, textOf } from '../test-run/payload.ts'
import { Chip, CodeBlock, Said, StepChip, TraceBlock } from './TraceBlock.tsx'

/**
 * A Map and not a plain object, so that an operator text from the event can't hit an inherited
 * property. An operator without an entry is shown by its own name.
 */
const CONDITION_OPERATOR_SYMBOLS = new Map([
  ['eq', '='],
  ['neq', '≠'],
  ['gt', '>'],
  ['gte', '≥'],
  ['lt', '<'],
  ['lte', '≤'],
  ['contains', '⊃'],
  ['not_contains', '⊅'],
  ['starts_with', 'a…'],
  ['ends_with', '…z'],
  ['exists', '∃'],
  ['not_exists', '∄'],
])

/**
 * Source checks with Object.hasOwn before it reads a key here, so a source such as "toString" is
 * printed as it came instead of being looked up on the prototype.
 */
const SOURCES = {
  legacy: 'pipelines.conditions.sourceLegacy',
  native: 'pipelines.conditions.sourceNative',
  previous: 'pipelines.conditions.sourcePrevious',
  variable: 'pipelines.conditions.sourceVariable',
} as const

/** Where the value was looked for. */
function Source({ source }: { source: string }) {
  const t = useText()
  return (
    <Chip hue="violet">{Object.hasOwn(SOURCES, source) ? t(SOURCES[source as keyof typeof SOURCES]) : source}</Chip>
  )
}

/** A value that is empty still has to be seen. */
const Value = ({ hue, children }: { hue?: Hue; children: string }) => (
  <Chip isCode {...(hue && { hue })}>
    {children || '""'}
  </Chip>
)

/**
 * Puts each name back into template form, so "city" reads {{city}}. An empty list renders nothing,
 * which lets callers pass their list without a check.
 */
export function MissingVariables({ names }: { names: readonly string[] }) {
  const t = useText()
  if (!names.length) return null
  return (
    <p className="text-warning">
      {t('pipelines.testRun.labelled', {
        label: t('pipelines.testRun.missingVariables'),
        value: names.map((name) => `{{${name}}}`).join(', '),
      })}
    </p>
  )
}

/**
 * The button is left out when the output is null or undefined, but an output of 0, false or an
 * empty text can still be opened. The JSON is made only while the output is open, since toJson is
 * called inside that branch.
 */
function SourceStep({ index, output }: { index: number; output: unknown }) {
  const t = useText()
  const [isOpen, setOpen] = useState(false)
  return (
    <li>
      <p className="flex flex-wrap items-center gap-1.5">
        {t('pipelines.testRun.condSourceStep')} <StepChip index={index} />
        {output !== undefined && output !== null && (
          <button
            type="button"
            aria-expanded={isOpen}
            onClick={() => setOpen(!isOpen)}
            className="rounded-sm px-1 text-accent-text hover:bg-hover"
          >
            {t('pipelines.testRun.condViewOutput')}
          </button>
        )}
      </p>
      {isOpen && (
        <CodeBlock label={t('pipelines.testRun.condViewOutput')} maxHeight={128}>
          {toJson(output)}
        </CodeBlock>
      )}
    </li>
  )
}

/** How a condition came to its verdict. Takes what a `condition_evaluated` event says. */
export function ConditionEvaluationCard({ evaluation }: { evaluation: Fields }) {
  const t = useText()
  // Kept unconverted, unlike the fields below: the raw value gets its own JSON block only if it is
  // an object or array, and the predecessor output goes to SourceStep as it is.
  const { rawFieldValue, predecessorOutput } = evaluation
  const operator = textOf(evaluation['operator'])
  const expected = textOf(evaluation['expectedValue'])
  const template = textOf(evaluation['expectedTemplate'])
  const found = textOf(evaluation['fieldValue'])
  // Compared with undefined further down and not tested for truth, because step index 0 is a valid
  // source.
  const source = numberOf(evaluation['predecessorStepIndex'])
  // Only a real true counts as met. A missing flag or the text "true" gives the rose look and the
  // false branch.
  const isMet = evaluation['conditionMet'] === true
  const hue = isMet ? 'emerald' : 'rose'
  return (
    <TraceBlock
      hue={hue}
      icon={isMet ? Check : X}
      title={t(isMet ? 'pipelines.testRun.conditionMet' : 'pipelines.testRun.conditionNotMet')}
      aside={`→ ${t(isMet ? 'pipelines.testRun.trueBranch' : 'pipelines.testRun.falseBranch')}`}
    >
      <ol className="grid list-inside list-decimal gap-2 marker:text-faint [&>li>:first-child]:inline-flex">
        {source !== undefined && <SourceStep index={source} output={predecessorOutput} />}
        <li>
          <p className="flex flex-wrap items-center gap-1.5">
            {t('pipelines.testRun.condReadField')}
            {Boolean(evaluation['conditionSource']) && <Source source={textOf(evaluation['conditionSource'])} />}
            <Chip isCode>{textOf(evaluation['field'])}</Chip>
            {t('pipelines.testRun.condFoundValue')} <Value hue={hue}>{found}</Value>
          </p>
          {typeof rawFieldValue === 'object' && rawFieldValue !== null && (
            <CodeBlock label={t('pipelines.testRun.condFoundValue')} maxHeight={96}>
              {toJson(rawFieldValue)}
            </CodeBlock>
          )}
        </li>
        <li>
          <p className="flex flex-wrap items-center gap-1.5">
            {t('pipelines.testRun.condCompare')} <Value hue={hue}>{found}</Value>
            <b role="img" aria-label={textFor(`pipelines.operators.${operator}`, operator)} className="text-sm">
              {CONDITION_OPERATOR_SYMBOLS.get(operator) ?? operator}
            </b>
            <Value>{expected}</Value>
          </p>
          {template && template !== expected && (
            <Said className="truncate text-muted">
              {t('pipelines.testRun.expectedTemplate')} <code className="font-mono text-2xs">{template}</code>
            </Said>
          )}
          <MissingVariables names={nonBlankStrings(evaluation['missingVariables'])} />
        </li>
      </ol>
    </TraceBlock>
  )
}
