import type en from '../en/api-tokens.ts'

const texts: Record<keyof typeof en, string> = {
  'api.tokens.createTokenFailed': 'Impossible de créer le jeton',
  'api.tokens.loadTokensFailed': 'Impossible de charger les jetons',
  'api.tokens.revokeTokenFailed': 'Impossible de révoquer le jeton',
  'mcpConnections.error.load': 'Impossible de charger les programmes connectés',
  'mcpConnections.error.revoke': 'Impossible de révoquer l’accès du programme',
  'mcpOAuth.error.approve': 'Impossible d’accorder l’accès',
  'mcpOAuth.error.deny': 'Impossible de refuser la demande',
  'mcpOAuth.error.load': 'Impossible de charger la demande',
}
export default texts
