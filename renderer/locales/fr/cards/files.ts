import type en from '../../en/cards/files.ts'

const texts: Record<keyof typeof en, string> = {
  'attachments.deleteConfirmMessage': '« {{name}} » est supprimé pour tout le monde. C’est irréversible.',
  'attachments.deleteConfirmTitle': 'Supprimer ce fichier ?',
  'attachments.deleteNamed': 'Supprimer « {{name}} »',
  'attachments.download': 'Télécharger',
  'attachments.pasteImageUploaded_one': 'L’image est parmi les fichiers de la carte.',
  'attachments.pasteImageUploaded_other': 'Les images sont parmi les fichiers de la carte.',
  'attachments.uploading': 'Ajout en cours…',
  'attachments.viewImage': 'Voir l’image',
  'resources.emptyDescription': 'Ajoute ici des images, des PDF, des textes et des documents bureautiques.',
  'resources.uploadFile': 'Ajouter des fichiers',
}
export default texts
