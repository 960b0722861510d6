const texts = {
  'projectKnowledge.architecture': 'Architecture',
  'projectKnowledge.axisHint.architecture': 'How its parts fit together',
  'projectKnowledge.axisHint.constraints': 'What can’t be changed: money, law, tools',
  'projectKnowledge.axisHint.priorities': 'What comes first when not everything fits',
  'projectKnowledge.axisHint.quality': 'When a result is good enough',
  'projectKnowledge.axisHint.risks': 'What could go wrong',
  'projectKnowledge.axisHint.scope': 'What belongs to the project, and what doesn’t',
  'projectKnowledge.axisHint.target': 'For whom it is made',
  'projectKnowledge.axisHint.team': 'Who does what',
  'projectKnowledge.axisHint.timeline': 'When what has to be there',
  'projectKnowledge.capturedAxes': 'What is known',
  'projectKnowledge.constraints': 'Constraints',
  'projectKnowledge.create': 'Save the note',
  'projectKnowledge.created': 'Note saved.',
  'projectKnowledge.empty': 'Nothing is known yet',
  'projectKnowledge.emptyCtaAi': 'Fill in with AI',
  'projectKnowledge.emptyCtaManual': 'Write a note',
  'projectKnowledge.emptyHint': 'Agents read these notes before they work on the project.',
  'projectKnowledge.loadError': 'The project’s knowledge could not be loaded.',
  'projectKnowledge.missingAxes': 'Still missing',
  'projectKnowledge.newNotePlaceholder': 'What should everybody know about this?',
  'projectKnowledge.pickSectionHint': 'Choose what to write about.',
  'projectKnowledge.priorities': 'Priorities',
  'projectKnowledge.quality': 'Quality',
  'projectKnowledge.risks': 'Risks',
  'projectKnowledge.saveError': 'The note could not be saved.',
  'projectKnowledge.scope': 'Scope',
  'projectKnowledge.sectionFallbackHint': 'A subject of this project’s own',
  'projectKnowledge.sourceAuto': 'By AI',
  'projectKnowledge.sourceManual': 'By hand',
  'projectKnowledge.summary': 'Known subjects: {{count}} of {{total}}',
  'projectKnowledge.target': 'Audience',
  'projectKnowledge.team': 'Team',
  'projectKnowledge.timeline': 'Timeline',
  'projectKnowledge.updatedUnknown': 'Date unknown',
}
export default texts

type Texts = typeof texts
declare module '../../../core/texts.ts' {
  interface TextTable extends Texts {}
}
