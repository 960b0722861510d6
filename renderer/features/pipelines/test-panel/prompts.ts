import type { PipelineTestEvent } from '../test-run/events.ts'

/** What passed between a run and its models: the calls alone, where nothing says more of them. */
function promptEventsOf(events: readonly PipelineTestEvent[]): readonly PipelineTestEvent[] {
  const said = events.filter(({ type }) => type === 'agent_prompt' || type === 'agent_llm_response')
  return said.length ? said : events.filter(({ type }) => type === 'agent_llm_call')
}

/** Gives the same list as long as it says the same: most of what a run says is no news for those who show it. */
export function createPromptFilter(): typeof promptEventsOf {
  let last: readonly PipelineTestEvent[] = []
  return (events) => {
    const found = promptEventsOf(events)
    if (found.length !== last.length || found.some((event, at) => event !== last[at])) last = found
    return last
  }
}

/** The one of them that every view marks, by its place in the list. */
export interface PromptLinks {
  promptEvents: readonly PipelineTestEvent[]
  linkedPromptEventIndex: number | null
  onSelectPromptLink(index: number): void
}
