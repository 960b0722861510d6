import type en from '../en/feedback.ts'

const texts: Record<keyof typeof en, string> = {
  'feedback.bellAdmin_one': '{{count}} nouveau commentaire à traiter',
  'feedback.bellAdmin_other': '{{count}} nouveaux commentaires à traiter',
  'feedback.bellUser_one': '{{count}} nouvelle réponse à tes commentaires',
  'feedback.bellUser_other': '{{count}} nouvelles réponses à tes commentaires',
  'feedback.conflict': 'Ce commentaire a été modifié. Actualise-le avant de réessayer.',
  'feedback.imageError': 'Choisis une image PNG, JPEG ou WebP de moins de 4 Mo.',
  'feedback.newComment': 'Un nouveau commentaire est arrivé.',
  'feedback.newReply': 'L’équipe Quillon t’a répondu.',
  'feedback.notFound': 'Ce commentaire n’est plus disponible ou tu n’y as pas accès.',
  'feedback.rateLimited': 'Tu as envoyé plusieurs commentaires récemment. Patiente une minute avant de réessayer.',
  'feedback.requestError': 'Le commentaire n’a pas pu être chargé ou enregistré. Vérifie ta connexion et réessaie.',
  'feedback.view': 'Afficher',
}
export default texts
