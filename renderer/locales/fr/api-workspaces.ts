import type en from '../en/api-workspaces.ts'

const texts: Record<keyof typeof en, string> = {
  'api.workspaces.addMemberError': 'Impossible d’ajouter le membre',
  'api.workspaces.createError': 'Impossible de créer l’espace de travail',
  'api.workspaces.createInvitationError': 'Impossible de créer l’invitation',
  'api.workspaces.deleteError': 'Impossible de supprimer l’espace de travail',
  'api.workspaces.fetchError': 'Impossible de charger les espaces de travail',
  'api.workspaces.fetchInvitationsError': 'Impossible de charger les invitations',
  'api.workspaces.fetchMemberActivityError': 'Impossible de charger l’activité',
  'api.workspaces.fetchMemberProfileError': 'Impossible de charger le profil',
  'api.workspaces.fetchMembersError': 'Impossible de charger les membres',
  'api.workspaces.fetchUiPreferencesError': 'Impossible de charger les préférences d’affichage',
  'api.workspaces.leaveError': 'Impossible de quitter l’espace de travail',
  'api.workspaces.memberGoneMeanwhile':
    'Cette personne n’est plus dans l’espace de travail : elle est partie, ou quelqu’un l’a retirée.',
  'api.workspaces.removeMemberError': 'Impossible de retirer le membre',
  'api.workspaces.resendInvitationError': 'Impossible de renvoyer l’invitation',
  'api.workspaces.revokeInvitationError': 'Impossible d’annuler l’invitation',
  'api.workspaces.updateError': 'Impossible d’enregistrer l’espace de travail',
  'api.workspaces.updateRoleError': 'Impossible de changer le rôle',
  'api.workspaces.updateUiPreferencesError': 'Impossible d’enregistrer les préférences d’affichage',
}
export default texts
