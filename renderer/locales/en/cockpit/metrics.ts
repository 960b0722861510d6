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
  'cockpit.status.active': 'Active',
  'cockpit.status.approved': 'Approved',
  'cockpit.status.cancelled': 'Cancelled',
  'cockpit.status.changes_requested': 'Changes wanted',
  'cockpit.status.completed': 'Done',
  'cockpit.status.disabled': 'Switched off',
  'cockpit.status.failed': 'Failed',
  'cockpit.status.indexed': 'Read',
  'cockpit.status.indexing': 'Being read',
  'cockpit.status.open': 'Open',
  'cockpit.status.paused': 'Paused',
  'cockpit.status.pending': 'To be read',
  'cockpit.status.pending_review': 'To review',
  'cockpit.status.running': 'Running',
  'cockpit.status.test_running': 'Being tried',
  'cockpit.status.waiting_approval': 'Waits for an approval',
  'cockpit.status.waiting_input': 'Waits for an answer',
}
export default texts

type Texts = typeof texts
declare module '../../../core/texts.ts' {
  interface TextTable extends Texts {}
}
