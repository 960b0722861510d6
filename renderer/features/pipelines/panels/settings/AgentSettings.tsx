/*
 * Settles which agent runs a step and what it is told to do. `AgentSettings` works out the mode in
 * force and hands it to `AgentOfMode`, which draws the matching second half: a list of agents, a
 * list of start inputs, a warning or a short explanation. The objective can be written freely or
 * filled from a preset, and both ways end in the same `objective` text. All edits go out through
 * `update`.
 */
import { Bot } from 'lucide-react'
import type { AgentExecutionStep } from '../../../../api/pipeline-steps.ts'
import { useText } from '../../../../core/i18n.ts'
import { Button } from '../../../../ui/Button.tsx'
import { Callout } from '../../../../ui/layout/Callout.tsx'
import { AGENT_MODES, OBJECTIVE_PRESETS, presetOf, type AgentMode } from '../../catalogue/agents.ts'
import { ChoiceField } from '../../fields/ChoiceField.tsx'
import { useCanEdit } from '../../fields/reading.tsx'
import { SwitchRow } from '../../fields/SwitchRow.tsx'
import { TemplateTextField } from '../../fields/TemplateField.tsx'
import type { SettingsProps } from './props.ts'

type Props = SettingsProps<AgentExecutionStep>

const MODES = Object.keys(AGENT_MODES) as AgentMode[]
/**
 * Tests own keys, so a stored mode named like an inherited property, `toString` for example, does
 * not pass. A true result narrows the string to `AgentMode`.
 */
const isKnown = (mode: string): mode is AgentMode => Object.hasOwn(AGENT_MODES, mode)

/** Who the mode leads to. */
function AgentOfMode({ mode, step, host, update }: Props & { mode: string }) {
  const t = useText()
  const canEdit = useCanEdit()
  const { inputs } = host.startConfig
  // The choice writes the mode along with the id, because `explicit` may so far have been derived
  // from the agent alone. Search appears from nine agents on; eight are still a plain list. An
  // empty description is left out of the option instead of being passed as an empty string.
  if (mode === 'explicit')
    return (
      <ChoiceField
        label={t('pipelines.stepLabels.agentId')}
        placeholder={t('pipelines.stepLabels.agentId')}
        searchable={host.agents.length > 8}
        value={step.agentId ?? ''}
        options={host.agents.map(({ id, name, description }) => ({
          value: id,
          label: name,
          icon: <Bot aria-hidden />,
          ...(description && { description }),
        }))}
        onChange={(agentId) => update({ agentId, agentMode: 'explicit' })}
      />
    )
  // Start inputs are stored by id, so a renamed or unnamed input stays chosen and just changes its
  // label.
  if (mode === 'context_input' && inputs.length)
    return (
      <ChoiceField
        label={t('pipelines.stepLabels.contextRole')}
        placeholder={t('pipelines.stepLabels.chooseContextRole')}
        value={step.contextInputId ?? ''}
        options={inputs.map(({ id, name, description, required }) => {
          // The input's own description comes first. Without one, an optional input says that it
          // is optional, and a required one gets no second line at all.
          const hint = description || (required ? '' : t('common.optional'))
          return { value: id, label: name || t('pipelines.start.unnamedInput'), ...(hint && { description: hint }) }
        })}
        onChange={(contextInputId) => update({ contextInputId, agentMode: 'context_input' })}
      />
    )
  // Reached when there are no start inputs, since the branch above has taken the other case. The
  // button leads to the start settings and is drawn for people who may edit.
  if (mode === 'context_input')
    return (
      <Callout
        tone="warning"
        className="col-span-full"
        action={
          canEdit && (
            <Button size="sm" variant="ghost" onClick={host.onConfigureStart}>
              {t('pipelines.stepLabels.configureStart')}
            </Button>
          )
        }
      >
        {t('pipelines.stepLabels.noAgentRole')}
      </Callout>
    )
  // What is left are modes without a field of their own and stored modes the catalogue does not
  // know; the latter are described with the text of `assigned_agent`. The explanation's key is the
  // label's key plus `Description`, so each mode's label needs such a partner.
  const label = AGENT_MODES[isKnown(mode) ? mode : 'assigned_agent']
  return (
    <div className="col-span-full rounded-lg border border-line bg-elevated px-3 py-2.5">
      <p className="font-medium">{t(label)}</p>
      <p className="text-xs leading-4 text-muted">{t(`${label}Description`)}</p>
    </div>
  )
}

export function AgentSettings(props: Props) {
  const { step, host, update } = props
  const t = useText()
  const { objective = '' } = step
  // A stored mode wins. Without one, a step with an `agentId` counts as `explicit`, and a step
  // with a missing or empty id as `assigned_agent`.
  const mode = step.agentMode ?? (step.agentId ? 'explicit' : 'assigned_agent')
  // True exactly when `AgentOfMode` returns a choice field, which then stands beside the mode. It
  // repeats the conditions of that component's branches, so the two have to change together.
  const isPair = mode === 'explicit' || (mode === 'context_input' && host.startConfig.inputs.length > 0)
  // An unknown mode is shown as no choice, hence the null. Changing the mode also clears what
  // belongs to another one: going from `explicit` to `context_input` sets `agentId` to undefined
  // and keeps `contextInputId`, while `explicit` without an agent starts with an empty id.
  return (
    <>
      <div className={`grid gap-3 ${isPair ? 'grid-cols-2' : ''}`}>
        <ChoiceField
          label={t('pipelines.stepLabels.agentMode')}
          dropdownMinWidth={300}
          value={isKnown(mode) ? mode : null}
          options={MODES.map((value) => ({
            value,
            label: t(AGENT_MODES[value]),
            description: t(`${AGENT_MODES[value]}Description`),
          }))}
          onChange={(agentMode) =>
            update({
              agentMode,
              agentId: agentMode === 'explicit' ? (step.agentId ?? '') : undefined,
              contextInputId: agentMode === 'context_input' ? step.contextInputId : undefined,
            })
          }
        />
        <AgentOfMode {...props} mode={mode} />
      </div>
      <ChoiceField
        label={t('pipelines.objectives.selectTemplate')}
        value={presetOf(OBJECTIVE_PRESETS, objective, t)}
        options={OBJECTIVE_PRESETS.map(({ id, label }) => ({ value: id, label: t(label) }))}
        onChange={(chosen) => {
          // A preset without a prompt, or an id that is not found, empties the objective.
          const prompt = OBJECTIVE_PRESETS.find(({ id }) => id === chosen)?.prompt
          // The translated text is stored, not its key, so the step keeps the language in which
          // the preset was picked. It replaces whatever was written before.
          update({ objective: prompt ? t(prompt) : '' })
        }}
      />
      <TemplateTextField
        label={t('pipelines.stepLabels.objective')}
        steps={host.steps}
        value={objective}
        onChange={(next) => update({ objective: next })}
      />
      <SwitchRow
        label={t('pipelines.stepLabels.useContext')}
        checked={step.useContextFromPreviousStep === true}
        onChange={(useContextFromPreviousStep) => update({ useContextFromPreviousStep })}
      />
    </>
  )
}
