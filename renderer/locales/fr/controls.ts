import type en from '../en/controls.ts'

const texts: Record<keyof typeof en, string> = {
  'colorPicker.custom': 'Couleur personnalisée',
  'colorPicker.current': 'Cette couleur',
  'colorPicker.hue': 'Teinte',
  'oauthConnect.browserMismatch': 'La connexion s’est terminée dans un autre navigateur. Recommence depuis cet écran.',
  'oauthConnect.gmailApiDisabled':
    'L’accès à Gmail est désactivé pour ce compte. Demande à son administrateur de l’activer.',
  'oauthConnect.gmailCancelled': 'La connexion à Gmail a été annulée. Rien n’a été connecté.',
  'oauthConnect.gmailScopeMissing':
    'Gmail a besoin de toutes les autorisations de sa page. Recommence en les laissant toutes cochées.',
  'oauthConnect.signInRequired': 'Connecte-toi d’abord à Quillon dans le navigateur, puis reconnecte le compte.',
  'secret.backToSecret': 'Revenir au secret',
  'secret.closeAnyway': 'Fermer sans le copier',
  'secret.closeUncopiedMessage': 'Il ne s’affiche qu’une fois. Si tu fermes maintenant, il faudra en créer un autre.',
  'secret.closeUncopiedTitle': 'Tu n’as pas copié le secret',
  'sortable.cancelled': 'Déplacement de « {{name}} » annulé.',
  'sortable.dragHandle': 'Glisser pour réordonner « {{name}} »',
  'sortable.dropped': '« {{name}} » déposé à la position {{position}} sur {{total}}.',
  'sortable.instructions':
    'Pour réordonner, appuie sur Espace sur la poignée, déplace avec les flèches, puis Espace pour déposer ou Échap pour annuler.',
  'sortable.moved': '« {{name}} » à la position {{position}} sur {{total}}.',
  'sortable.picked': '« {{name}} » saisi.',
  'ui.translate.empty': 'Il n’y a pas encore de texte à traduire',
  'ui.translate.failed': 'La traduction est revenue vide. Réessaie.',
  'ui.translate.from': 'Traduire depuis {{language}}',
}
export default texts
