/*
 * Lists the variables that a test run has filled, one card each, under a line of totals. The tab
 * turns the map into entries sorted by name and derives the totals from those entries; an empty
 * map ends in a placeholder before any of that is worked out. Each card gets the full step list,
 * because a variable knows its source only by index and the title and number have to be looked up.
 * Nothing here keeps state, so a new map is all it takes to bring the view up to date.
 */
import { Variable } from 'lucide-react'
import type { PipelineStep } from '../../../api/pipeline-steps.ts'
import { useText } from '../../../core/i18n.ts'
import type { TextKey } from '../../../core/texts.ts'
import { formatNumber } from '../../../ui/format/number-format.ts'
import { PaneEmpty } from '../../../ui/layout/PaneState.tsx'
import { Tag } from '../../../ui/layout/Tag.tsx'
import { stepTitle } from '../catalogue/step-texts.ts'
import { VariableTypeChip } from '../fields/VariableTypeChip.tsx'
import { formatEventTime } from '../runs/formats.ts'
import { useStepNumber } from '../runs/step-numbers.ts'
import { CopyButton } from '../trace/CopyButton.tsx'
import { textOf } from '../test-run/payload.ts'
import { toTemplateToken } from '../model/tokens.ts'
import type { TestVariable } from './variables.ts'

function VariableCard({
  name,
  variable,
  steps,
}: {
  name: string
  variable: TestVariable
  steps: readonly PipelineStep[]
}) {
  const t = useText()
  const numberOf = useStepNumber()
  const { value, type, sourceStepIndex, sourceStepLabel = '', updatedAt, loopIteration } = variable
  // Index 0 is a real step, hence the test against undefined and not for truth. An index beyond
  // the end of the list also gives undefined here, and the label then falls back to the one stored
  // with the variable, or to an empty text.
  const step = sourceStepIndex === undefined ? undefined : steps[sourceStepIndex]
  const label = step ? stepTitle(step, t) : sourceStepLabel
  return (
    <li className="grid min-w-0 content-start gap-2 rounded-lg border border-line bg-surface p-3">
      <div className="flex items-start gap-2">
        <div className="min-w-0 flex-1">
          <code className="font-mono text-xs wrap-anywhere select-text">{toTemplateToken(name)}</code>
          <p className="truncate text-xs text-muted">
            {sourceStepIndex === undefined ? label : `#${numberOf(sourceStepIndex)} ${label}`}
          </p>
        </div>
        <VariableTypeChip type={type} />
        <div className="-my-1 -mr-1">
          <CopyButton
            textOf={() => toTemplateToken(name)}
            label={t('pipelines.variables.copyToken')}
            name="pipeline variable token"
          />
        </div>
      </div>
      <pre className="max-h-32 overflow-auto rounded-md bg-base px-2.5 py-2 font-mono text-xs leading-4.5 whitespace-pre-wrap wrap-anywhere select-text">
        {textOf(value)}
      </pre>
      {(updatedAt || loopIteration !== undefined) && (
        <p className="flex items-center gap-2 text-xs text-faint tabular-nums">
          {updatedAt && formatEventTime(updatedAt)}
          {loopIteration !== undefined && (
            <Tag hue="cyan">{t('pipelines.testRun.loopIterationShort', { count: loopIteration })}</Tag>
          )}
        </p>
      )}
    </li>
  )
}

interface Props {
  variables: ReadonlyMap<string, TestVariable>
  steps: readonly PipelineStep[]
}

/** What the steps have written, for those after them. */
export function TestVariablesTab({ variables, steps }: Props) {
  const t = useText()
  if (!variables.size)
    return (
      <PaneEmpty
        icon={<Variable aria-hidden />}
        title={t('pipelines.testRun.tabVariables')}
        description={t('pipelines.testRun.variablesEmpty')}
      />
    )
  const labelled = (label: TextKey, value: string) => t('pipelines.testRun.labelled', { label: t(label), value })
  const entries = [...variables].toSorted(([one], [other]) => one.localeCompare(other))
  // A missing time becomes an empty array, which flatMap drops. So this holds one entry for each
  // variable that has a time: three variables of which one has none give a length of 2.
  const times = entries.flatMap(([, { updatedAt }]) => updatedAt ?? [])
  // Without a comparator the times are compared as text, so the last is the latest only while they
  // share one format that sorts by time, as ISO times in UTC do. With no times this is undefined
  // and its line is left out.
  const latest = times.toSorted().at(-1)
  // Counts distinct steps, not variables: sources 0, 0 and 2 give a size of 2. The ?? keeps step
  // 0, which a test for truth would lose.
  const sources = new Set(entries.flatMap(([, { sourceStepIndex }]) => sourceStepIndex ?? []))
  return (
    <div className="@container size-full overflow-y-auto px-4 py-3">
      <p className="mb-3 flex flex-wrap gap-x-4 gap-y-1 text-xs text-muted tabular-nums">
        <span>{t('pipelines.testRun.variableCount', { count: variables.size })}</span>
        <span>{t('pipelines.testRun.sourceSteps', { count: sources.size })}</span>
        <span>{labelled('pipelines.testRun.variableWrites', formatNumber(times.length))}</span>
        {latest && <span>{labelled('pipelines.testRun.updatedAt', formatEventTime(latest))}</span>}
      </p>
      <ul className="grid gap-3 @2xl:grid-cols-2">
        {entries.map(([name, variable]) => (
          <VariableCard key={name} name={name} variable={variable} steps={steps} />
        ))}
      </ul>
    </div>
  )
}
