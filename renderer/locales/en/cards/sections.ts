const texts = {
  'card.checklist.deleteItem': 'Delete “{{title}}”',
  'card.checklist.editItem': 'Name of the step',
  'card.checklist.newItem': 'Add a step',
  'card.inheritance.inherited': 'From its parent',
  'card.inheritance.reset': 'Take the parent’s value again',
  'orchestration.applyOverride': 'Go ahead',
  'orchestration.finishBlockedCard': 'Close the card',
  'orchestration.overrideAction': 'What should happen',
  'orchestration.overrideDependency': 'Go ahead without waiting',
  'orchestration.overrideHelp': 'Your reason stays in the history of the card.',
  'orchestration.overrideReason': 'Why it can’t wait',
  'orchestration.prerequisiteArchived': 'In the archive, unfinished',
  'orchestration.prerequisiteDeleted': 'Deleted, unfinished',
  'orchestration.prerequisiteDone': 'Nothing left to wait for',
  'orchestration.prerequisitePending': 'Not finished yet',
  'orchestration.prerequisiteReviewPending': 'Done, waits for its review',
  'orchestration.startBlockedCard': 'Start the card',
  'relation.addDependency': 'Link a card',
  'relation.blockedBy': 'Waits for',
  'relation.blocks': 'Holds up',
  'relation.duplicates': 'Same as',
  'relation.empty': 'No other card is linked to this one.',
  'relation.kind': 'How they are linked',
  'relation.noCardAvailable': 'There is no other card to link.',
  'relation.noMatch': 'No card matches.',
  'relation.parentOf': 'Parent and child',
  'relation.relatedTo': 'Related to',
  'relation.removeRelationLabel': 'Remove the link “{{type}}: {{title}}”',
  'relation.searchCardPlaceholder': 'Search the cards of the project',
  'subtask.addPlaceholder': 'Add a subtask',
  'subtask.delete': 'Delete “{{title}}”',
  'subtask.deleteConfirmMessage': '“{{title}}” goes with its comments and files. This cannot be undone.',
  'subtask.deleteConfirmTitle': 'Delete this subtask?',
  'subtask.markDone': 'Done: {{title}}',
  'taskCard.checklist': 'Checklist',
  'taskCard.customFields': 'Custom fields',
}
export default texts

type Texts = typeof texts
declare module '../../../core/texts.ts' {
  interface TextTable extends Texts {}
}
