import type { PipelineTestEvent } from '../test-run/events.ts'
import { formatTraceEventMarkdown, readStructuredAssistant, type StructuredAssistant } from './markdown.ts'
import { thinkingTagFor, type ThinkingTagMeta } from '../test-run/payload.ts'

export interface FeedMessage {
  /** A call of a model stands on the side of the prompts. */
  role: 'user' | 'assistant'
  /** Markdown. */
  content: string
  timestamp: string
  thinkingTag: ThinkingTagMeta
  assistantStructured: StructuredAssistant | null
  /** The events that it stands for, by their place in the list. */
  sourceEventIndices: readonly number[]
}

/** What agents and models said to one another. Who repeats himself is heard once. */
export function buildThinkingFeedMessages(events: readonly PipelineTestEvent[]): FeedMessage[] {
  const messages: FeedMessage[] = []
  for (const [index, event] of events.entries()) {
    const content = formatTraceEventMarkdown(event)
    if (!content.trim()) continue
    const role = event.type === 'agent_llm_response' ? 'assistant' : 'user'
    const last = messages.at(-1)
    if (last?.role === role && last.content === content) {
      messages[messages.length - 1] = { ...last, sourceEventIndices: [...last.sourceEventIndices, index] }
      continue
    }
    messages.push({
      role,
      content,
      timestamp: event.timestamp,
      thinkingTag: thinkingTagFor(events, index),
      assistantStructured: readStructuredAssistant(event),
      sourceEventIndices: [index],
    })
  }
  return messages
}
