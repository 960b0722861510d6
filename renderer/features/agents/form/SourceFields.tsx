/*
 * Select fields for an agent's role and for the source of its AI models, both controlled by the
 * parent. A source is two form values, a mode and a profile id, while a select holds one string,
 * so the pair is folded into that string for the options and unfolded again when somebody chooses.
 */
import type { AiProviderProfile } from '../../../api/ai-config.ts'
import type { WorkspaceRole } from '../../../api/roles.ts'
import { useText } from '../../../core/i18n.ts'
import { SelectField } from '../../../ui/select/SelectField.tsx'
import type { AgentFormState } from './form-state.ts'

interface RoleProps {
  roles: readonly WorkspaceRole[]
  roleId: string
  disabled?: boolean
  onChange(roleId: string): void
}

/**
 * Narrows the slug to those with a translated label; other roles show their own name.
 */
const isBuiltIn = (slug: string): slug is 'admin' | 'member' | 'viewer' => ['admin', 'member', 'viewer'].includes(slug)

/** What an agent may do in the workspace, as a member of it. None is its owner. */
export function RoleField({ roles, roleId, disabled = false, onChange }: RoleProps) {
  const t = useText()
  // Drops only the system role: a custom role with the slug 'owner' stays on offer.
  const offered = roles.filter(({ isSystem, slug }) => !isSystem || slug !== 'owner')
  // An empty list, or one with nothing but the owner, draws no field at all.
  if (offered.length === 0) return null
  return (
    <SelectField
      label={t('agent.field.role')}
      value={roleId}
      disabled={disabled}
      options={offered.map(({ id, slug, name }) => ({
        value: id,
        label: isBuiltIn(slug) ? t(`team.members.role.${slug}`) : name,
      }))}
      onChange={onChange}
    />
  )
}

type Source = Pick<AgentFormState, 'aiProfileMode' | 'aiProfileId'>

interface SourceProps {
  profiles: readonly AiProviderProfile[]
  source: Source
  disabled?: boolean
  onChange(source: Source): void
}

/**
 * Sets profile ids apart from the plain modes: 'p' becomes 'profile:p'. Cutting off the prefix by
 * its length gives the id back, even if it holds a colon.
 */
const PROFILE = 'profile:'

/** Whose models an agent in the cloud thinks with. */
export function AiSourceField({ profiles, source, disabled = false, onChange }: SourceProps) {
  const t = useText()
  const { aiProfileMode: mode, aiProfileId: id } = source
  const hint = t(`agent.aiSourceHint.${mode}`)
  // Mode 'profile' without an id gives the value 'profile', which no option has, and the hint gets
  // an extra sentence. Choosing 'inherit' or 'server' empties the id, so an old one doesn't stay
  // in the form.
  return (
    <SelectField
      label={t('agent.aiSource.label')}
      hint={mode === 'profile' && !id ? `${hint} ${t('agent.aiSourceHint.noProfile')}` : hint}
      value={mode === 'profile' && id ? PROFILE + id : mode}
      disabled={disabled}
      options={[
        { value: 'inherit', label: t('agent.aiSource.inherit') },
        { value: 'server', label: t('agent.aiSource.server') },
        // One that was switched off since can't be chosen, but the agent still has it.
        ...profiles
          .filter((profile) => profile.isActive || profile.id === id)
          .map(({ id: own, name, isActive }) => ({
            value: PROFILE + own,
            label: isActive ? name : t('agent.aiSource.inactive', { name }),
            disabled: !isActive,
          })),
      ]}
      onChange={(value) =>
        onChange(
          value.startsWith(PROFILE)
            ? { aiProfileMode: 'profile', aiProfileId: value.slice(PROFILE.length) }
            : { aiProfileMode: value as 'inherit' | 'server', aiProfileId: '' },
        )
      }
    />
  )
}
