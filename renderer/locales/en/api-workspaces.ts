const texts = {
  'api.workspaces.addMemberError': 'The member could not be added.',
  'api.workspaces.createError': 'The workspace could not be created.',
  'api.workspaces.createInvitationError': 'The invitation could not be created.',
  'api.workspaces.deleteError': 'The workspace could not be deleted.',
  'api.workspaces.fetchError': 'The workspaces could not be loaded.',
  'api.workspaces.fetchInvitationsError': 'The invitations could not be loaded.',
  'api.workspaces.fetchMemberActivityError': 'The activity could not be loaded.',
  'api.workspaces.fetchMemberProfileError': 'The profile could not be loaded.',
  'api.workspaces.fetchMembersError': 'The members could not be loaded.',
  'api.workspaces.fetchUiPreferencesError': 'The display preferences could not be loaded.',
  'api.workspaces.leaveError': 'The workspace could not be left.',
  'api.workspaces.memberGoneMeanwhile': 'They have left the workspace, or somebody has removed them.',
  'api.workspaces.removeMemberError': 'The member could not be removed.',
  'api.workspaces.resendInvitationError': 'The invitation could not be sent again.',
  'api.workspaces.revokeInvitationError': 'The invitation could not be withdrawn.',
  'api.workspaces.updateError': 'The workspace could not be saved.',
  'api.workspaces.updateRoleError': 'The role could not be changed.',
  'api.workspaces.updateUiPreferencesError': 'The display preferences could not be saved.',
}
export default texts

type Texts = typeof texts
declare module '../../core/texts.ts' {
  interface TextTable extends Texts {}
}
