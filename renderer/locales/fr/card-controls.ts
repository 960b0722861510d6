import type en from '../en/card-controls.ts'

const texts: Record<keyof typeof en, string> = {
  'card.labelSearchPlaceholder': 'Rechercher une étiquette',
  'card.priority': 'Priorité',
  'dashboard.needsAttention': 'Demande ton attention',
  'orchestration.waitsFor': 'Attend {{titles}}',
  'pipelines.defaultWorkflow.customizeFull': 'Modifier le workflow par défaut de l’espace de travail',
  'pipelines.testRun.approvalPendingCount_one': '{{count}} approbation à donner',
  'pipelines.testRun.approvalPendingCount_other': '{{count}} approbations à donner',
  'taskCard.labels': 'Étiquettes',
}
export default texts
