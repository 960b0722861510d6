const texts = {
  'refining.addComment': 'Add a comment',
  'refining.answerOptionalPlaceholder': 'Your answer (optional)',
  'refining.chooseDatePlaceholder': 'Choose a day',
  'refining.commentPlaceholder': 'Anything to add?',
  'refining.dateTextPlaceholder': 'For example: before summer',
  'refining.freeTextInput': 'Write it in words',
  'refining.hideComment': 'Hide the comment',
  'refining.recommended': 'Recommended',
  'refining.useCalendar': 'Choose in the calendar',
  'wizard.aiStreamInterrupted': 'The answer broke off. Try again.',
  'wizard.projectClarity': 'How clear the project is',
  'wizard.readiness.almostReady': 'Almost ready',
  'wizard.readiness.ready': 'Ready',
  'wizard.readiness.refining': 'Still to be made clear',
}
export default texts

type Texts = typeof texts
declare module '../../../core/texts.ts' {
  interface TextTable extends Texts {}
}
