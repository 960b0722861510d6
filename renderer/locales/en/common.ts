const texts = {
  'common.loading': 'Loading…',
  'common.retry': 'Try again',
  'notBuilt.body': 'This screen is not part of the program yet.',
  'notBuilt.title': 'Not built yet',
}
export default texts

type Texts = typeof texts
declare module '../../core/texts.ts' {
  interface TextTable extends Texts {}
}
