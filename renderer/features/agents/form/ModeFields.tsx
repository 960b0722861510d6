/*
 * Two select fields, for how freely an agent acts and for where it works, both controlled by the
 * parent. Each offers the modes from the form state's list, in that order, and explains the
 * current one with a hint.
 */
import { Cloud, Laptop, Unplug, type LucideIcon } from 'lucide-react'
import type { AgentAutonomyMode, AgentExecutionMode } from '../../../api/agents.ts'
import { useText } from '../../../core/i18n.ts'
import { SelectField } from '../../../ui/select/SelectField.tsx'
import { AUTONOMY_MODES, EXECUTION_MODES } from './form-state.ts'

interface Props<Value> {
  value: Value
  disabled?: boolean
  onChange(value: Value): void
}

/** How much an agent decides alone. */
export function AutonomyField({ value, disabled = false, onChange }: Props<AgentAutonomyMode>) {
  const t = useText()
  // A stored word outside the known list gets no hint, as includes() gives false before a text key
  // is built from it.
  return (
    <SelectField
      label={t('agent.field.autonomyMode')}
      hint={AUTONOMY_MODES.includes(value) && t(`agent.autonomyHint.${value}`)}
      value={value}
      disabled={disabled}
      options={AUTONOMY_MODES.map((mode) => ({ value: mode, label: t(`agent.autonomy.${mode}`) }))}
      onChange={onChange}
    />
  )
}

/**
 * The Record type makes the compiler ask for an icon as soon as a mode is added.
 */
export const EXECUTION_ICONS: Record<AgentExecutionMode, LucideIcon> = {
  cloud: Cloud,
  local_desktop: Laptop,
  external_mcp: Unplug,
}
/**
 * Spelled out because these text keys differ from the modes: 'local_desktop' becomes
 * 'localDesktop' here, while the hint keys use the mode unchanged.
 */
export const EXECUTION_LABELS = {
  cloud: 'agent.executionMode.cloud',
  local_desktop: 'agent.executionMode.localDesktop',
  external_mcp: 'agent.executionMode.externalMcp',
} as const

/** Where an agent does its work. */
export function ExecutionModeField({ value, disabled = false, onChange }: Props<AgentExecutionMode>) {
  const t = useText()
  return (
    <SelectField
      label={t('agent.executionMode.label')}
      hint={EXECUTION_MODES.includes(value) && t(`agent.executionMode.${value}.hint`)}
      value={value}
      disabled={disabled}
      options={EXECUTION_MODES.map((mode) => {
        // JSX takes only a capitalised name for a component, hence the variable.
        const Icon = EXECUTION_ICONS[mode]
        return { value: mode, label: t(EXECUTION_LABELS[mode]), icon: <Icon aria-hidden /> }
      })}
      onChange={onChange}
    />
  )
}
