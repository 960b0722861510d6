/*
 * Draws one workflow input: its name, the control that fits its type, and the offers and notices
 * around it. The controls report a bare value through `onPick`; the row's `pick` wraps it with the
 * input's id, type and origin before it goes to `onChange`. Suggestions and defaults take the same
 * path with an origin of their own. Apart from the draft that the text control keeps while someone
 * types, values belong to the parent.
 */
import { CircleCheck } from 'lucide-react'
import { useState } from 'react'
import type { WorkflowInput, WorkflowInputValue } from '../../../api/pipeline-steps.ts'
import type { WorkflowResolutionPreview } from '../../../api/pipelines.ts'
import { useText } from '../../../core/i18n.ts'
import { Badge } from '../../../ui/Badge.tsx'
import { Button } from '../../../ui/Button.tsx'
import { DatePicker } from '../../../ui/dates/DatePicker.tsx'
import { NumberField } from '../../../ui/fields/NumberField.tsx'
import { TextField } from '../../../ui/fields/TextField.tsx'
import { Segments } from '../../../ui/layout/Segments.tsx'
import { SelectField } from '../../../ui/select/SelectField.tsx'
import { agentOptions } from './agent-options.tsx'
import { WORKFLOW_TEXT_INPUT_MAX_LENGTH } from './values.ts'

interface Props {
  input: WorkflowInput
  value: WorkflowInputValue | undefined
  /** Who can be chosen, and whom the workflow proposes. */
  preview: { [Part in 'agents' | 'suggestions']: WorkflowResolutionPreview[Part] }
  /** What keeps the workflow from starting. */
  issue: string | undefined
  isReadOnly: boolean
  /** Every letter counts: nothing is sent with it, and a button beside it waits for the answer. */
  countsAtOnce?: boolean
  /**
   * Receives the complete new value, not a change to merge; null inside it means that nothing is
   * given.
   */
  onChange(value: WorkflowInputValue): void
}

/**
 * Within this module the name means this callback and hides TypeScript's built-in `Pick`.
 */
type Pick = (value: WorkflowInputValue['value']) => void
/**
 * Controls get neither the issue nor `onChange`: the row shows the one and calls the other, so no
 * control can leave out the origin.
 */
type ControlProps = Omit<Props, 'issue' | 'onChange'> & { onPick: Pick }

/**
 * Keeps a local draft over the saved value. Depending on `countsAtOnce`, text goes up at every
 * change or when the field is left.
 */
function TextControl({ input, value, isReadOnly, countsAtOnce = false, onPick }: ControlProps) {
  const t = useText()
  const saved = typeof value?.value === 'string' ? value.value : ''
  // Null means that there is no draft and the saved text shows. An empty string is a real draft,
  // of a field just emptied.
  const [typed, setTyped] = useState<string | null>(null)
  const text = typed ?? saved
  // Text of exactly the maximum length still passes.
  const isTooLong = text.length > WORKFLOW_TEXT_INPUT_MAX_LENGTH
  return (
    <TextField
      aria-label={input.name}
      value={text}
      disabled={isReadOnly}
      onChange={(said) => {
        setTyped(said)
        // Blanks alone count as no value, while other text goes up with its outer spaces kept. The
        // draft still holds the blanks, so typing a space first does not make it vanish when null
        // comes back as the saved value.
        if (countsAtOnce) onPick(said.trim() ? said : null)
      }}
      clean={(said) => said}
      onLeave={(said) => {
        // The draft stays, so the person can shorten the text instead of losing it.
        if (isTooLong) return
        setTyped(null)
        // Leaving the field unchanged sends nothing; otherwise a mere visit would turn a default
        // into a manual value.
        if (said !== saved) onPick(said.trim() ? said : null)
      }}
      {...(isTooLong && { error: t('pipelines.launch.textTooLong', { count: WORKFLOW_TEXT_INPUT_MAX_LENGTH }) })}
    />
  )
}

function AgentControl({ input, value, preview, isReadOnly, onPick }: ControlProps) {
  const t = useText()
  const chosen = typeof value?.value === 'string' ? value.value : ''
  // The chosen agent may no longer be in the list. It then gets a disabled entry of its own below,
  // so the field can still name it.
  const isGone = chosen !== '' && !preview.agents.some(({ id }) => id === chosen)
  // A new array on each call, so putting entries in front leaves the preview's agents untouched.
  const options = agentOptions(preview.agents, t)
  if (!input.required)
    options.unshift({
      value: '',
      label: t('pipelines.launch.noAgentOptional'),
      description: t('pipelines.launch.stepWillSkip'),
    })
  // Added after the entry for no agent and therefore placed above it: the missing agent, then no
  // agent, then the others.
  if (isGone)
    options.unshift({
      value: chosen,
      label: value?.agentName || t('pipelines.launch.removedAgent'),
      description: t('pipelines.launch.agentUnavailable'),
      disabled: true,
    })
  return (
    <SelectField
      ariaLabel={t('pipelines.launch.chooseRoleAgent', { role: input.name })}
      placeholder={t('pipelines.launch.chooseAgent')}
      searchable
      searchPlaceholder={t('pipelines.launch.searchAgents')}
      value={chosen}
      options={options}
      disabled={isReadOnly}
      onChange={(id) => onPick(id || null)}
    />
  )
}

/**
 * Chooses the control by the input's type. A value of the wrong type is shown as empty rather than
 * converted.
 */
