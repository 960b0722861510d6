/*
 * Offers the chat scopes in a select and explains the current one in the hint below. It keeps no
 * state: the value comes from the parent, and a choice goes back through onChange.
 */
import { TriangleAlert } from 'lucide-react'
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
  // A value outside CHAT_READ_SCOPES gets no hint, as there may be no text for it, but still gets
  // the warning, like everything except 'channels'.
  return (
    <SelectField
      label={t('agent.field.chatReadScope')}
      hint={
        <>
          {CHAT_READ_SCOPES.includes(value) && t(`agent.chatReadScope.${value}.hint`)}
          {value !== 'channels' && (
            <p className="flex gap-1.5 text-warning">
              <TriangleAlert size={12} aria-hidden className="mt-0.75 shrink-0" />
              {t('agent.chatReadScope.blindnessWarning')}
            </p>
          )}
        </>
      }
      value={value}
      disabled={disabled}
      options={CHAT_READ_SCOPES.map((scope) => ({ value: scope, label: t(`agent.chatReadScope.${scope}`) }))}
      onChange={onChange}
    />
  )
}
