const texts = {
  'project.duplicateError': 'The project could not be duplicated.',
  'project.duplicateName': '{{name}} (copy)',
  'project.duplicateSuccess': 'The copy is ready.',
  'project.members.added': '{{email}} is a member now.',
  'project.members.error.add': 'This person could not be added.',
  'project.members.removed': 'Removed from the project.',
  'projectModals.creating': 'Duplicating…',
  'projectModals.deleteForever': 'Delete project',
  'projectModals.deleteProjectMessage': '“{{name}}” goes with its boards and cards, for everybody and for good.',
  'projectModals.deleteProjectTitle': 'Delete this project?',
  'projectModals.deleting': 'Deleting…',
  'projectModals.duplicate': 'Duplicate',
  'projectModals.duplicateDescription': 'The copy has the same columns, and none of the cards.',
  'projectModals.duplicatePlaceholder': 'Name of the copy',
  'projectModals.duplicateTitle': 'Duplicate project',
  'projectModals.newProjectName': 'Name of the copy',
  'scope.createTitle': 'New board',
  'scope.defaultView': 'Opens as',
  'scope.descriptionOptional': 'Description (optional)',
  'scope.descriptionPlaceholder': 'What is this board for?',
  'scope.namePlaceholder': 'Launch week',
  'scope.typeBoard': 'Board',
  'scope.typeList': 'List',
  'view.createTitle': 'New view',
  'view.namePlaceholder': 'Name of the view',
  'view.type': 'Shows the cards as',
  'view.typeBoard': 'Board',
  'view.typeCalendar': 'Calendar',
  'view.typeList': 'List',
  'view.typeMindmap': 'Mind map',
  'view.typePipeline': 'Workflow',
  'view.typeStats': 'Figures',
}
export default texts

type Texts = typeof texts
declare module '../../../core/texts.ts' {
  interface TextTable extends Texts {}
}