function Control(props: ControlProps) {
  const t = useText()
  const { input, value, isReadOnly, countsAtOnce = false, onPick } = props
  // A missing value and an explicit null are the same from here on, while `false` and 0 survive.
  const given = value?.value ?? null
  switch (input.type) {
    case 'agent':
      return <AgentControl {...props} />
    case 'text':
      return <TextControl {...props} />
    case 'number':
      return (
        <NumberField
          mayBeEmpty
          aria-label={input.name}
          value={typeof given === 'number' ? given : null}
          disabled={isReadOnly}
          onChange={onPick}
          {...(countsAtOnce && {
            // Sends only real changes: with 5 stored, typing 5 is ignored and typing 7 sends 7. An
            // undefined entry over that 5 goes up as NaN, which keeps it apart from null, the
            // cleared field.
            onType: (typed) => Object.is(typed ?? null, given) || onPick(typed === undefined ? Number.NaN : typed),
          })}
        />
      )
    case 'date':
      return (
        <DatePicker
          hidesLabel
          label={input.name}
          value={typeof given === 'string' ? given : null}
          disabled={isReadOnly}
          onChange={onPick}
        />
      )
    case 'boolean': {
      // Only an optional input offers the tab for no value. A required one without a value has
      // `none` as its current id, which matches no tab, so neither yes nor no looks chosen.
      const tabs = [
        ...(input.required ? [] : [{ id: 'none', label: t('pipelines.launch.noValue') }]),
        { id: 'true', label: t('common.yes') },
        { id: 'false', label: t('common.no') },
      ]
      // Read-only shows the label as text. A required input without a value has no matching tab
      // and gets the dash.
      if (isReadOnly) return <p>{tabs.find(({ id }) => id === String(given ?? 'none'))?.label ?? '–'}</p>
      return (
        <Segments
          label={input.name}
          tabs={tabs}
          current={String(given ?? 'none')}
          onChange={(id) => onPick(id === 'none' ? null : id === 'true')}
        />
      )
    }
  }
}

/** One thing that a workflow asks for before it starts. */
export function WorkflowInputRow({ input, value, preview, issue, isReadOnly, countsAtOnce, onChange }: Props) {
  const t = useText()
  const { id: inputId, type, name, description, required } = input
  const isAgent = type === 'agent'
  // Undefined for other types, and also when the chosen agent is not in the list.
  const agent = isAgent ? preview.agents.find(({ id }) => id === value?.value) : undefined
  const suggestion = isAgent ? preview.suggestions.find((known) => known.inputId === inputId) : undefined
  // The offer goes away once the suggested agent is the chosen one, and returns when another is
  // picked.
  const isOffered = suggestion && suggestion.agent.id !== value?.value
  // Tests for undefined alone, so a default of `false`, 0 or an empty string can be restored too.
  const hasDefault = !isAgent && input.defaultValue !== undefined
  // Every change of the row passes through here. Picking an agent by hand gives origin `manual`
  // and `confirmed: true`; taking a suggestion is confirmed as well but keeps the suggestion's
  // origin; clearing the agent sets `confirmed` to false. Other types carry no `confirmed` at all.
  const pick = (picked: WorkflowInputValue['value'], origin = 'manual') =>
    onChange({ inputId, type, value: picked, origin, ...(isAgent && { confirmed: picked !== null }) })
  // `focusInput` in the launch panel finds the row by this id, and the `tabIndex` of -1 lets it
  // take focus from code without adding a stop for the Tab key.
  return (
    <div
      id={`workflow-input-${inputId}`}
      tabIndex={-1}
      role="group"
      aria-label={name}
      className="grid scroll-m-5 gap-1.5 rounded-lg outline-offset-4"
    >
      <div className="flex flex-wrap items-center gap-2">
        <span className="font-semibold">{name}</span>
        {!required && <span className="text-xs text-muted">{t('common.optional')}</span>}
        {!isAgent && (
          <Badge>{t(input.mutability === 'mutable' ? 'pipelines.start.mutable' : 'pipelines.start.readonly')}</Badge>
        )}
        {value?.confirmed && agent?.state !== 'unavailable' && (
          <Badge variant="success">
            <CircleCheck aria-hidden />
            {t('pipelines.launch.roleConfirmed')}
          </Badge>
        )}
      </div>
      {description && <p className="text-xs leading-4 text-muted">{description}</p>}
      <Control
        input={input}
        value={value}
        preview={preview}
        isReadOnly={isReadOnly}
        {...(countsAtOnce && { countsAtOnce })}
        onPick={(next) => pick(next)}
      />
      {isOffered && (
        <div className="flex flex-wrap items-center gap-2 text-xs text-muted">
          <span className="min-w-0 flex-1">
            {t(
              suggestion.origin === 'assigned_agent_suggestion'
                ? 'pipelines.launch.assignedSuggestion'
                : 'pipelines.launch.defaultSuggestion',
              { agent: suggestion.agent.name },
            )}
          </span>
          <Button
            variant="secondary"
            size="sm"
            disabled={isReadOnly || suggestion.agent.state === 'unavailable'}
            onClick={() => pick(suggestion.agent.id, suggestion.origin)}
          >
            {t('pipelines.launch.useAgent', { agent: suggestion.agent.name })}
          </Button>
        </div>
      )}
      {agent?.state === 'busy' && <p className="text-xs text-muted">{t('pipelines.launch.agentBusy')}</p>}
      {!isAgent && value?.origin === 'workflow_default' && (
        <p className="text-xs text-muted">{t('pipelines.launch.defaultValue')}</p>
      )}
      {hasDefault && value?.origin === 'manual' && !isReadOnly && (
        <Button
          variant="ghost"
          size="sm"
          className="-ml-3 justify-self-start"
          onClick={() => pick(input.defaultValue ?? null, 'workflow_default')}
        >
          {t('pipelines.launch.useDefaultValue')}
        </Button>
      )}
      {issue && (
        <p role="alert" className="text-xs leading-4 text-error">
          {issue}
        </p>
      )}
    </div>
  )
}
