const texts = {
  'cockpit.event.actorType.agent': 'Agent',
  'cockpit.event.actorType.human': 'Member',
  'cockpit.event.actorType.system': 'Automatic',
  'cockpit.event.category.agent': 'Agent',
  'cockpit.event.category.batch': 'Several at once',
  'cockpit.event.category.decision': 'Decision',
  'cockpit.event.category.dependency': 'Dependency',
  'cockpit.event.category.mission': 'Mission',
  'cockpit.event.category.mission_document': 'Document',
  'cockpit.event.category.other': 'Event',
  'cockpit.event.category.proposal': 'Request',
  'cockpit.event.category.sprint': 'Sprint',
  'cockpit.event.category.standing_order': 'Standing order',
  'cockpit.event.category.todo': 'To-do',
  'cockpit.eventDetail.agentProposal': 'Request of an agent',
  'cockpit.eventDetail.blockedReason': 'Why it is blocked',
  'cockpit.eventDetail.cardContext': 'The card that it is about',
  'cockpit.eventDetail.mission': 'Mission',
  'cockpit.eventDetail.openAgent': 'Open the agent',
  'cockpit.eventDetail.openDecision': 'Open the decision',
  'cockpit.eventDetail.openOnBoard': 'Open the card',
  'cockpit.eventDetail.openProject': 'Open the project',
  'cockpit.eventDetail.openTodo': 'Open the to-do',
  'cockpit.eventDetail.proposalContext': 'Where it belongs',
  'cockpit.eventDetail.subject': 'About',
}
export default texts

type Texts = typeof texts
declare module '../../../core/texts.ts' {
  interface TextTable extends Texts {}
}
