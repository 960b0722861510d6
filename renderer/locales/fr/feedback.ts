import type en from '../en/feedback.ts'

const texts: Record<keyof typeof en, string> = {
  'feedback.bellAdmin_one': '{{count}} nouveau retour à traiter',
  'feedback.bellAdmin_other': '{{count}} nouveaux retours à traiter',
  'feedback.bellUser_one': '{{count}} nouvelle réponse à tes retours',
  'feedback.bellUser_other': '{{count}} nouvelles réponses à tes retours',
  'feedback.conflict': 'Quelqu’un l’a modifié entre-temps. Regarde à nouveau.',
  'feedback.imageError': 'Cette image ne peut pas être envoyée. Choisis-en une plus petite.',
  'feedback.newComment': 'Un nouveau retour est arrivé.',
  'feedback.newReply': 'L’équipe Quillon t’a répondu.',
  'feedback.notFound': 'Ce retour n’existe plus.',
  'feedback.rateLimited': 'C’est beaucoup d’un coup. Attends un instant.',
  'feedback.requestError': 'Tes retours sont injoignables.',
  'feedback.view': 'Afficher',
}
export default texts
