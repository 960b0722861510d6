const texts = {
  'roadmapView.acceptedExplainer':
    'Share of the linked cards that are accepted. Delivered and in progress are counted apart.',
  'roadmapView.acceptedOfTotal': '{{accepted}}/{{total}} accepted',
  'roadmapView.aiPromptPlaceholder': 'What matters most, what can wait. You may leave it empty.',
  'roadmapView.assignmentSummary':
    'Cards given to agents: {{assigned}}. To workflows: {{pipelines}}. Waiting for somebody: {{pending}}.',
  'roadmapView.coverage': '{{linked}} / {{total}} cards linked',
  'roadmapView.createManually': 'Write it yourself',
  'roadmapView.deliverables_one': '{{count}} deliverable',
  'roadmapView.deliverables_other': '{{count}} deliverables',
  'roadmapView.describeDirection': 'Where should the project go?',
  'roadmapView.edit': 'Edit',
  'roadmapView.editRoadmap': 'Edit the roadmap',
  'roadmapView.firstPhase': 'Phase 1',
  'roadmapView.generate': 'Propose a roadmap',
  'roadmapView.generateWithAi': 'Have the AI propose one',
  'roadmapView.generatedPhases_one': '{{count}} phase unlocked',
  'roadmapView.generatedPhases_other': '{{count}} phases unlocked',
  'roadmapView.generatingPhase': 'The cards of phase {{number}} are being created',
  'roadmapView.generatingRoadmap': 'The AI writes a roadmap. You look it through before it counts.',
  'roadmapView.globalProgress': 'Progress',
  'roadmapView.goneMeanwhile': 'Somebody has removed “{{name}}” from the roadmap meanwhile. Nothing was saved.',
  'roadmapView.newDeliverable': 'New deliverable',
  'roadmapView.lostCards_one': '{{count}} card loses its place: what it belongs to is no longer in this roadmap.',
  'roadmapView.lostCards_other': '{{count}} cards lose their place: what they belong to is no longer in this roadmap.',
  'roadmapView.newRoadmap': 'New roadmap',
  'roadmapView.noDeliverables': 'This phase has no deliverable yet.',
  'roadmapView.noRoadmap': 'No roadmap yet',
  'roadmapView.noRoadmapDescription':
    'Phases and their deliverables show where the project is going, and how far it is.',
  'roadmapView.phaseDescription': 'Description',
  'roadmapView.phaseGenerated': 'Unlocked',
  'roadmapView.phaseLocked': 'Locked',
  'roadmapView.phaseNext': 'Next',
  'roadmapView.regenerate': 'Propose a new roadmap',
  'roadmapView.removeDeliverable': 'Remove this deliverable',
  'roadmapView.removeQuestion': '“{{title}}” leaves the roadmap for everybody.',
  'roadmapView.reorientPlaceholder': 'Shorter phases, the shop before the blog…',
  'roadmapView.reorientQuestion': 'What should change?',
  'roadmapView.reorientWithAi': 'Reorient with AI',
  'roadmapView.title': 'Roadmap',
  'roadmapView.unknownError': 'The roadmap did not answer. Try again.',
  'roadmapView.unlinkedCount_one': '{{count}} card without a deliverable',
  'roadmapView.unlinkedCount_other': '{{count}} cards without a deliverable',
  'roadmapView.unlockDescription': 'Its cards are created, and handed to the agents and workflows that fit.',
  'roadmapView.unlockFailed': 'The phase could not be unlocked. Try again.',
  'roadmapView.unlockInterrupted': 'The phase was interrupted before all of its cards were there. Try again.',
  'roadmapView.unlockPhase': 'Unlock phase {{number}}',
}
export default texts

type Texts = typeof texts
declare module '../../../core/texts.ts' {
  interface TextTable extends Texts {}
}
