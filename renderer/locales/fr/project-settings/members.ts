import type en from '../../en/project-settings/members.ts'

const texts: Record<keyof typeof en, string> = {
  'projectModals.agent': 'Agent',
  'projectModals.cardsOfMember_one': '{{count}} carte lui reste confiée.',
  'projectModals.cardsOfMember_other': '{{count}} cartes lui restent confiées.',
  'projectModals.invite': 'Ajouter',
  'projectModals.inviteByEmail': 'Ajouter quelqu’un par e-mail',
  'projectModals.removeFromProject': 'Retirer du projet',
  'projectModals.removeFromProjectConfirm': '{{name}} ne participera plus à ce projet.',
  'projectModals.workspaceDirectoryError': 'Certains membres de l’espace n’ont pas pu être chargés.',
  'projectModals.you': 'toi',
}
export default texts
