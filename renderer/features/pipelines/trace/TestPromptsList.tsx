/*
 * Lays out the events it is given as JSON cards in a scrolling thread, each under a tag for its
 * kind. An event is known by its place in `events`: that number is its key, its mark in the DOM
 * and what a click hands to the parent. The parent holds the choice, which comes back as
 * `linkedPromptEventIndex`, rings the card and brings it into sight.
 */
import { MessageSquareShare } from 'lucide-react'
import { useText } from '../../../core/i18n.ts'
import { PaneEmpty } from '../../../ui/layout/PaneState.tsx'
import type { PipelineTestEvent } from '../test-run/events.ts'
import { thinkingTagFor, traceEventJson } from '../test-run/payload.ts'
import { PromptTraceCard } from './PromptTraceCard.tsx'
import { ThinkingTag } from './ThinkingTag.tsx'
import { Thread } from './Thread.tsx'

interface Props {
  /** The prompts and answers of the run. */
  events: readonly PipelineTestEvent[]
  /**
   * A place in `events`; null, or left out, means that no card is ringed and the thread is not
   * asked to scroll.
   */
  linkedPromptEventIndex?: number | null
  onSelectPromptLink(index: number): void
}

/** Every prompt and every answer of a run, to be read whole. */
export function TestPromptsList({ events, linkedPromptEventIndex = null, onSelectPromptLink }: Props) {
  const t = useText()
  if (!events.length)
    return <PaneEmpty icon={<MessageSquareShare aria-hidden />} title={t('pipelines.testRun.noPrompts')} />
  // `idOf` gets the item alone, so each event carries its place with it: the second one becomes `{
  // event, index: 1 }` and has the id '1'.
  const items = events.map((event, index) => ({ event, index }))
  return (
    <div className="flex size-full min-h-0 min-w-0 flex-col">
      <Thread
        label={t('pipelines.testRun.thinkingTagPrompt')}
        items={items}
        idOf={({ index }) => String(index)}
        estimate={38}
        wantedId={linkedPromptEventIndex === null ? undefined : String(linkedPromptEventIndex)}
      >
        {({ event, index }) => (
          // oxlint-disable-next-line jsx-a11y/no-static-element-interactions, jsx-a11y/click-events-have-key-events -- the buttons inside have the keys, and their clicks come here
          <div
            data-prompt-link={index}
            onClick={() => onSelectPromptLink(index)}
            className={`rounded-lg ${index === linkedPromptEventIndex ? 'ring-1 ring-ai' : ''}`}
          >
            <PromptTraceCard
              label={<ThinkingTag meta={thinkingTagFor(events, index)} />}
              content={traceEventJson(event)}
            />
          </div>
        )}
      </Thread>
    </div>
  )
}
