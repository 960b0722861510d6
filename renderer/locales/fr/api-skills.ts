import type en from '../en/api-skills.ts'

const texts: Record<keyof typeof en, string> = {
  'api.skills.assignError': 'La compétence n’a pas pu être donnée à l’agent.',
  'api.skills.createError': 'La compétence n’a pas pu être créée. Son identifiant est peut-être déjà pris.',
  'api.skills.deleteError': 'La compétence n’a pas pu être supprimée.',
  'api.skills.fetchError': 'Les compétences n’ont pas pu être chargées.',
  'api.skills.unassignError': 'La compétence n’a pas pu être retirée à l’agent.',
  'api.skills.updateError': 'La compétence n’a pas pu être enregistrée.',
}
export default texts
