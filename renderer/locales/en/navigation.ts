const texts = {
  'recentNav.overview': 'Overview',
  'sidebar.documents': 'Documents',
  'sidebar.roadmap': 'Roadmap',
}
export default texts

type Texts = typeof texts
declare module '../../core/texts.ts' {
  interface TextTable extends Texts {}
}
