import type { PipelineTestEvent } from '../test-run/events.ts'

/** What passed between a run and its models: the calls alone, where nothing says more of them. */
export function promptEventsOf(events: readonly PipelineTestEvent[]): readonly PipelineTestEvent[] {
  const said = events.filter(({ type }) => type === 'agent_prompt' || type === 'agent_llm_response')
  return said.length ? said : events.filter(({ type }) => type === 'agent_llm_call')
}

/** The one of them that every view marks, by its place in the list. */
export interface PromptLinks {
  promptEvents: readonly PipelineTestEvent[]
  linkedPromptEventIndex: number | null
  onSelectPromptLink(index: number): void
}
