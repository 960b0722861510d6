const texts = {
  'team.memberDetail.confirmRemove': 'Remove',
  'team.memberDetail.dangerZone': 'Membership',
  'team.memberDetail.joinedAt': 'Here since',
  'team.memberDetail.lastActive': 'Last seen',
  'team.memberDetail.lastActiveNever': 'Never',
  'team.memberDetail.noActivity': 'Nothing yet',
  'team.memberDetail.noProjects': 'In no project',
  'team.memberDetail.pagination': 'Page {{current}} of {{total}}',
  'team.memberDetail.pilotage.owner': 'Leads',
  'team.memberDetail.pilotage.reviewer': 'Reviews',
  'team.memberDetail.pilotage.viewer': 'Follows',
  'team.memberDetail.pilotageRole': 'Role in the cockpit',
  'team.memberDetail.remove': 'Remove from the workspace',
  'team.memberDetail.removeConfirm': '{{name}} loses access to the workspace and all its projects.',
  'team.memberDetail.stats.cards': 'Cards',
  'team.memberDetail.stats.comments': 'Comments',
  'team.memberDetail.stats.missions': 'Missions',
  'team.memberDetail.stats.openAndDone': 'open / done',
  'team.memberDetail.stats.todos': 'To-dos',
  'team.memberDetail.tabs.activity': 'Activity',
  'team.memberDetail.tabs.overview': 'Overview',
  'team.memberDetail.tabs.projects': 'Projects',
  'team.memberDetail.workspaceRole': 'Role in the workspace',
  'team.members.descriptionPlaceholder': 'A few words about you',
  'team.members.jobTitlePlaceholder': 'What you do',
}
export default texts

type Texts = typeof texts
declare module '../../../core/texts.ts' {
  interface TextTable extends Texts {}
}
