const texts = {
  'mobileShell.closeNav': 'Close the navigation',
  'mobileShell.primaryNavAria': 'Navigation',
}
export default texts

type Texts = typeof texts
declare module '../../core/texts.ts' {
  interface TextTable extends Texts {}
}
