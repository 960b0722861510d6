import type en from '../en/api-roles.ts'

const texts: Record<keyof typeof en, string> = {
  'api.roles.createError': 'Impossible de créer le rôle',
  'api.roles.deleteError': 'Impossible de supprimer le rôle',
  'api.roles.duplicateError': 'Impossible de dupliquer le rôle',
  'api.roles.fetchError': 'Impossible de charger les rôles',
  'api.roles.updateError': 'Impossible de modifier le rôle',
}
export default texts
