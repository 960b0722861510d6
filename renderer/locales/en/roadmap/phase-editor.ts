const texts = {
  'roadmap.addDeliverable': 'Add a deliverable',
  'roadmap.addPhase': 'Add a phase',
  'roadmap.changePriority': 'Change the priority',
  'roadmap.deliverableCount_one': '{{count}} deliverable',
  'roadmap.deliverableCount_other': '{{count}} deliverables',
  'roadmap.deliverableTitle': 'Title of the deliverable',
  'roadmap.deliverableTitlePlaceholder': 'What will be there at the end?',
  'roadmap.deliverablesOf': 'Deliverables of {{name}}',
  'roadmap.editDeliverable': 'Change the title',
  'roadmap.moveDown': 'Move {{name}} down',
  'roadmap.moveUp': 'Move {{name}} up',
  'roadmap.newPhase': 'New phase',
  'roadmap.phaseName': 'Name of the phase',
  'roadmap.priorityAria': 'Priority: {{priority}}',
  'roadmap.removeDeliverable': 'Remove {{title}}',
  'roadmap.removePhase': 'Remove the phase {{name}}',
  'roadmap.removeUntitled': 'Remove the untitled deliverable',
  'roadmap.rename': 'Rename',
  'roadmap.renamePhase': 'Rename {{name}}',
  'wizard.phaseCount_one': '{{count}} phase',
  'wizard.phaseCount_other': '{{count}} phases',
}
export default texts

type Texts = typeof texts
declare module '../../../core/texts.ts' {
  interface TextTable extends Texts {}
}
