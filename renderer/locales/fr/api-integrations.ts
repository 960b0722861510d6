import type en from '../en/api-integrations.ts'

const texts: Record<keyof typeof en, string> = {
  'agent.instructions.import.githubLoadError': 'Impossible de charger les dépôts GitHub',
  'agent.instructions.import.previewError': 'Impossible de lire les consignes de ce dépôt',
  'discord.workspacePanel.channelsLoadError': 'Impossible de charger les salons Discord',
  'discord.workspacePanel.removeError': 'Impossible de retirer le serveur Discord',
  'discord.workspacePanel.saveError': 'Impossible d’enregistrer le serveur Discord',
  'email.workspaceStatus.loadError': 'Impossible de charger les comptes e-mail',
  'email.workspaceStatus.removeError': 'Impossible de retirer le compte e-mail',
  'email.workspaceStatus.saveError': 'Impossible d’enregistrer le compte e-mail',
  'github.workspacePanel.connectError': 'Impossible de connecter GitHub',
  'github.workspacePanel.finishError': 'GitHub n’a pas terminé la connexion.',
  'github.workspacePanel.popupBlocked':
    'Le navigateur a bloqué la fenêtre de GitHub. Autorise les fenêtres de cette page, puis réessaie.',
  'plugins.errors.fetchAvailable': 'Impossible de charger les plugins',
  'plugins.errors.fetchInstalled': 'Impossible de charger les intégrations',
  'plugins.errors.install': 'Impossible d’installer le plugin',
  'plugins.errors.testConnection': 'Impossible de tester la connexion',
  'plugins.errors.toggle': 'Impossible d’activer ou de désactiver le plugin',
  'plugins.errors.uninstall': 'Impossible de désinstaller le plugin',
  'plugins.errors.updateConfig': 'Impossible d’enregistrer les réglages',
  'x.workspacePanel.loadError': 'Impossible de charger les comptes X',
  'x.workspacePanel.removeError': 'Impossible de retirer le compte X',
  'x.workspacePanel.retryError': 'Impossible de relancer la publication',
  'x.workspacePanel.saveError': 'Impossible d’enregistrer le compte X',
}
export default texts
