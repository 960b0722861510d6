const texts = {
  'codeViewer.copyAll': 'Copy the whole file',
  'codeViewer.copyPath': 'Copy the path',
  'codeViewer.cut': 'This file is longer: only its beginning is shown.',
  'codeViewer.loadError': 'This file could not be read in the linked repositories.',
  'codeViewer.loading': 'Reading the file…',
  'codeViewer.title': 'File {{path}}',
  'codeViewer.unavailable': 'Files are read on this computer: open the project in the desktop program to see them.',
}
export default texts

type Texts = typeof texts
declare module '../../../core/texts.ts' {
  interface TextTable extends Texts {}
}
