const texts = {
  'cockpit.metric.error': 'This figure could not be read',
  'cockpit.metric.incomplete': 'Choose what to count',
  'cockpit.metric.noData': 'Nothing to count yet',
  'cockpit.metric.noPriority': 'No priority',
  'cockpit.metric.ofTarget': '{{pct}}% of the goal',
  'cockpit.metric.percentOfScope': 'of everything',
  'cockpit.metric.sourceMissing': 'What this counted is gone',
  'cockpit.metric.total': 'Total',
  'cockpit.metric.unassigned': 'Nobody',
  'cockpit.metricBuilder.setTarget': 'Set a goal to see how far it is',
}
export default texts

type Texts = typeof texts
declare module '../../../core/texts.ts' {
  interface TextTable extends Texts {}
}
