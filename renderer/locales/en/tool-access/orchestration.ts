const texts = {
  'orchestration.tool.orchestration_assign_card.description': 'Choose the agent that does a card.',
  'orchestration.tool.orchestration_assign_card.name': 'Assign a card',
  'orchestration.tool.orchestration_assumption.description': 'Write down what it takes for granted.',
  'orchestration.tool.orchestration_assumption.name': 'Note an assumption',
  'orchestration.tool.orchestration_dispatch_card.description': 'Have its agent begin to work.',
  'orchestration.tool.orchestration_dispatch_card.name': 'Start a card',
  'orchestration.tool.orchestration_finish.description': 'Say that the goal is reached, and what is left.',
  'orchestration.tool.orchestration_finish.name': 'Close the plan',
  'orchestration.tool.orchestration_get.description': 'See the goal, its cards and who works on them.',
  'orchestration.tool.orchestration_get.name': 'Read the plan',
  'orchestration.tool.orchestration_plan_card.description': 'Add a card to the plan, or change one.',
  'orchestration.tool.orchestration_plan_card.name': 'Plan a card',
  'orchestration.tool.orchestration_question.description': 'Put a question that a person answers.',
  'orchestration.tool.orchestration_question.name': 'Ask the team',
  'orchestration.tool.orchestration_review_card.description': 'Accept what an agent delivers, or send it back.',
  'orchestration.tool.orchestration_review_card.name': 'Review a card',
}
export default texts

type Texts = typeof texts
declare module '../../../core/texts.ts' {
  interface TextTable extends Texts {}
}
