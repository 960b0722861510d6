import type en from '../../en/documents/media.ts'

const texts: Record<keyof typeof en, string> = {
  'mediaLibrary.copied': 'Copié',
  'mediaLibrary.copyLink': 'Copier le lien',
  'mediaLibrary.count_one': '{{count}} image',
  'mediaLibrary.count_other': '{{count}} images',
  'mediaLibrary.deleteMessage': '« {{title}} » quitte définitivement la médiathèque, pour tout le monde.',
  'mediaLibrary.deleteTitle': 'Supprimer cette image ?',
  'mediaLibrary.empty': 'Aucune image pour l’instant',
  'mediaLibrary.emptyDescription': 'Les images ajoutées se retrouvent ici, avec celles que dessinent les agents.',
  'mediaLibrary.insert': 'Insérer dans le texte',
  'mediaLibrary.insertTitle': 'Choisir une image',
  'mediaLibrary.loadMore': 'Afficher plus',
  'mediaLibrary.loadMoreCount_one': 'En afficher {{count}} de plus',
  'mediaLibrary.loadMoreCount_other': 'En afficher {{count}} de plus',
  'mediaLibrary.loadingMore': 'Chargement…',
  'mediaLibrary.noResults': 'Aucune image ne correspond',
  'mediaLibrary.preview': 'Afficher en grand',
  'mediaLibrary.search': 'Rechercher des images',
  'mediaLibrary.sidebarHint': 'Les images se trouvent à droite.',
  'mediaLibrary.title': 'Médiathèque',
  'mediaLibrary.upload': 'Ajouter des images',
  'mediaLibrary.uploadFailed_one': '{{count}} image n’est pas arrivée',
  'mediaLibrary.uploadFailed_other': '{{count}} images ne sont pas arrivées',
}
export default texts
