import type en from '../en/api-organizations.ts'

const texts: Record<keyof typeof en, string> = {
  'api.organizations.addMemberError': 'Impossible d’ajouter le membre',
  'api.organizations.changeSlugError': 'Impossible de changer l’adresse',
  'api.organizations.createError': 'Impossible de créer l’organisation',
  'api.organizations.deleteError': 'Impossible de supprimer l’organisation',
  'api.organizations.fetchAiUsageError': 'Impossible de charger l’utilisation de l’IA',
  'api.organizations.fetchError': 'Impossible de charger les organisations',
  'api.organizations.fetchMembersError': 'Impossible de charger les membres',
  'api.organizations.removeMemberError': 'Impossible de retirer le membre',
  'api.organizations.renameError': 'Impossible de renommer l’organisation',
  'api.organizations.updateMemberRoleError': 'Impossible de changer le rôle',
  'orgSettings.confirm.deleteOrgWorkspacesError': 'Impossible de vérifier ce que contient encore l’organisation',
}
export default texts
