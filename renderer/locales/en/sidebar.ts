const texts = {
  'realtime.joinDenied': "Changes that others make don't show by themselves right now.",
  'sidebar.menu': 'Open the navigation',
}
export default texts

type Texts = typeof texts
declare module '../../core/texts.ts' {
  interface TextTable extends Texts {}
}
