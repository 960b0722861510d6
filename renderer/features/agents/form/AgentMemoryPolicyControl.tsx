import { useText } from '../../../core/i18n.ts'
import { Toggle } from '../../../ui/Toggle.tsx'

interface Props {
  checked: boolean
  disabled?: boolean
  onChange(checked: boolean): void
}

/** Whether what an agent remembers goes to everybody without a review. */
export function AgentMemoryPolicyControl({ checked, disabled = false, onChange }: Props) {
  const t = useText()
  return (
    <div className="flex items-start gap-3">
      <div className="min-w-0 flex-1">
        <p className="text-xs leading-4 font-semibold text-muted">{t('agent.memory.autoPublish.label')}</p>
        <p className="mt-1 text-xs leading-4.5 text-muted">{t('agent.memory.autoPublish.hint')}</p>
      </div>
      <Toggle
        checked={checked}
        disabled={disabled}
        hasMark
        ariaLabel={t('agent.memory.autoPublish.label')}
        onChange={onChange}
      />
    </div>
  )
}
