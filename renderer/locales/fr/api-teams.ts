import type en from '../en/api-teams.ts'

const texts: Record<keyof typeof en, string> = {
  'api.teams.addMemberFailed': 'L’équipe n’a pas pu accueillir ce membre.',
  'api.teams.createFailed': 'L’équipe n’a pas pu être créée.',
  'api.teams.deleteFailed': 'L’équipe n’a pas pu être supprimée.',
  'api.teams.deleteMemoryFailed': 'Impossible de retirer cela de la mémoire de l’équipe.',
  'api.teams.fetchFailed': 'Les équipes n’ont pas pu être chargées.',
  'api.teams.fetchMemoriesFailed': 'La mémoire de l’équipe n’a pas pu être chargée.',
  'api.teams.goneMeanwhile': 'Quelqu’un a supprimé l’équipe « {{name}} » entre-temps.',
  'api.teams.removeMemberFailed': 'Le membre n’a pas pu être retiré de l’équipe.',
  'api.teams.updateFailed': 'L’équipe n’a pas pu être modifiée.',
  'api.teams.upsertMemoryFailed': 'Impossible d’ajouter cela à la mémoire de l’équipe.',
}
export default texts
