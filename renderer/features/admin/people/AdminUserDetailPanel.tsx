/*
 * Loads one account by its id and lays it out as an admin side panel. The default component hands
 * the load to `PanelContent`, which calls the child function with the loaded record; the parts
 * below receive that record, or a slice of it, as props and fetch nothing of their own here. From
 * there control leaves in two ways: rows open further panels through `useOpenPanels`, and a
 * finished two-factor reset calls `load.reload`, so that the badges and the reset button follow
 * the new record.
 */
import { BadgeCheck, Bot, KeyRound, ShieldCheck } from 'lucide-react'
import { getAdminUser } from '../../../api/admin.ts'
import type { AdminUserDetail } from '../../../api/admin-records.ts'
import type { PanelProps } from '../../../core/features.ts'
import { useText } from '../../../core/i18n.ts'
import { PanelHeader } from '../../../shell/panels/PanelHeader.tsx'
import { UserAvatar } from '../../../ui/people/UserAvatar.tsx'
import { useOpenPanels } from '../data/open-panels.ts'
import { useAdminLoad } from '../data/use-admin-load.ts'
import { HueBadge } from '../kit/AdminStatusBadge.tsx'
import { AdminStatCard } from '../kit/AdminStatCard.tsx'
import { formatAdminCompact, formatAdminDate } from '../kit/format.ts'
import { PanelContent } from '../kit/PanelContent.tsx'
import { AdminRoleBadge, PanelFact, PanelRow, PanelSection } from '../kit/PanelParts.tsx'
import { ResetTwoFactor } from './ResetTwoFactor.tsx'
import { UserActivity } from './UserActivity.tsx'

/**
 * Takes `id`, `name` and `email` out of the record and leaves the rest in `user`, from which the
 * badges read their flags. The id serves only as the avatar's seed. With an empty name the heading
 * falls back to the email, which then stands there twice, once as heading and once in the line
 * below.
 */
function Identity({ id, name, email, ...user }: AdminUserDetail) {
  const t = useText()
  // The four flags are independent, so an account may carry several badges or none. A false flag
  // leaves no node behind, which lets `empty:hidden` take the whole badge row out of the grid,
  // along with its gap.
  return (
    <div className="flex items-center gap-4">
      <UserAvatar name={name} email={email} seed={id} isAgent={user.isAgent} size="hero" glow />
      <div className="grid min-w-0 gap-1">
        <h3 className="truncate text-lg leading-6 font-semibold">{name || email}</h3>
        <p className="truncate text-muted select-text">{email}</p>
        <div className="flex flex-wrap gap-1.5 empty:hidden">
          {user.isSuperAdmin && (
            <HueBadge hue="amber" icon={<ShieldCheck aria-hidden />}>
              {t('admin.userDetail.badgeAdmin')}
            </HueBadge>
          )}
          {user.isAgent && (
            <HueBadge hue="violet" icon={<Bot aria-hidden />}>
              {t('admin.userDetail.badgeAgent')}
            </HueBadge>
          )}
          {user.emailVerified && (
            <HueBadge hue="emerald" icon={<BadgeCheck aria-hidden />}>
              {t('admin.userDetail.badgeVerified')}
            </HueBadge>
          )}
          {user.twoFactorEnabled && (
            <HueBadge hue="blue" icon={<KeyRound aria-hidden />}>
              {t('admin.userDetail.badge2FA')}
            </HueBadge>
          )}
        </div>
      </div>
    </div>
  )
}

