const texts = {
  'orchestration.authorizedTeam': 'Team',
  'orchestration.context': 'About this run',
  'orchestration.details': 'Team and criteria',
  'orchestration.event.assumption_recorded': 'Taken for granted',
  'orchestration.event.cancelled': 'Stopped',
  'orchestration.event.card_assigned': 'Card assigned',
  'orchestration.event.card_changed': 'Card changed',
  'orchestration.event.card_dispatched': 'Work begun',
  'orchestration.event.card_reviewed': 'Card reviewed',
  'orchestration.event.card_submitted': 'Work handed in',
  'orchestration.event.completed': 'Done',
  'orchestration.event.decision_requested': 'Decision requested',
  'orchestration.event.human_assignment_changed': 'Handed to a person',
  'orchestration.event.milestone_approved': 'Milestone accepted',
  'orchestration.event.milestone_rejected': 'Milestone sent back',
  'orchestration.event.mission_terminal': 'Agent finished',
  'orchestration.event.no_progress': 'No progress',
  'orchestration.event.paused': 'Paused',
  'orchestration.event.question_answered': 'Question answered',
  'orchestration.event.question_created': 'Question asked',
  'orchestration.event.resumed': 'Resumed',
  'orchestration.event.started': 'Started',
  'orchestration.event.updated': 'Updated',
  'orchestration.event.waiting_input': 'Waits for an answer',
  'orchestration.history': 'History',
  'orchestration.parallelCount_one': '{{count}} card at the same time',
  'orchestration.parallelCount_other': '{{count}} cards at the same time',
  'orchestration.pilotName': 'Piloted by {{name}}',
}
export default texts

type Texts = typeof texts
declare module '../../../core/texts.ts' {
  interface TextTable extends Texts {}
}
