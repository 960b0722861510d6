const texts = {
  'card.agentBadge': 'Agent',
  'card.agents': 'Agents',
  'card.agentsAssigned': 'With an agent',
  'card.assignee': 'Assignee',
  'card.assigneeEmpty': 'Nobody belongs to this workspace yet.',
  'card.assigneeFilter': 'Show people or agents',
  'card.assigneeFilterAll': 'All',
  'card.assigneeLimit_one': 'A card has {{count}} assignee at most.',
  'card.assigneeLimit_other': 'A card has {{count}} assignees at most.',
  'card.assigneeMoveDown': 'Move down',
  'card.assigneeMoveUp': 'Move up',
  'card.assigneeNoMatch': 'No match.',
  'card.assigneeOutsideProject': 'Only members of the project can be chosen. Add others under “Members and sharing”.',
  'card.assigneeRemove': 'Remove',
  'card.assigneeSearchPlaceholder': 'Name or e-mail',
  'card.assigneeSelection': 'Assigned',
  'card.noAssigneeHint': 'Nobody yet. Choose below.',
  'card.people': 'People',
  'card.peopleAssigned': 'People only',
}
export default texts

type Texts = typeof texts
declare module '../../core/texts.ts' {
  interface TextTable extends Texts {}
}
