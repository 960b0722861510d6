/*
 * Lists, creates, changes and deletes workspaces, and keeps each member's own display preferences.
 * The account routes work from an organization, where no workspace is chosen yet, and so check
 * membership themselves. The other routes get a workspace and a required permission from the
 * router, and some add a rule on top. A new workspace may start as a copy of another one, which is
 * filled in after it has been opened.
 */
import { isWorkspaceSlug } from '../../renderer/core/slug.ts'
import { Refusal, requiredText, type Routes, type WorkspaceCall } from '../server/api.ts'
import { membershipOf, memberships, organizationAt, organizationMembers, workspaces } from '../server/directory.ts'
import { fieldsOf } from '../server/input.ts'
import { toWorkspace } from '../people/members.ts'
import { openWorkspace } from '../people/new-workspace.ts'
import { copySetUp } from '../work/workspace-copy.ts'

/**
 * Counts on the caller being a member of the workspace. Without a membership the undefined value
 * would pass the ! and fail where its fields are read.
 */
const myMembership = ({ cloud, workspace, user }: WorkspaceCall) => membershipOf(cloud, workspace.id, user.id)!

const routes: Routes = (api) => {
  api.account.get('/orgs/:orgSlug/workspaces', ({ cloud, user, params }) => {
    const organization = organizationAt(cloud, params['orgSlug'])
    return workspaces(cloud)
      .filter(({ organizationId }) => organizationId === organization?.id)
      .flatMap((workspace) => {
        // Workspaces that the person doesn't belong to are left out silently, so the list can be
        // shorter than what the organization has.
        const membership = membershipOf(cloud, workspace.id, user.id)
        return membership ? [toWorkspace(cloud, workspace, membership)] : []
      })
  })

  api.account.post('/orgs/:orgSlug/workspaces', ({ cloud, user, params, body }) => {
    const organization = organizationAt(cloud, params['orgSlug'])
    const me = organizationMembers(cloud).find(
      ({ organizationId, userId }) => organizationId === organization?.id && userId === user.id,
    )
    // An organization that doesn't exist and one the person isn't part of give the same answer, so
    // the reply doesn't reveal which it was.
    if (!organization || !me) throw new Refusal(404, 'ORGANIZATION_NOT_FOUND', 'There is no such organization.')
    if (me.role === 'member') throw new Refusal(403, 'WORKSPACE_CREATE_FORBIDDEN', 'Only its managers create some.')
    const [name, slug] = [requiredText(body, 'name'), requiredText(body, 'slug')]
    if (!isWorkspaceSlug(slug)) throw new Refusal(400, 'INVALID_REQUEST_BODY', 'This is no address.')
    // A slug has to be unique within its organization only; two organizations can each have a
    // 'fresh'.
    if (workspaces(cloud).find((row) => row.organizationId === organization.id && row.slug === slug))
      throw new Refusal(409, 'UNIQUE_CONSTRAINT_VIOLATION', 'The address is taken.')
    const isImport = body['setupMode'] === 'import'
    const source = workspaces(cloud).get(String(body['copyFromWorkspaceId']))
    // The source must lie in the same organization and have the person as a member. If no source
    // was found, its organizationId is undefined, equals no id, and the import is refused here.
    if (isImport && !(source?.organizationId === organization.id && membershipOf(cloud, source.id, user.id)))
      throw new Refusal(400, 'WORKSPACE_COPY_SOURCE_INVALID', 'This workspace cannot be copied.')
    // A copy takes the language of its source and counts as set up from the start. In any other
    // mode a copyFromWorkspaceId is ignored, even if it names a real workspace.
    const fields = isImport && source ? { locale: source.locale, setupCompleted: true } : {}
    // The refusals above all come before this line, so a bad request leaves no half-made
    // workspace. Opening also has to make the person a member, because the answer below reads that
    // membership, and copySetUp needs the workspace to exist.
    const workspace = openWorkspace(cloud, organization, user, { name, slug, ...fields })
    if (isImport && source) copySetUp(cloud, source, workspace)
    return toWorkspace(cloud, workspace, membershipOf(cloud, workspace.id, user.id)!)
  })

  api.workspace.get('', 'workspace.read', (call) => toWorkspace(call.cloud, call.workspace, myMembership(call)))

  api.workspace.patch('', 'workspace.update', (call) => {
    const { cloud, workspace, body } = call
    const fields = fieldsOf<typeof workspace>(body, {
      name: 'text',
      locale: ['fr', 'en'],
      defaultPipelineId: 'text?',
      setupDismissed: 'flag',
    })
    // A name that is sent must meet the same demand as at creation. One that isn't sent stays
    // undefined here and isn't required.
    if (fields.name !== undefined) fields.name = requiredText(body, 'name')
    return toWorkspace(cloud, workspaces(cloud).change(workspace.id, fields), myMembership(call))
  })

  api.workspace.delete('', 'workspace.manage_settings', (call) => {
    const { cloud, workspace } = call
    // The permission on the route isn't enough: others than the owner may hold it, yet the role
    // decides. A personal workspace then refuses even its owner.
    if (myMembership(call).roleSlug !== 'owner')
      throw new Refusal(403, 'AUTHORIZATION_OWNER_REQUIRED', 'Only its owner deletes it.')
    if (workspace.isPersonal) throw new Refusal(403, 'PERSONAL_PLACE_STAYS', 'It goes with the account of its owner.')
    cloud.removeWhole(workspace.id)
  })

  api.workspace.get('/me/ui-preferences', 'workspace.read', (call) => myMembership(call).uiPreferences ?? {})
  // Reading rights suffice, because the change touches nothing but the caller's own membership
  // row.
  api.workspace.patch('/me/ui-preferences', 'workspace.read', (call) => {
    const { id, uiPreferences } = myMembership(call)
    const changes = fieldsOf<NonNullable<typeof uiPreferences>>(call.body, {
      showPipelines: 'flag',
      showKnowledge: 'flag',
      showTeam: 'flag',
      lastChatSpaceId: 'text?',
      lastChatSpaceGroup: 'text?',
    })
    // Changes are laid over what is stored: { showTeam: false } followed by { showKnowledge: true
    // } leaves both. On the first save there is nothing stored, and spreading undefined adds
    // nothing.
    return memberships(call.cloud).change(id, { uiPreferences: { ...uiPreferences, ...changes } }).uiPreferences
  })
}
export default routes
