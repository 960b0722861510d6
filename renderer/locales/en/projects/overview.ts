const texts = {
  'board.labels': 'Labels',
  'overview.addDescription': 'Describe this project',
  'overview.addView': 'Add a view',
  'overview.automations': 'Automations',
  'overview.columns': 'Columns',
  'overview.descriptionPlaceholder': 'What is this project about, and when is it done?',
  'overview.descriptionSaveError': 'The description could not be saved.',
  'overview.editDescription': 'Change the description',
  'overview.headerCards_one': 'card',
  'overview.headerCards_other': 'cards',
  'overview.headerMembers_one': '{{count}} member',
  'overview.headerMembers_other': '{{count}} members',
  'overview.meetingMode': 'Record a meeting',
  'overview.meetingModeTooltip': 'Records what is said and makes a document of it',
  'overview.members_one': '{{count}} member',
  'overview.members_other': '{{count}} members',
  'overview.noViews': 'This project has no views yet.',
  'overview.scopes': 'Boards',
  'overview.viewDefaultBadge': 'Default',
  'overview.views': 'Views',
  'overview.viewTileDoneLabel': 'done',
  'overview.viewTileSummary': '{{cards}} in {{columns}}',
  'overview.viewTileSummaryCards_one': '{{count}} card',
  'overview.viewTileSummaryCards_other': '{{count}} cards',
}
export default texts

type Texts = typeof texts
declare module '../../../core/texts.ts' {
  interface TextTable extends Texts {}
}
