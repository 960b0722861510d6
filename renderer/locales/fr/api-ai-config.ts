import type en from '../en/api-ai-config.ts'

const texts: Record<keyof typeof en, string> = {
  'api.aiConfig.createProfileFailed': 'Impossible de créer le profil IA',
  'api.aiConfig.deleteProfileFailed': 'Impossible de supprimer le profil IA',
  'api.aiConfig.loadDefaultFailed': 'Impossible de charger la configuration par défaut',
  'api.aiConfig.loadModelOptionsFailed': 'Impossible de charger les modèles accessibles',
  'api.aiConfig.loadProfilesFailed': 'Impossible de charger les profils IA',
  'api.aiConfig.loadRoutingCatalogFailed': 'Impossible de charger les sources IA disponibles',
  'api.aiConfig.loadRoutingFailed': 'Impossible de charger le routage IA',
  'api.aiConfig.loadServerProfileFailed': 'Impossible de charger le serveur intégré',
  'api.aiConfig.saveRoutingFailed': 'Impossible de sauvegarder le routage IA',
  'api.aiConfig.saveServerProfileFailed': 'Impossible de sauvegarder le serveur intégré',
  'api.aiConfig.setDefaultFailed': 'Impossible de changer la configuration par défaut',
  'api.aiConfig.testProfileFailed': 'Impossible de tester le profil IA',
  'api.aiConfig.updateProfileFailed': 'Impossible de mettre à jour le profil IA',
}
export default texts
