/*
 * Shows how a step deals with variables: a summary with counts, the outputs of an agent step, the
 * paths it reads and all the tokens on offer. Everything is derived on render from the step, the
 * other steps and the start config in context. Only the outputs can be changed here, and each
 * change hands a complete new list to onUpdateAgentVariables. A single copy state serves both the
 * output rows and the list of tokens.
 */
import { Braces, Plus } from 'lucide-react'
import { use, useState } from 'react'
import type { OutputVariable, PipelineStep } from '../../../../api/pipeline-steps.ts'
import { useText } from '../../../../core/i18n.ts'
import { Badge } from '../../../../ui/Badge.tsx'
import { Button } from '../../../../ui/Button.tsx'
import { SectionHeading } from '../../../../ui/layout/SectionHeading.tsx'
import { Tag } from '../../../../ui/layout/Tag.tsx'
import { useCanEdit } from '../../fields/reading.tsx'
import { PipelineStartConfigContext, useVariableCatalog } from '../../fields/start-config-context.ts'
import type { Steps } from '../../model/links.ts'
import { NATIVE_VARIABLES } from '../../variables/catalog.ts'
import { stepTemplateReferences } from '../../variables/references.ts'
import { toTemplateToken } from '../../model/tokens.ts'
import { AvailableTokens } from './AvailableTokens.tsx'
import { hasProblem, problemsOf, withNewVariable } from './output-variables.ts'
import { OutputVariableRow } from './OutputVariableRow.tsx'
import { useTokenCopy, type TokenCopy } from './useTokenCopy.ts'

interface Props {
  step: PipelineStep
  steps: Steps
  /**
   * Gets the full list in its new order, not a single change, and has to store it for the edit to
   * show.
   */
  onUpdateAgentVariables(variables: OutputVariable[]): void
}

/**
 * The step itself is left out, since the outputs have already been taken from it.
 */
interface OutputsProps extends Omit<Props, 'step'> {
  outputs: readonly OutputVariable[]
  /**
   * Runs parallel to outputs: the entry at an index belongs to the variable at that index, so both
   * have to come from the same list.
   */
  problems: ReturnType<typeof problemsOf>
  copy: TokenCopy
}

function Outputs({ outputs, problems, steps, copy, onUpdateAgentVariables: onUpdate }: OutputsProps) {
  const t = useText()
  const canEdit = useCanEdit()
  /** Its name comes next. */
  const [addedId, setAdded] = useState<string>()
  const add = () => {
    const next = withNewVariable(outputs)
    // Relies on withNewVariable putting the new variable last. The id is stored before the parent
    // hears of the new list, so that the row is already marked as new when it first appears;
    // autoFocus works only on mounting.
    setAdded(next.at(-1)!.id)
    onUpdate(next)
  }
  // Changes and deletions find their variable by object identity and not by id, and the key falls
  // back to the place when an id is empty. Variables without ids can therefore still be edited
  // apart from each other.
  return (
    <section className="grid gap-2">
      <SectionHeading level={3} title={t('pipelines.variables.outputsTitle')}>
        {canEdit && (
          <Button size="sm" variant="ghost" onClick={add}>
            <Plus size={14} aria-hidden />
            {t('pipelines.variables.add')}
          </Button>
        )}
      </SectionHeading>
      <p className="-mt-1.5 text-xs leading-4 text-muted">{t('pipelines.variables.outputsDescription')}</p>
      {outputs.length === 0 && (
        <div className="grid justify-items-center gap-2 rounded-lg border border-dashed border-line-strong px-3 py-4 text-muted">
          {t('pipelines.variables.emptyOutputs')}
          {canEdit && (
            <Button size="sm" variant="secondary" onClick={add}>
              {t('pipelines.variables.addFirstVariable')}
            </Button>
          )}
        </div>
      )}
      {outputs.length > 0 && (
        <ul className="grid gap-2">
          {outputs.map((variable, place) => (
            <OutputVariableRow
              key={variable.id || place}
              variable={variable}
              place={place}
              isNew={variable.id === addedId}
              problems={problems[place]!}
              steps={steps}
              copy={copy}
              onChange={(fields) => onUpdate(outputs.map((old) => (old === variable ? { ...old, ...fields } : old)))}
              onRemove={() => onUpdate(outputs.filter((old) => old !== variable))}
            />
          ))}
        </ul>
      )}
    </section>
  )
}

