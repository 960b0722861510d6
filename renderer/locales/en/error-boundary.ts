const texts = {
  'errorBoundary.newVersionHint': 'Quillon was updated while it was open. Reload it to continue.',
  'errorBoundary.newVersionTitle': 'A new version is ready',
  'errorBoundary.partFailed': 'This part ran into a problem. Try again',
  'errorBoundary.recoveryHint': 'Your work in the cloud is safe. Try again, or reload the page.',
  'errorBoundary.reloadPage': 'Reload the page',
  'errorBoundary.retry': 'Try again',
  'errorBoundary.unexpectedError': 'This screen ran into a problem',
}
export default texts

type Texts = typeof texts
declare module '../../core/texts.ts' {
  interface TextTable extends Texts {}
}
