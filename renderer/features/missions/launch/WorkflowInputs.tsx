/*
 * Lists the rows for the inputs of a workflow. Before a run, values and issues come from the
 * launch state; with a run, its snapshots come first and the launch state fills the gaps. Edits go
 * back through `change`.
 */
import { useText } from '../../../core/i18n.ts'
import type { WorkflowLaunch } from './use-workflow-launch.ts'
import { WorkflowInputRow } from './WorkflowInputRow.tsx'

/** What the workflow asks for: those of its run while one goes on. */
export function WorkflowInputs({ launch }: { launch: WorkflowLaunch }) {
  const t = useText()
  const { preview, run, values, issues, canEdit, change } = launch
  if (!preview) return null
  const inputs = run?.definitionSnapshot?.startConfig?.inputs ?? preview.startConfig.inputs
  const valueOf = (inputId: string) => {
    const given = run?.inputSnapshot?.values.find((value) => value.inputId === inputId)
    // Also covers an input that the run's snapshot has no value for.
    if (!run || !given) return values.find((value) => value.inputId === inputId)
    if (given.type !== 'agent') return given
    const role = run.agentBindings?.roles.find((bound) => bound.inputId === inputId)
    // The first one present wins: the override from a recovery, then the agent bound to the role,
    // then the value given at the start. With `b` as override and `a` bound, the row shows `b`.
    const value = run.recoveryState?.overrides[`role:${inputId}`] ?? role?.agentConfigId ?? given.value
    return { ...given, value, agentName: role?.agentName ?? given.agentName ?? '' }
  }
  // A run hides the issues in the rows below, as they concern a start that has already happened.
  if (!inputs.length) return <p className="text-muted">{t('pipelines.start.noInputs')}</p>
  return (
    <div className="grid gap-5">
      {inputs.map((input) => (
        <WorkflowInputRow
          key={input.id}
          input={input}
          value={valueOf(input.id)}
          preview={preview}
          issue={run ? undefined : issues.find(({ inputId }) => inputId === input.id)?.message}
          isReadOnly={!canEdit}
          countsAtOnce
          onChange={change}
        />
      ))}
    </div>
  )
}
