import type en from '../../en/dashboard/members.ts'

const texts: Record<keyof typeof en, string> = {
  'team.memberDetail.confirmRemove': 'Retirer',
  'team.memberDetail.dangerZone': 'Appartenance',
  'team.memberDetail.joinedAt': 'Ici depuis',
  'team.memberDetail.lastActive': 'Vu pour la dernière fois',
  'team.memberDetail.lastActiveNever': 'Jamais',
  'team.memberDetail.noActivity': 'Rien pour l’instant',
  'team.memberDetail.noProjects': 'Dans aucun projet',
  'team.memberDetail.pagination': 'Page {{current}} sur {{total}}',
  'team.memberDetail.pilotage.owner': 'Pilote',
  'team.memberDetail.pilotage.reviewer': 'Relit',
  'team.memberDetail.pilotage.viewer': 'Suit',
  'team.memberDetail.pilotageRole': 'Rôle dans le cockpit',
  'team.memberDetail.remove': 'Retirer de l’espace',
  'team.memberDetail.removeConfirm': '{{name}} perd l’accès à l’espace et à tous ses projets.',
  'team.memberDetail.stats.cards': 'Cartes',
  'team.memberDetail.stats.comments': 'Messages',
  'team.memberDetail.stats.missions': 'Missions',
  'team.memberDetail.stats.todos': 'Tâches',
  'team.memberDetail.tabs.activity': 'Activité',
  'team.memberDetail.tabs.overview': 'Aperçu',
  'team.memberDetail.tabs.projects': 'Projets',
  'team.memberDetail.workspaceRole': 'Rôle dans l’espace',
  'team.members.descriptionPlaceholder': 'Quelques mots sur toi',
  'team.members.jobTitlePlaceholder': 'Ta fonction',
}
export default texts
