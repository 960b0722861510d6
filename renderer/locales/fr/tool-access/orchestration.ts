import type en from '../../en/tool-access/orchestration.ts'

const texts: Record<keyof typeof en, string> = {
  'orchestration.tool.orchestration_assign_card.description': 'Choisir l’agent qui réalise une carte.',
  'orchestration.tool.orchestration_assign_card.name': 'Confier une carte',
  'orchestration.tool.orchestration_assumption.description': 'Consigner ce qu’il tient pour acquis.',
  'orchestration.tool.orchestration_assumption.name': 'Noter une hypothèse',
  'orchestration.tool.orchestration_dispatch_card.description': 'Faire commencer son agent.',
  'orchestration.tool.orchestration_dispatch_card.name': 'Lancer une carte',
  'orchestration.tool.orchestration_finish.description': 'Dire que l’objectif est atteint, et ce qui reste.',
  'orchestration.tool.orchestration_finish.name': 'Clore le plan',
  'orchestration.tool.orchestration_get.description': 'Voir l’objectif, ses cartes et qui y travaille.',
  'orchestration.tool.orchestration_get.name': 'Lire le plan',
  'orchestration.tool.orchestration_plan_card.description': 'Ajouter une carte au plan, ou en modifier une.',
  'orchestration.tool.orchestration_plan_card.name': 'Planifier une carte',
  'orchestration.tool.orchestration_question.description': 'Poser une question à laquelle une personne répond.',
  'orchestration.tool.orchestration_question.name': 'Interroger l’équipe',
  'orchestration.tool.orchestration_review_card.description': 'Accepter le travail d’un agent, ou le renvoyer.',
  'orchestration.tool.orchestration_review_card.name': 'Relire une carte',
}
export default texts
