import type { Organization, OrganizationMember, OrganizationRole } from '../../../api/organizations.ts'
import { textFor, type Translate } from '../../../core/i18n.ts'
import { RoleBadge } from '../../../ui/people/RoleBadge.tsx'

/** The two that can be given. */
export const orgRoleOptions = (t: Translate) => [
  { value: 'member' as const, label: t('orgSettings.role.member'), dot: 'var(--quillon-slate)' },
  { value: 'admin' as const, label: t('orgSettings.role.admin'), dot: 'var(--quillon-blue)' },
]

export const orgRoleLabel = (role: string) => textFor(`orgSettings.role.${role}`, role)

export const OrgRoleBadge = ({ role }: { role: OrganizationRole }) => (
  <RoleBadge slug={role}>{orgRoleLabel(role)}</RoleBadge>
)

export const isManager = ({ myRole }: Organization) => myRole === 'owner' || myRole === 'admin'

/** Nobody changes themselves here, nor the owner of the organization. */
export const mayChangeMember = (
  organization: Organization,
  { userId }: OrganizationMember,
  ownId: string | undefined,
) => isManager(organization) && userId !== ownId && userId !== organization.ownerId
