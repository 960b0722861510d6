const texts = {
  'contextMenu.copyLink': 'Copy link',
  'toolbar.moreActions': 'More actions',
}
export default texts

type Texts = typeof texts
declare module '../../core/texts.ts' {
  interface TextTable extends Texts {}
}
