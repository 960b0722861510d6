const texts = {
  'mcpOAuth.action.approve': 'Allow access',
  'mcpOAuth.action.approving': 'Allowing…',
  'mcpOAuth.action.deny': 'Deny',
  'mcpOAuth.action.denying': 'Denying…',
  'mcpOAuth.description':
    'Choose where it may work and as whom. You can revoke access at any time in the workspace settings.',
  'mcpOAuth.error.answered':
    'Your answer has arrived, but the way back to the application got lost. Start again from there.',
  'mcpOAuth.error.expired': 'It was open for too long. Start again from the application.',
  'mcpOAuth.error.identityRequired': 'Choose at least one identity.',
  'mcpOAuth.error.invalidRequest':
    'It isn’t known here, or has already been answered. Start again from the application.',
  'mcpOAuth.error.noWorkspace': 'Choose a workspace first.',
  'mcpOAuth.error.permission': 'You can’t lend one of these agents. Leave it out, or ask whoever manages the agents.',
  'mcpOAuth.error.selectionChanged': 'The workspace or its agents have changed. Check your choice and try again.',
  'mcpOAuth.error.title': 'This request can’t be answered',
  'mcpOAuth.error.unsafeRedirect':
    'Your answer is saved, but the way back to the application is not safe to open. You can close this page.',
  'mcpOAuth.executionMode.cloud': 'In the cloud',
  'mcpOAuth.executionMode.external_mcp': 'Outside',
  'mcpOAuth.executionMode.local_desktop': 'On a computer',
  'mcpOAuth.eyebrow': 'Outside access',
  'mcpOAuth.footer': 'The application never sees your password.',
  'mcpOAuth.identities.description': 'It sees and does only what these may.',
  'mcpOAuth.identities.managerOnly': 'Only those who manage this workspace’s agents can lend them.',
  'mcpOAuth.identities.self': '{{name}} (you)',
  'mcpOAuth.identities.title': 'It acts as',
  'mcpOAuth.identities.toggleAgent': 'Let it act as {{name}}',
  'mcpOAuth.identities.toggleSelf': 'Let it act as you, {{name}}',
  'mcpOAuth.loading': 'Reading the request…',
  'mcpOAuth.noWorkspace.description':
    'Ask for an invitation or create a workspace, then start again from the application.',
  'mcpOAuth.noWorkspace.title': 'You have no workspace to share',
  'mcpOAuth.rights.priority': 'What your role forbids stays forbidden.',
  'mcpOAuth.rights.title': 'It may',
  'mcpOAuth.scope.offlineAccess': 'Stay connected until you revoke access',
  'mcpOAuth.scope.pilotageRead': 'Read the cockpit and its figures',
  'mcpOAuth.scope.pilotageWrite': 'Change the cockpit',
  'mcpOAuth.scope.projectsRead': 'Read projects, cards and documents',
  'mcpOAuth.scope.projectsWrite': 'Create and change projects, cards and documents',
  'mcpOAuth.title': '{{client}} asks for access',
  'mcpOAuth.workspace.label': 'Workspace',
}
export default texts

type Texts = typeof texts
declare module '../../../core/texts.ts' {
  interface TextTable extends Texts {}
}
