const texts = {
  'cockpit.views.doneEditing': 'Done',
  'cockpit.views.editLayout': 'Arrange',
}
export default texts

type Texts = typeof texts
declare module '../../core/texts.ts' {
  interface TextTable extends Texts {}
}
