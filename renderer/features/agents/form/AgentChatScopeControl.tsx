import { TriangleAlert } from 'lucide-react'
import { useId } from 'react'
import { useText } from '../../../core/i18n.ts'
import { SelectField } from '../../../ui/select/SelectField.tsx'
import { CHAT_READ_SCOPES, type ChatReadScope } from './form-state.ts'

interface Props {
  value: ChatReadScope
  disabled?: boolean
  onChange(scope: ChatReadScope): void
}

/** Which channels of the workspace's chat an agent reads. */
export function AgentChatScopeControl({ value, disabled = false, onChange }: Props) {
  const t = useText()
  const hintId = useId()
  return (
    <div className="grid gap-1.5">
      <SelectField
        label={t('agent.field.chatReadScope')}
        ariaDescribedBy={hintId}
        value={value}
        disabled={disabled}
        options={CHAT_READ_SCOPES.map((scope) => ({ value: scope, label: t(`agent.chatReadScope.${scope}`) }))}
        onChange={onChange}
      />
      <div id={hintId} className="grid gap-1 text-xs leading-4.5">
        {CHAT_READ_SCOPES.includes(value) && <p className="text-muted">{t(`agent.chatReadScope.${value}.hint`)}</p>}
        {value !== 'channels' && (
          <p className="flex gap-1.5 text-warning">
            <TriangleAlert size={12} aria-hidden className="mt-0.75 shrink-0" />
            {t('agent.chatReadScope.blindnessWarning')}
          </p>
        )}
      </div>
    </div>
  )
}
