const texts = {
  'agent.toolAccess.profilesTitle': 'Tool access',
  'aiActivity.title': 'AI activity',
  'auth.forgotPassword.title': 'Forgotten password',
  'auth.login.title': 'Sign in',
  'auth.register.title': 'Create an account',
  'auth.resetPassword.title': 'New password',
  'delegation.title': 'Delegation',
  'feedback.mine': 'My feedback',
  'feedback.yourComment': 'Your comment',
  'invite.receivedTitle': 'You have an invitation',
  'notFound.title': 'Page not found',
  'orgSettings.title': 'Organization settings',
  'pageTitle.agent': 'Agent',
  'pageTitle.connectApp': 'Connect an application',
  'pageTitle.project': 'Project',
  'pageTitle.superAdmin': 'Administration',
  'pageTitle.verifyEmail': 'Confirm your e-mail',
  'pipelines.runPage.title': 'Workflow run',
  'pipelines.title': 'Workflows',
  'plugins.title': 'Plugins',
  'recentNav.overview': 'Overview',
  'settings.title': 'Settings',
  'sidebar.cockpit': 'Cockpit',
  'sidebar.documents': 'Documents',
  'sidebar.knowledge': 'Knowledge',
  'sidebar.newProject': 'New project',
  'sidebar.roadmap': 'Roadmap',
  'skills.title': 'Skills',
  'team.title': 'Team',
  'unsubscribe.title': 'E-mail subscription',
  'wsSettings.title': 'Workspace settings',
}
export default texts

type Texts = typeof texts
declare module '../../core/texts.ts' {
  interface TextTable extends Texts {}
}
