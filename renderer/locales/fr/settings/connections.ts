import type en from '../../en/settings/connections.ts'

const texts: Record<keyof typeof en, string> = {
  'mcpConnections.action.refresh': 'Actualiser',
  'mcpConnections.action.revoke': 'Révoquer l’accès',
  'mcpConnections.authorizedBy': 'Autorisé par {{name}}',
  'mcpConnections.createdAt': 'Depuis le {{date}}',
  'mcpConnections.description': 'Des programmes extérieurs autorisés à travailler dans cet espace.',
  'mcpConnections.empty.description': 'Connecte-le depuis le programme lui-même : il te demandera l’accès.',
  'mcpConnections.empty.title': 'Aucun programme connecté',
  'mcpConnections.identities': 'Agit en tant que',
  'mcpConnections.lastUsedAt': 'dernière utilisation le {{date}}',
  'mcpConnections.loading': 'Chargement des programmes connectés…',
  'mcpConnections.neverUsed': 'jamais utilisé',
  'mcpConnections.notification.revoked': 'L’accès est révoqué',
  'mcpConnections.revoke.message': '« {{client}} » est coupé immédiatement. Pour revenir, il devra demander à nouveau.',
  'mcpConnections.revoke.title': 'Révoquer cet accès ?',
  'mcpConnections.scopes': 'Peut',
  'mcpConnections.self': '{{name}} (en personne)',
  'mcpConnections.status.active': 'Actif',
  'mcpConnections.status.revoked': 'Révoqué',
  'mcpConnections.unavailable': 'plus disponible',
  'mcpConnections.visibility': 'Tu vois ceux que tu as autorisés ; qui gère les membres les voit tous.',
}
export default texts
