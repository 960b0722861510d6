const texts = {
  'announcement.dismiss': 'Dismiss',
  'api.announcementsDismissError': 'The announcement could not be dismissed.',
  'api.announcementsLoadError': 'The announcement could not be loaded.',
  'pellFollowUp.requestError': 'Pell could not be reached.',
}
export default texts

type Texts = typeof texts
declare module '../../core/texts.ts' {
  interface TextTable extends Texts {}
}
