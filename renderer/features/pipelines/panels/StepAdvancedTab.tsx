/*
 * Holds the less used controls of a step: the definition of done for agent steps, and the delete
 * button for those who can edit. The step stores the definition as plain text, so the selected
 * preset is worked out from that text on each render. Edits go through update, while deletion goes
 * straight to the host by index.
 */
import { Trash2 } from 'lucide-react'
import { useState } from 'react'
import type { AgentExecutionStep, PipelineStep } from '../../../api/pipeline-steps.ts'
import { useText } from '../../../core/i18n.ts'
import { dropSecondClick } from '../../../ui/behaviour/double-click.ts'
import { Button } from '../../../ui/Button.tsx'
import { DOD_PRESETS, presetOf } from '../catalogue/agents.ts'
import { ChoiceField } from '../fields/ChoiceField.tsx'
import { useCanEdit } from '../fields/reading.tsx'
import { TemplateTextField } from '../fields/TemplateField.tsx'
import type { SettingsProps } from './settings/props.ts'

/** When the agent's work counts as done. */
function DefinitionOfDone({ step, host, update }: SettingsProps<AgentExecutionStep>) {
  const t = useText()
  const { dod = '' } = step
  // An empty text of one's own looks like none: it is told apart while the panel is open.
  const [isOwn, setOwn] = useState(false)
  const written = dod.trim()
  // The local flag wins, then the stored text is matched to a preset, and blank text counts as
  // none. Text of only spaces is therefore "none" until the user picks "custom" or types.
  const shown = isOwn ? 'custom' : written ? presetOf(DOD_PRESETS, written, t) : 'none'
  return (
    <>
      <ChoiceField
        label={t('pipelines.stepLabels.dod')}
        value={shown}
        options={DOD_PRESETS.map(({ id, label }) => ({ value: id, label: t(label) }))}
        onChange={(chosen) => {
          // A preset with a prompt stores its translated text, not its id. "custom" keeps the
          // current text as a start for editing, and a choice without a prompt clears the field.
          const prompt = DOD_PRESETS.find(({ id }) => id === chosen)?.prompt
          setOwn(chosen === 'custom')
          update({ dod: prompt ? t(prompt) : chosen === 'custom' ? dod : undefined })
        }}
      />
      {shown === 'custom' && (
        <TemplateTextField
          label={t('pipelines.dod.customLabel')}
          rows={2}
          steps={host.steps}
          value={dod}
          onChange={(next) => {
            // Without this, emptying the text would switch the choice to "none" and take the field
            // away while the user is typing.
            setOwn(true)
            update({ dod: next })
          }}
        />
      )}
    </>
  )
}

export function StepAdvancedTab(props: SettingsProps<PipelineStep>) {
  const { step, index, host, update } = props
  const t = useText()
  return (
    <>
      {step.type === 'agent_execution' && <DefinitionOfDone {...props} step={step} update={update} />}
      {useCanEdit() && (
        <Button
          variant="ghost"
          className="justify-self-end hover:text-error!"
          onClick={() => {
            // The next step takes this one's place, and its button too.
            dropSecondClick()
            host.onDeleteStep(index)
          }}
        >
          <Trash2 size={14} aria-hidden />
          {t('common.delete')}
        </Button>
      )}
    </>
  )
}
