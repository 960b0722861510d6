const texts = {
  'mcpConnections.action.refresh': 'Refresh',
  'mcpConnections.action.revoke': 'Revoke access',
  'mcpConnections.authorizedBy': 'Let in by {{name}}',
  'mcpConnections.createdAt': 'Since {{date}}',
  'mcpConnections.description': 'Outside programs that may work in this workspace.',
  'mcpConnections.empty.description': 'Connect one from the program itself: it asks you for access here.',
  'mcpConnections.empty.title': 'No connected program',
  'mcpConnections.identities': 'Acts as',
  'mcpConnections.lastUsedAt': 'last used {{date}}',
  'mcpConnections.loading': 'Loading the connected programs…',
  'mcpConnections.neverUsed': 'never used',
  'mcpConnections.notification.revoked': 'The access is revoked',
  'mcpConnections.revoke.message': '“{{client}}” is cut off at once. To come back it has to ask again.',
  'mcpConnections.revoke.title': 'Revoke this access?',
  'mcpConnections.scopes': 'May',
  'mcpConnections.self': '{{name}} (in person)',
  'mcpConnections.status.active': 'Active',
  'mcpConnections.status.revoked': 'Revoked',
  'mcpConnections.unavailable': 'not available any more',
  'mcpConnections.visibility': 'You see those that you let in; whoever manages members sees all.',
}
export default texts

type Texts = typeof texts
declare module '../../../core/texts.ts' {
  interface TextTable extends Texts {}
}
