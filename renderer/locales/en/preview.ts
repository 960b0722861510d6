const texts = {
  'preview.download': 'Download',
  'preview.downloadFailed': 'The file could not be downloaded.',
  'preview.empty': 'This file is empty.',
  'preview.failed': 'The preview could not be loaded.',
  'preview.loading': 'Loading the preview…',
  'preview.tooLarge': 'This file is too large to show here. Download it to look at it.',
  'preview.unknown': 'This file is not what its name says, and can’t be shown here.',
}
export default texts

type Texts = typeof texts
declare module '../../core/texts.ts' {
  interface TextTable extends Texts {}
}
