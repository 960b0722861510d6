import type en from '../en/delegation.ts'

const texts: Record<keyof typeof en, string> = {
  'delegation.badge': 'Délégation, {{count}} en attente',
  'delegation.deliveryReady': 'a livré un travail à relire',
  'delegation.fileError': 'Le fichier n’a pas pu être téléchargé.',
  'delegation.requestError': 'Le cloud n’a pas accepté la demande. Réessaie.',
}
export default texts
