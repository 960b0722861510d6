import type en from '../en/api-cards.ts'

const texts: Record<keyof typeof en, string> = {
  'api.attachments.defaultFilename': 'piece-jointe',
  'api.attachments.deleteError': 'Impossible de supprimer la pièce jointe',
  'api.attachments.downloadError': 'Impossible de télécharger le fichier',
  'api.attachments.fetchError': 'Impossible de charger les pièces jointes',
  'api.attachments.uploadError': 'Impossible d’ajouter le fichier',
  'api.cardRelations.createError': 'Impossible de créer la relation',
  'api.cardRelations.deleteError': 'Impossible de supprimer la relation',
  'api.cardRelations.fetchError': 'Impossible de charger les relations',
  'api.cards.activityError': 'Impossible de charger l’activité',
  'api.cards.createError': 'Impossible de créer la carte',
  'api.cards.createSubtaskError': 'Impossible de créer la sous-tâche',
  'api.cards.createTaskError': 'Impossible de créer la tâche',
  'api.cards.deleteError': 'Impossible de supprimer la carte',
  'api.cards.deleteSubtaskError': 'Impossible de supprimer la sous-tâche',
  'api.cards.fetchError': 'Impossible de charger les cartes',
  'api.cards.fetchSubtasksError': 'Impossible de charger les sous-tâches',
  'api.cards.structureContextPreviewError': 'Impossible de vérifier les documents de contexte',
  'api.cards.structureError': 'Échec de la génération de structure',
  'api.cards.structureRefineError': 'Échec de l’affinage de la carte',
  'api.cards.updateError': 'Impossible de modifier la carte',
  'api.comments.createError': 'Impossible d’ajouter le commentaire',
  'api.comments.deleteError': 'Impossible de supprimer le commentaire',
  'api.comments.fetchError': 'Impossible de charger les commentaires',
  'api.comments.reactionError': 'Impossible de modifier la réaction',
}
export default texts
