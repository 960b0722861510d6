/*
 * Lists the identities a program may be given as checkboxes, the person first and then the agents.
 * It keeps no state: ticks come in through chosen, and each click goes out as an id for the parent
 * to add or remove. Both kinds of identity are brought into one shape first, so a single loop
 * draws them.
 */
import type { McpConsentRequest } from '../../../api/mcp-access.ts'
import { textFor, useText } from '../../../core/i18n.ts'
import { UserAvatar } from '../../../ui/people/UserAvatar.tsx'

interface Props {
  consent: McpConsentRequest
  chosen: string[]
  /**
   * Locks all the checkboxes at once, as a disabled fieldset switches off the controls inside it.
   */
  disabled: boolean
  onToggle(id: string): void
}

/** As whom the program may act: the person themselves, and the agents that they may lend. */
export function Identities({ consent, chosen, disabled, onToggle }: Props) {
  const t = useText()
  const { self, agents, workspaces, selectedWorkspaceId } = consent
  // True only if the selected workspace itself allows it: managing agents in another workspace
  // doesn't count. With nothing selected no id matches, and the hint about managers is shown.
  const managesAgents = workspaces.some(({ id, canManageAgents }) => id === selectedWorkspaceId && canManageAgents)
  // Without self the first part spreads an empty list, and the agents stand alone.
  const offered = [
    ...(self
      ? [
          {
            id: self.id,
            name: self.name,
            isAgent: false,
            note: '',
            label: t('mcpOAuth.identities.self', { name: self.name }),
            toggle: t('mcpOAuth.identities.toggleSelf', { name: self.name }),
          },
        ]
      : []),
    ...agents.map(({ id, name, executionMode }) => ({
      id,
      name,
      isAgent: true,
      label: name,
      toggle: t('mcpOAuth.identities.toggleAgent', { name }),
      note: textFor(`mcpOAuth.executionMode.${executionMode}`, executionMode),
    })),
  ]
  return (
    <fieldset disabled={disabled} className="grid min-w-0 gap-2 transition disabled:opacity-50">
      <legend className="float-left text-xs font-semibold text-muted">{t('mcpOAuth.identities.title')}</legend>
      <p className="text-xs text-muted">{t('mcpOAuth.identities.description')}</p>
      <div className="grid gap-x-6 gap-y-0.5 sm:grid-cols-2">
        {offered.map(({ id, name, isAgent, label, toggle, note }) => (
          <label
            key={id}
            className="-mx-2.5 flex items-center gap-3 rounded-lg px-2.5 py-2 transition hover:bg-hover has-focus-visible:bg-hover"
          >
            <input
              type="checkbox"
              className="quillon-checkbox"
              aria-label={toggle}
              checked={chosen.includes(id)}
              onChange={() => onToggle(id)}
            />
            <UserAvatar name={name} email="" seed={id} isAgent={isAgent} size="sm" />
            <span className="min-w-0 flex-1 truncate">{label}</span>
            <span className="shrink-0 text-xs text-muted">{note}</span>
          </label>
        ))}
      </div>
      {!managesAgents && <p className="text-xs text-muted">{t('mcpOAuth.identities.managerOnly')}</p>}
    </fieldset>
  )
}
