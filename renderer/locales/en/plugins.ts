const texts = {
  'plugins.emptySearch': 'Nothing matches. Try another word.',
}
export default texts

type Texts = typeof texts
declare module '../../core/texts.ts' {
  interface TextTable extends Texts {}
}
