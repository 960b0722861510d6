const texts = {
  'api.organizations.addMemberError': 'The member could not be added.',
  'api.organizations.changeSlugError': 'The address could not be changed.',
  'api.organizations.createError': 'The organization could not be created.',
  'api.organizations.deleteError': 'The organization could not be deleted.',
  'api.organizations.fetchAiUsageError': 'The AI usage could not be loaded.',
  'api.organizations.fetchError': 'The organizations could not be loaded.',
  'api.organizations.fetchMembersError': 'The members could not be loaded.',
  'api.organizations.removeMemberError': 'The member could not be removed.',
  'api.organizations.renameError': 'The organization could not be renamed.',
  'api.organizations.updateMemberRoleError': 'The role could not be changed.',
  'orgSettings.confirm.deleteOrgWorkspacesError': 'What still belongs to the organization could not be checked.',
}
export default texts

type Texts = typeof texts
declare module '../../core/texts.ts' {
  interface TextTable extends Texts {}
}
