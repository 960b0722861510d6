const texts = {
  'projectModals.agent': 'Agent',
  'projectModals.cardsOfMember_one': '{{count}} card stays assigned to them.',
  'projectModals.cardsOfMember_other': '{{count}} cards stay assigned to them.',
  'projectModals.invite': 'Add',
  'projectModals.inviteByEmail': 'Add somebody by e-mail',
  'projectModals.removeFromProject': 'Remove from the project',
  'projectModals.removeFromProjectConfirm': '{{name}} will no longer take part in this project.',
  'projectModals.workspaceDirectoryError': 'Some people of the workspace could not be loaded.',
  'projectModals.you': 'you',
}
export default texts

type Texts = typeof texts
declare module '../../../core/texts.ts' {
  interface TextTable extends Texts {}
}
