import type en from '../../en/refining/refining.ts'

const texts: Record<keyof typeof en, string> = {
  'refining.addComment': 'Ajouter un commentaire',
  'refining.answerOptionalPlaceholder': 'Ta réponse (facultative)',
  'refining.chooseDatePlaceholder': 'Choisir un jour',
  'refining.commentPlaceholder': 'Autre chose à préciser ?',
  'refining.dateTextPlaceholder': 'Par exemple : avant l’été',
  'refining.freeTextInput': 'L’écrire en toutes lettres',
  'refining.hideComment': 'Masquer le commentaire',
  'refining.recommended': 'Conseillé',
  'refining.useCalendar': 'Choisir dans le calendrier',
  'wizard.aiStreamInterrupted': 'La réponse s’est interrompue. Réessaie.',
  'wizard.projectClarity': 'Clarté du projet',
  'wizard.readiness.almostReady': 'Presque prêt',
  'wizard.readiness.ready': 'Prêt',
  'wizard.readiness.refining': 'Encore à préciser',
}
export default texts
