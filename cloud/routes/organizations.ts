import type { Routes } from '../api.ts'
import { membershipOf, organizationMembers, organizations, permissionsOf, workspaces } from '../directory.ts'

const routes: Routes = (api) => {
  api.account.get('/organizations', ({ cloud, user }) =>
    organizations(cloud)
      .all()
      .flatMap((organization) => {
        const member = organizationMembers(cloud).find(
          (row) => row.organizationId === organization.id && row.userId === user.id,
        )
        return member ? [{ ...organization, myRole: member.role }] : []
      }),
  )

  api.account.get('/orgs/:orgSlug/workspaces', ({ cloud, user, params }) => {
    const organization = organizations(cloud).find(({ slug }) => slug === params['orgSlug'])
    return workspaces(cloud)
      .filter(({ organizationId }) => organizationId === organization?.id)
      .flatMap((workspace) => {
        const membership = membershipOf(cloud, workspace.id, user.id)
        if (!membership) return []
        const { roleSlug } = membership
        return [
          { ...workspace, myRoleSlug: roleSlug, myRole: roleSlug, myPermissions: permissionsOf(cloud, membership) },
        ]
      })
  })
}
export default routes
