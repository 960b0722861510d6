import type en from '../../en/roadmap/phase-editor.ts'

const texts: Record<keyof typeof en, string> = {
  'roadmap.addDeliverable': 'Ajouter un livrable',
  'roadmap.addPhase': 'Ajouter une phase',
  'roadmap.changePriority': 'Changer la priorité',
  'roadmap.deliverableCount_one': '{{count}} livrable',
  'roadmap.deliverableCount_other': '{{count}} livrables',
  'roadmap.deliverableTitle': 'Titre du livrable',
  'roadmap.deliverableTitlePlaceholder': 'Que doit-il y avoir à la fin ?',
  'roadmap.deliverablesOf': 'Livrables de {{name}}',
  'roadmap.editDeliverable': 'Changer le titre',
  'roadmap.moveDown': 'Descendre {{name}}',
  'roadmap.moveUp': 'Monter {{name}}',
  'roadmap.newPhase': 'Nouvelle phase',
  'roadmap.phaseName': 'Nom de la phase',
  'roadmap.priorityAria': 'Priorité : {{priority}}',
  'roadmap.removeDeliverable': 'Retirer {{title}}',
  'roadmap.removePhase': 'Retirer la phase {{name}}',
  'roadmap.removeUntitled': 'Retirer le livrable sans titre',
  'roadmap.rename': 'Renommer',
  'roadmap.renamePhase': 'Renommer {{name}}',
  'wizard.phaseCount_one': '{{count}} phase',
  'wizard.phaseCount_other': '{{count}} phases',
}
export default texts