/** What a step returns, what it uses, and all that it could. */
export function StepVariablesTab({ step, steps, onUpdateAgentVariables }: Props) {
  const t = useText()
  const copy = useTokenCopy()
  // Problems with outputs are judged against this too, as a name can clash with an input from the
  // start.
  const startConfig = use(PipelineStartConfigContext)
  const isAgent = step.type === 'agent_execution'
  // Other kinds of step get an empty list, so they count no writes, and the section for outputs is
  // left out for them.
  const outputs = isAgent ? (step.outputVariables ?? []) : []
  const problems = problemsOf(outputs, startConfig)
  const reads = stepTemplateReferences(step)
  // Native entries are taken out because AvailableTokens adds them from NATIVE_VARIABLES;
  // otherwise they would be listed and counted twice.
  const custom = useVariableCatalog(steps).filter(({ group }) => group !== 'native')
  // Decides the badge alone: one output with a problem is enough to ask for attention, and nothing
  // is blocked here.
  const isFine = !problems.some(hasProblem)
  // Outputs without a real name are not counted as written: the names a, a space and b give 2. The
  // last count is the same sum as in the heading of AvailableTokens. The constant assertion keeps
  // each pair a tuple of label and number.
  const counts = [
    [t('pipelines.variables.writes'), outputs.filter(({ name }) => name.trim()).length],
    [t('pipelines.variables.reads'), reads.length],
    [t('pipelines.variables.available'), custom.length + NATIVE_VARIABLES.length],
  ] as const
  // A path under variables. counts as custom even when the catalogue does not list it, while any
  // other path needs an exact match there. So variables.topic is violet in any case, and
  // inputs.topic only if the catalogue offers it; the rest are sky.
  const isCustom = (path: string) => path.startsWith('variables.') || custom.some(({ value }) => value === path)
  return (
    <>
      <section className="grid gap-2">
        <SectionHeading level={3} icon={<Braces aria-hidden />} title={t('pipelines.variables.contractTitle')}>
          <Badge variant={isFine ? 'success' : 'warning'}>
            {t(isFine ? 'pipelines.variables.ready' : 'pipelines.variables.needsAttention')}
          </Badge>
        </SectionHeading>
        <p className="-mt-1.5 text-xs leading-4 text-muted">
          {t(isAgent ? 'pipelines.variables.contractSummary' : 'pipelines.variables.nonAgentHint')}
        </p>
        <dl className="grid grid-cols-3 divide-x divide-line rounded-lg border border-line">
          {counts.map(([label, count]) => (
            <div key={label} className="flex flex-col-reverse px-3 py-2">
              <dt className="text-2xs leading-4 text-muted">{label}</dt>
              <dd className="text-md leading-5 font-semibold tabular-nums">{count}</dd>
            </div>
          ))}
        </dl>
      </section>
      {isAgent && (
        <Outputs
          outputs={outputs}
          problems={problems}
          steps={steps}
          copy={copy}
          onUpdateAgentVariables={onUpdateAgentVariables}
        />
      )}
      <section className="grid gap-2">
        <SectionHeading level={3} title={t('pipelines.variables.readsTitle')} />
        {reads.length === 0 && <p className="-mt-1.5 text-xs text-muted">{t('pipelines.variables.noReads')}</p>}
        {reads.length > 0 && (
          <div className="flex flex-wrap gap-1.5">
            {reads.map((path) => (
              <Tag key={path} hue={isCustom(path) ? 'violet' : 'sky'} icon={<Braces size={12} aria-hidden />}>
                {toTemplateToken(path)}
              </Tag>
            ))}
          </div>
        )}
      </section>
      <AvailableTokens custom={custom} copy={copy} />
    </>
  )
}
