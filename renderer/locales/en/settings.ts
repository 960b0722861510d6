const texts = {
  'settings.nameRequired': 'A name is needed.',
}
export default texts

type Texts = typeof texts
declare module '../../core/texts.ts' {
  interface TextTable extends Texts {}
}
