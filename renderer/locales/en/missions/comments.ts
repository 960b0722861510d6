const texts = {
  'comments.actions': 'Actions on the comment of {{name}}',
  'comments.collapseReportSection': 'Hide {{title}}',
  'comments.emojiPicker': 'More reactions',
  'comments.expandReportSection': 'Show {{title}}',
  'comments.missionStatus': 'About the mission',
  'comments.openAttachment': 'Open {{name}}',
  'comments.outcomeFail': 'Failed',
  'comments.outcomePass': 'Passed',
  'comments.reactWithEmoji': 'React with {{emoji}}',
  'comments.reactionBy': '{{names}}',
  'comments.reactionByMore_one': '{{names}} and {{count}} other',
  'comments.reactionByMore_other': '{{names}} and {{count}} others',
  'comments.reactionCount_one': '{{count}} person',
  'comments.reactionCount_other': '{{count}} people',
  'comments.reply': 'Reply',
  'comments.reportSectionCount': '{{title}} ({{count}})',
}
export default texts

type Texts = typeof texts
declare module '../../../core/texts.ts' {
  interface TextTable extends Texts {}
}
