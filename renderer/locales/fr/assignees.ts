import type en from '../en/assignees.ts'

const texts: Record<keyof typeof en, string> = {
  'card.agentBadge': 'Agent',
  'card.agents': 'Agents',
  'card.agentsAssigned': 'Avec un agent',
  'card.assignee': 'Responsable',
  'card.assigneeEmpty': 'Personne n’a encore rejoint cet espace.',
  'card.assigneeFilter': 'Afficher les personnes ou les agents',
  'card.assigneeFilterAll': 'Tous',
  'card.assigneeLimit_one': 'Une carte a au plus {{count}} responsable.',
  'card.assigneeLimit_other': 'Une carte a au plus {{count}} responsables.',
  'card.assigneeMoveDown': 'Descendre',
  'card.assigneeMoveUp': 'Monter',
  'card.assigneeNoMatch': 'Aucun résultat.',
  'card.assigneeOutsideProject':
    'Seuls les membres du projet peuvent être choisis. Ajoute les autres dans « Membres et partage ».',
  'card.assigneeRemove': 'Retirer',
  'card.assigneeSearchPlaceholder': 'Nom ou e-mail',
  'card.assigneeSelection': 'Responsables',
  'card.noAssigneeHint': 'Personne pour l’instant. Choisis ci-dessous.',
  'card.people': 'Personnes',
  'card.peopleAssigned': 'Personnes uniquement',
}
export default texts
