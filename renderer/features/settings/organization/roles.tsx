import type { Organization, OrganizationMember, OrganizationRole } from '../../../api/organizations.ts'
import { textFor, type Translate } from '../../../core/i18n.ts'
import { RoleBadge } from '../../../ui/people/RoleBadge.tsx'

/** The roles that somebody gives: only owners decide on administrators. */
export const orgRoleOptions = (t: Translate, { myRole }: Organization) => [
  { value: 'member' as const, label: t('orgSettings.role.member'), dot: 'var(--quillon-slate)' },
  ...(myRole === 'owner'
    ? [{ value: 'admin' as const, label: t('orgSettings.role.admin'), dot: 'var(--quillon-blue)' }]
    : []),
]

export const orgRoleLabel = (role: string) => textFor(`orgSettings.role.${role}`, role)

export const OrgRoleBadge = ({ role }: { role: OrganizationRole }) => (
  <RoleBadge slug={role}>{orgRoleLabel(role)}</RoleBadge>
)

export const isManager = ({ myRole }: Organization) => myRole === 'owner' || myRole === 'admin'

/** Nobody changes themselves here, nor the owner of the organization; administrators look after its members alone. */
export const mayChangeMember = (
  organization: Organization,
  { userId, role }: OrganizationMember,
  ownId: string | undefined,
) =>
  userId !== ownId &&
  userId !== organization.ownerId &&
  (organization.myRole === 'owner' || (organization.myRole === 'admin' && role === 'member'))
