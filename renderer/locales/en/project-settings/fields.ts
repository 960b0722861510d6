const texts = {
  'customFields.add': 'Add a field',
  'customFields.addOption': 'Add an option',
  'customFields.cardsLoseIt_one': '{{count}} card loses what was entered in it, besides subtasks and archived cards.',
  'customFields.cardsLoseIt_other': '{{count}} cards lose what was entered in it, besides subtasks and archived cards.',
  'customFields.count_one': '{{count}} field',
  'customFields.count_other': '{{count}} fields',
  'customFields.deleteTitle': 'Delete the field “{{name}}”?',
  'customFields.empty': 'No fields yet',
  'customFields.emptyHint': 'Custom fields keep on each card what only this project needs to know.',
  'customFields.fieldName': 'Name of the field',
  'customFields.fieldType.date': 'Date',
  'customFields.fieldType.number': 'Number',
  'customFields.fieldType.select': 'Choice',
  'customFields.fieldType.text': 'Text',
  'customFields.makeRequired': 'Make required',
  'customFields.noCardHasIt': 'No card on the boards has anything in it.',
  'customFields.optional': 'Make optional',
  'customFields.options': 'Options',
  'customFields.required': 'Required',
  'customFields.requiredCount_one': '{{count}} required',
  'customFields.requiredCount_other': '{{count}} required',
  'customFields.requiredField': 'Every card needs it',
  'customFields.type': 'Type',
}
export default texts

type Texts = typeof texts
declare module '../../../core/texts.ts' {
  interface TextTable extends Texts {}
}
