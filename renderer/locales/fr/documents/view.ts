import type en from '../../en/documents/view.ts'

const texts: Record<keyof typeof en, string> = {
  'cardModal.summaryError': 'Le résumé n’a pas pu être écrit. Réessaie.',
  'cardModal.summaryInsufficient': 'Il y a trop peu de texte à résumer.',
  'cardModal.summaryTitle': 'Résumé',
  'cardModal.summaryTooltip': 'Résumer avec l’IA',
  'docProperties.title': 'Propriétés',
  'docView.addTag': 'Ajouter une étiquette',
  'docView.changeTypeMenuAria': 'Type : {{type}}',
  'docView.clickToEditTitle': 'Renommer',
  'docView.conflict.body':
    'Rien de toi n’est enregistré tant que tu n’as pas choisi. La version que tu ne choisis pas est remplacée.',
  'docView.conflict.title': 'Quelqu’un a enregistré une autre version de ce document',
  'docView.documentTitle': 'Titre du document',
  'docView.edit': 'Modifier',
  'docView.editorPlaceholder': 'Écris, ou tape « / » pour les blocs…',
  'docView.lastUpdated': 'Modifié {{time}}',
  'docView.leftGone':
    '« {{title}} » a été supprimé pendant que tu écrivais. Copie ton texte avant de fermer ce message.',
  'docView.leftUnsaved':
    'Tes derniers changements dans « {{title}} » ne sont pas encore enregistrés. Rouvre-le pour continuer.',
  'docView.locationNav': 'Emplacement',
  'docView.preview': 'Terminer',
  'docView.removeTag': 'Retirer l’étiquette {{tag}}',
  'docView.startWriting': 'Commencer à écrire',
  'docView.typeMenu': 'Type du document',
  'documents.sourceAiNotReadable': 'Les agents ne peuvent pas lire le texte de ce fichier.',
  'documents.sourceAiReadable': 'Les agents peuvent lire le texte de ce fichier.',
  'documents.sourceConversionError': 'Ce fichier n’a pas pu être converti : il n’y a pas d’aperçu.',
  'documents.sourceDownloadFallback': 'Tu peux toujours le télécharger.',
  'documents.sourceEncrypted': 'Ce fichier est protégé par un mot de passe. Télécharge-le pour l’ouvrir.',
  'documents.sourceExtracting': 'Lecture du texte du fichier…',
  'documents.sourcePreviewLoading': 'Chargement du fichier…',
  'documents.updateFailed': 'Le changement n’a pas pu être enregistré.',
}
export default texts
