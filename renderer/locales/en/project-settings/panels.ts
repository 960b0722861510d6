const texts = {
  'column.settings': 'Column settings',
  'column.settingsOf': 'Settings of the column {{name}}',
  'projectModals.archivedCardsTitle': 'Archived cards',
  'projectModals.automationsTitle': 'Automations',
  'projectModals.customFieldsTitle': 'Custom fields',
  'projectModals.labelsTitle': 'Labels',
  'projectModals.membersTitle': 'Members',
}
export default texts

type Texts = typeof texts
declare module '../../../core/texts.ts' {
  interface TextTable extends Texts {}
}
