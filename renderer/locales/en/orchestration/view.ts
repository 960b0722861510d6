const texts = {
  'orchestration.acceptanceCriteria': 'Acceptance criteria',
  'orchestration.loadError': 'The run didn’t load. Try again.',
  'orchestration.loadUnavailable': 'The orchestration is not available',
  'orchestration.milestone': 'Milestone',
  'orchestration.newRun': 'New run',
  'orchestration.objective': 'Objective',
  'orchestration.orchestrator': 'Pilot',
  'orchestration.pause': 'Pause',
  'orchestration.pauseHelp': 'Nothing new begins until the run is resumed.',
  'orchestration.questionsBlocking': 'The run continues once these questions are answered.',
  'orchestration.resume': 'Resume',
  'orchestration.start': 'Start the run',
  'orchestration.status.cancelled': 'Stopped',
  'orchestration.status.completed': 'Done',
  'orchestration.status.paused': 'Paused',
  'orchestration.status.running': 'Running',
  'orchestration.status.waiting_input': 'Waits for an answer',
  'orchestration.status.waiting_runner': 'Waits for a computer',
  'orchestration.stop': 'Stop the run',
  'orchestration.stopConfirmMessage':
    'The pilot hands out no more cards. What is done stays, and the run can’t be resumed.',
  'orchestration.stopConfirmTitle': 'Stop this run?',
  'orchestration.stopping': 'Stopping…',
  'orchestration.targetUnavailable': 'What you came for is not part of this run any more.',
  'orchestration.title': 'Orchestration',
  'orchestration.unassigned': 'Nobody yet',
  'orchestration.unavailableTeamMember': 'No longer in the project',
  'orchestration.waitingRunnerHelp':
    'The pilot works on a computer that is off or lacks its coding app. The run continues by itself once one is there.',
}
export default texts

type Texts = typeof texts
declare module '../../../core/texts.ts' {
  interface TextTable extends Texts {}
}
