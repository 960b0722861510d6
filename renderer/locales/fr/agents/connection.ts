import type en from '../../en/agents/connection.ts'

const texts: Record<keyof typeof en, string> = {
  'agent.action.regenToken': 'Nouveau jeton',
  'agent.confirm.regenTokenLabel': 'Créer un nouveau jeton',
  'agent.confirm.regenTokenMessage':
    'Le jeton actuel cesse aussitôt de fonctionner : il faut donner le nouveau à l’outil externe.',
  'agent.confirm.regenTokenTitle': 'Nouveau jeton pour {{name}} ?',
  'agent.error.tokenRegenerateFailed': 'Le nouveau jeton n’a pas pu être créé.',
  'agent.hint.mcpPaste': 'Colle les deux dans ton outil, avec le jeton de l’agent à sa place.',
  'agent.hint.tokenWarning': 'Copie-le maintenant : il ne s’affiche qu’une fois.',
  'agent.label.activationPrompt': 'Premier message à l’outil',
  'agent.label.mcpConfig': 'Connexion MCP',
  'agent.mcp.copyConfig': 'Copier la connexion',
  'agent.mcp.copyToken': 'Copier le jeton',
  'agent.mcp.needsActive': 'Réactive l’agent pour lui donner un nouveau jeton.',
  'agent.mcp.tokenNotShown': 'Un jeton ne s’affiche qu’à sa création. Si tu ne l’as plus, crées-en un nouveau.',
  'agent.modal.tokenTitle': 'Jeton de {{name}}',
  'agent.notification.copied': 'Copié',
  'agent.notification.copyFailed': 'La copie a échoué.',
  'agent.notification.tokenRegenerated': 'Nouveau jeton créé',
  'agent.tooltip.copy': 'Copier',
}
export default texts
