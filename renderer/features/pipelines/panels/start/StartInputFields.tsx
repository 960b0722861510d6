/*
 * Edits a single start input. Each control builds a complete new input and hands it to onChange;
 * nothing is stored here, so what is shown is what the parent passes back. The type decides the
 * lower half: an agent input gets its agent fields, the others a mode, a default answer and the
 * tokens that name them. Problems with the name and the default go to their own fields, while
 * those with the key, the agent and reserved keys are gathered at the end.
 */
import { ArrowDown, ArrowUp } from 'lucide-react'
import type { WorkflowInput } from '../../../../api/pipeline-steps.ts'
import { useText } from '../../../../core/i18n.ts'
import { typeOver } from '../../../../ui/behaviour/text-entry.ts'
import { IconButton } from '../../../../ui/IconButton.tsx'
import { Input } from '../../../../ui/Input.tsx'
import { Textarea } from '../../../../ui/Textarea.tsx'
import { ChoiceField } from '../../fields/ChoiceField.tsx'
import { Reading, useCanEdit } from '../../fields/reading.tsx'
import { SwitchRow } from '../../fields/SwitchRow.tsx'
import { toTemplateToken } from '../../model/tokens.ts'
import type { PanelAgent } from '../host.ts'
import { AgentInputFields } from './AgentInputFields.tsx'
import { DefaultAnswer } from './DefaultAnswer.tsx'
import { withInputType, type inputProblems } from './start-edits.ts'

/**
 * Each value is both what is stored as the type and the end of its text key, so a new one needs a
 * translation under pipelines.start.type.
 */
const TYPES = ['agent', 'text', 'number', 'boolean', 'date'] as const
/**
 * Stored as the mutability, and also the last part of the text key for the label.
 */
const MODES = ['readonly', 'mutable'] as const

export interface StartInputFieldsProps {
  input: WorkflowInput
  /**
   * Counted from zero: 0 disables moving up, and count - 1 disables moving down. A lone input has
   * both disabled.
   */
  place: number
  count: number
  agents: readonly PanelAgent[]
  /**
   * One message or undefined for each check, as inputProblems returns them.
   */
  problems: ReturnType<typeof inputProblems>
  /** It has just been added: its name is there to be typed over. */
  isNew: boolean
  /** A step takes its agent from here. */
  isRole: boolean
  /**
   * Gets the whole input, not only the changed field, so the parent can put it in place of the old
   * one.
   */
  onChange(input: WorkflowInput): void
  /**
   * Takes the index to end up at: from place 2, up asks for 1 and down for 3.
   */
  onMove(to: number): void
}

function Tokens({ input }: Pick<StartInputFieldsProps, 'input'>) {
  const t = useText()
  // An agent input has no mutability, so leaving here also lets the next line read it from the
  // remaining types.
  if (input.type === 'agent') return null
  // A readonly input with the key topic gives inputs.topic alone; a mutable one gives
  // variables.topic as well.
  const paths = [`inputs.${input.key}`, ...(input.mutability === 'mutable' ? [`variables.${input.key}`] : [])]
  return (
    <div role="group" aria-label={t('pipelines.start.availableTokens')} className="grid gap-1 text-xs text-muted">
      {t('pipelines.start.availableTokens')}
      {paths.map((path) => (
        <code
          key={path}
          className="w-fit max-w-full rounded-xs bg-press px-1.5 leading-5 text-ink wrap-anywhere select-all"
        >
          {toTemplateToken(path)}
        </code>
      ))}
    </div>
  )
}

/** All about one question. */
export function StartInputFields(props: StartInputFieldsProps) {
  // While isRole holds, the choice of type is disabled, so that a step which takes its agent from
  // this input cannot lose it through a change of type.
  const { input, place, count, agents, problems, isNew, isRole, onChange, onMove } = props
  const t = useText()
  // Without it, the name and the move buttons are left out and the description is plain reading.
  // The choice and switch fields are drawn either way and get no edit flag from here.
  const canEdit = useCanEdit()
  const { id, name, description, type, required } = input
  // Checks that passed are undefined and drop out. The text of each message serves as its key in
  // the list.
  const alerts = [problems.key, problems.agent, problems.reserved].filter(Boolean)
  return (
    <>
      {canEdit ? (
        <>
          <div className="flex items-end gap-1">
            <div className="min-w-0 flex-1">
              <Input
                ref={isNew ? typeOver : undefined}
                label={t('pipelines.start.inputName')}
                value={name}
                onChange={({ target }) => onChange({ ...input, name: target.value })}
                {...(problems.name && { error: problems.name })}
              />
            </div>
            <IconButton
              icon={<ArrowUp />}
              label={t('pipelines.start.moveUp')}
              disabled={place === 0}
              onClick={() => onMove(place - 1)}
            />
            <IconButton
              icon={<ArrowDown />}
              label={t('pipelines.start.moveDown')}
              disabled={place === count - 1}
              onClick={() => onMove(place + 1)}
            />
          </div>
          <Textarea
            id={`start-input-${id}-description`}
            label={t('pipelines.start.inputDescription')}
            rows={2}
            className="min-h-0!"
            value={description}
            onChange={({ target }) => onChange({ ...input, description: target.value })}
          />
        </>
      ) : (
        <Reading label={t('pipelines.start.inputDescription')}>{description}</Reading>
      )}
      <ChoiceField
        label={t('pipelines.start.inputType')}
        disabled={isRole}
        value={type}
        options={TYPES.map((value) => ({ value, label: t(`pipelines.start.type.${value}`) }))}
        onChange={(chosen) => onChange(withInputType(input, chosen))}
      />
      <SwitchRow
        label={t('pipelines.start.requiredInput')}
        checked={required}
        onChange={(next) => onChange({ ...input, required: next })}
      />
      {input.type === 'agent' ? (
        <AgentInputFields input={input} agents={agents} onChange={(fields) => onChange({ ...input, ...fields })} />
      ) : (
        <>
          <ChoiceField
            label={t('pipelines.start.inputMode')}
            value={input.mutability}
            options={MODES.map((value) => ({ value, label: t(`pipelines.start.${value}`) }))}
            onChange={(mutability) => onChange({ ...input, mutability })}
          />
          <DefaultAnswer
            input={input}
            problem={problems.default}
            onChange={(defaultValue) => onChange({ ...input, defaultValue })}
          />
          <Tokens input={input} />
        </>
      )}
      {alerts.map((alert) => (
        <p key={alert} role="alert" className="text-xs leading-4 text-error">
          {alert}
        </p>
      ))}
    </>
  )
}
