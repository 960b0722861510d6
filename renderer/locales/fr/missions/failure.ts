import type en from '../../en/missions/failure.ts'

const texts: Record<keyof typeof en, string> = {
  'mission.cure.app': 'Chercher l’application',
  'mission.cure.folder': 'Choisir le dossier',
  'mission.cure.model': 'Choisir un autre modèle',
  'mission.cure.quota': 'Choisir un autre modèle',
  'mission.cure.signedOut': 'Se connecter',
  'mission.cure.tools': 'Autoriser ses outils',
  'mission.failure.app': 'L’application de code de l’agent est absente de son ordinateur, ou trop ancienne.',
  'mission.failure.folder': 'Pas de dossier pour ce projet sur l’ordinateur de l’agent.',
  'mission.failure.model': 'Le modèle avec lequel travaille cet agent n’est pas disponible.',
  'mission.failure.quota':
    'Limite atteinte : l’application de code de l’agent a épuisé ce que son compte permet pour l’instant.',
  'mission.failure.signedOut': 'Session fermée : il faut reconnecter l’application de code de l’agent.',
  'mission.failure.tools': 'L’agent n’a pas encore le droit d’utiliser les outils de son application de code.',
}
export default texts
