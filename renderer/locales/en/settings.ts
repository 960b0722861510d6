const texts = {
  'settings.nameRequired': 'Enter a name.',
}
export default texts

type Texts = typeof texts
declare module '../../core/texts.ts' {
  interface TextTable extends Texts {}
}
