const texts = {
  'cardRoadmap.dangling': 'Its deliverable was taken off the roadmap: choose another one.',
  'cardRoadmap.label': 'Roadmap',
  'cardRoadmap.openRoadmap': 'Open the roadmap',
  'cardRoadmap.phase': 'Phase {{index}} · {{name}}',
  'cardRoadmap.pickerAria': 'Deliverable that this card serves:',
  'roadmapView.danglingLinks_one': '{{count}} link to a removed deliverable',
  'roadmapView.danglingLinks_other': '{{count}} links to removed deliverables',
  'roadmapView.linkCardAria': 'Link {{title}} to a deliverable',
  'roadmapView.linkTo': 'Link to…',
  'roadmapView.moveCardAria': 'Change the deliverable of {{title}}',
  'roadmapView.noDeliverableMatch': 'No deliverable matches',
  'roadmapView.noLinkedCard': 'No card is linked',
  'roadmapView.notLinked': 'Not linked',
  'roadmapView.searchDeliverable': 'Search a deliverable',
  'roadmapView.stage.accepted': 'Accepted',
  'roadmapView.stage.cancelled': 'Cancelled',
  'roadmapView.stage.delivered': 'Delivered, to accept',
  'roadmapView.stage.in_progress': 'In progress',
  'roadmapView.stage.open': 'To do',
  'roadmapView.unlinkedHint': 'They belong to no phase. Choose the deliverable that each one serves.',
  'roadmapView.unlinkedTitle_one': '{{count}} card without a deliverable',
  'roadmapView.unlinkedTitle_other': '{{count}} cards without a deliverable',
}
export default texts

type Texts = typeof texts
declare module '../../../core/texts.ts' {
  interface TextTable extends Texts {}
}
