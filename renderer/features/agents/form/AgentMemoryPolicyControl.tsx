/*
 * Shows a single switch with its explanation; the parent holds the value and hears of a change
 * through onChange.
 */
import { useText } from '../../../core/i18n.ts'
import { SettingsRow } from '../../../ui/layout/SettingsRow.tsx'
import { Toggle } from '../../../ui/Toggle.tsx'

interface Props {
  checked: boolean
  disabled?: boolean
  onChange(checked: boolean): void
}

/** Whether what an agent remembers goes to everybody without a review. */
export function AgentMemoryPolicyControl({ checked, disabled = false, onChange }: Props) {
  const t = useText()
  // The label is given twice: the row shows it, and the toggle carries it as its name for screen
  // readers.
  return (
    <SettingsRow label={t('agent.memory.autoPublish.label')} hint={t('agent.memory.autoPublish.hint')}>
      <Toggle
        checked={checked}
        disabled={disabled}
        hasMark
        ariaLabel={t('agent.memory.autoPublish.label')}
        onChange={onChange}
      />
    </SettingsRow>
  )
}
