const texts = {
  'desktop.window.close': 'Close',
  'desktop.window.label': 'Window',
  'desktop.window.maximize': 'Maximize',
  'desktop.window.minimize': 'Minimize',
}
export default texts

type Texts = typeof texts
declare module '../../core/texts.ts' {
  interface TextTable extends Texts {}
}