/** Where somebody belongs, each row leading on to it. */
function Places({ organizations, workspaces, projects }: AdminUserDetail) {
  const t = useText()
  // Organizations open by their own id, workspaces by id and name. A project row opens the
  // organization the project belongs to, not the project, and its label speaks of the parent for
  // that reason. A project without an `organizationId` keeps its row but passes no `onOpen`.
  const panels = useOpenPanels()
  // Lengths are compared with `> 0` because React would print a bare `0` if the length itself
  // stood before `&&`. An account with 2 organizations, no workspaces and 3 projects gets two
  // sections, headed with the counts 2 and 3.
  return (
    <>
      {organizations.length > 0 && (
        <PanelSection title={t('admin.userDetail.organizations', { count: organizations.length })}>
          {organizations.map(({ id, name, role }) => (
            <PanelRow
              key={id}
              label={t('admin.userDetail.openOrganizationAria', { name })}
              onOpen={() => panels.openOrganizationOfUser(id)}
            >
              <span className="min-w-0 flex-1 truncate">{name}</span>
              <AdminRoleBadge role={role} />
            </PanelRow>
          ))}
        </PanelSection>
      )}
      {workspaces.length > 0 && (
        <PanelSection title={t('admin.userDetail.workspaces', { count: workspaces.length })}>
          {workspaces.map(({ id, name, orgName, role }) => (
            <PanelRow
              key={id}
              label={t('admin.userDetail.openWorkspaceAria', { name })}
              onOpen={() => panels.openWorkspace(id, name)}
            >
              <span className="min-w-0 flex-1 truncate">
                {name} <span className="text-muted">{orgName}</span>
              </span>
              <AdminRoleBadge role={role} />
            </PanelRow>
          ))}
        </PanelSection>
      )}
      {projects.length > 0 && (
        <PanelSection title={t('admin.userDetail.projects', { count: projects.length })}>
          {projects.map(({ id, name, organizationId, role }) => (
            <PanelRow
              key={id}
              label={t('admin.userDetail.openParentOrganizationAria', { context: name })}
              onOpen={organizationId ? () => panels.openOrganizationOfUser(organizationId) : undefined}
            >
              <span className="min-w-0 flex-1 truncate">{name}</span>
              <AdminRoleBadge role={role} />
            </PanelRow>
          ))}
        </PanelSection>
      )}
    </>
  )
}

/** One account: who it is, where it belongs, and what it does. */
export default function AdminUserDetailPanel({ id }: PanelProps) {
  const t = useText()
  // The key carries the same id that the loader closes over; the two have to change together, or
  // one account's record would be filed under another's key.
  const load = useAdminLoad(['user', id], () => getAdminUser(id), 'api.admin.fetchUserDetailError')
  // The reset is offered only while `twoFactorEnabled` holds, so once the reloaded record says
  // false, the button and the badge in `Identity` go together. A missing job title drops its cell,
  // while the other three facts keep theirs. `aiConsumption` may be absent: the formatter then
  // gets undefined, and the `cr` suffix is added to whatever it returns.
  return (
    <>
      <PanelHeader title={t('admin.users.detailTitle')} />
      <PanelContent load={load} missing={t('admin.userDetail.notFound')}>
        {(user) => (
          <>
            <Identity {...user} />
            {user.twoFactorEnabled && <ResetTwoFactor user={user} onReset={load.reload} />}
            <dl className="grid grid-cols-2 gap-3 sm:grid-cols-4">
              {user.jobTitle && <PanelFact label={t('admin.userDetail.jobTitle')}>{user.jobTitle}</PanelFact>}
              <PanelFact label={t('admin.userDetail.language')}>{user.language}</PanelFact>
              <PanelFact label={t('admin.userDetail.registeredAt')}>{formatAdminDate(user.createdAt)}</PanelFact>
              <PanelFact label={t('admin.userDetail.lastLogin')}>{formatAdminDate(user.lastLoginAt)}</PanelFact>
            </dl>
            <Places {...user} />
            <UserActivity activity={user.recentActivity} />
            <PanelSection title={t('admin.userDetail.aiConsumption')}>
              <div className="grid grid-cols-2 gap-3">
                <AdminStatCard
                  label={t('admin.userDetail.totalCredits')}
                  value={`${formatAdminCompact(user.aiConsumption?.totalCredits)} cr`}
                />
                <AdminStatCard
                  label={t('admin.userDetail.last30Days')}
                  value={`${formatAdminCompact(user.aiConsumption?.last30DaysCredits)} cr`}
                />
              </div>
            </PanelSection>
          </>
        )}
      </PanelContent>
    </>
  )
}
