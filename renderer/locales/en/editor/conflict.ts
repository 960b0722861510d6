const texts = {
  'docView.conflict.reloaded': 'The other version is here.',
  'docView.conflict.reloadedCopied': 'The other version is here. Your text is on the clipboard.',
  'docView.conflict.saveFailed': 'Your version could not be saved.',
}
export default texts

type Texts = typeof texts
declare module '../../../core/texts.ts' {
  interface TextTable extends Texts {}
}
