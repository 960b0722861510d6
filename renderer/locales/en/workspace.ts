const texts = {
  'activation.errors.request': 'The set-up didn’t answer as expected. Try again.',
  'activation.resume': 'Resume',
  'activation.savedBrief': 'Your brief for “{{name}}” is saved.',
  'activation.untitledProject': 'untitled project',
  'api.admin.beginSupportAccessError': 'Support access couldn’t be opened.',
  'api.admin.endSupportAccessError': 'Support access couldn’t be ended. Try again.',
  'api.admin.fetchSupportAccessCurrentError': 'Support access can’t be checked right now.',
  'api.ai.transcribeAudioError': 'The recording couldn’t be transcribed. Try again.',
  'auth.desktop.registerInBrowser': 'Your browser is open: create your account there, then sign in here.',
  'auth.sessionUnreachable.description':
    'Your session can’t be checked right now. You are still signed in, and we’ll keep trying.',
  'auth.sessionUnreachable.retrying': 'Trying again…',
  'loader.screen': 'This is taking longer than usual.',
  'loader.session': 'Waiting for Quillon Cloud to say whether you are signed in. It hasn’t answered yet.',
  'loader.workspace': 'Waiting for Quillon Cloud to open your workspace. It hasn’t answered yet.',
  'orgSettings.address.error.invalid': 'Use lowercase letters, digits and single hyphens.',
  'orgSettings.address.error.tooLong': 'Use at most 60 characters.',
  'orgSettings.address.error.tooShort': 'Use at least 2 characters.',
  'pell.actions.create_first_project': 'Create a first project',
  'rootResolver.emptyDescription': 'When someone invites you, your workspace opens here.',
  'rootResolver.emptyTitle': 'You aren’t in an organization yet',
  'rootResolver.errorDescription': 'Check your connection and try again.',
  'rootResolver.errorTitle': 'Your workspaces can’t be loaded',
  'rootResolver.loading': 'Opening your workspace…',
  'team.members.role.admin': 'Administrator',
  'team.members.role.member': 'Member',
  'team.members.role.owner': 'Owner',
  'team.members.role.viewer': 'Viewer',
  'workspace.noOrgDescription': 'Create an organization in your settings, or ask someone for an invitation.',
  'workspace.noOrgTitle': 'You aren’t in an organization yet',
  'workspace.noWorkspaceDescription': 'This organization has no workspace you can open. Create one in its settings.',
  'workspace.noWorkspaceTitle': 'No workspace here yet',
  'workspace.outOfReach': 'That place doesn’t exist or isn’t open to you, so here is another of your workspaces.',
  'workspace.retry': 'Try again',
  'workspace.settings': 'Open settings',
  'workspace.signOut': 'Sign out',
  'workspace.unreachableDescription': 'Your workspaces can’t be loaded right now. Check your connection and try again.',
  'workspace.unreachableTitle': 'Quillon can’t be reached',
}
export default texts

type Texts = typeof texts
declare module '../../core/texts.ts' {
  interface TextTable extends Texts {}
}
