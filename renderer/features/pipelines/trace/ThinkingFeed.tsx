/*
 * Turns the events of a run into chat messages and shows them in a thread that follows its end,
 * under a heading that counts them. A message may stand for several events: a choice from outside
 * names one event and is matched against all sources of a message, while clicks and ids go by the
 * first source. Copying runs through useCopied, and its outcome either marks the message or raises
 * the error callout.
 */
import { Brain } from 'lucide-react'
import { useState } from 'react'
import { useText } from '../../../core/i18n.ts'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { PaneEmpty } from '../../../ui/layout/PaneState.tsx'
import type { PipelineTestEvent } from '../test-run/events.ts'
import { buildThinkingFeedMessages, type FeedMessage } from './feed-messages.ts'
import { ThinkingFeedMessage } from './ThinkingFeedMessage.tsx'
import { Thread } from './Thread.tsx'
import { useCopied } from './useCopied.ts'

interface Props {
  /** The prompts and answers of the run. */
  events: readonly PipelineTestEvent[]
  /** The one that is chosen in every view, by its place in the list. */
  linkedPromptEventIndex?: number | null
  /**
   * Left out, the messages are only read and cannot be chosen.
   */
  onSelectPromptLink?: (index: number) => void
}

/**
 * One id serves as key, scroll target and copy mark. It needs at least one source in each message,
 * and no two messages that begin with the same event.
 */
const idOf = ({ sourceEventIndices }: FeedMessage) => String(sourceEventIndices[0])

/** What the agents of a run say to their models, and what these answer: a thread that stays where somebody reads. */
export function ThinkingFeed({ events, linkedPromptEventIndex = null, onSelectPromptLink }: Props) {
  const t = useText()
  const { copied, copy } = useCopied()
  const [hasFailed, setFailed] = useState(false)
  const messages = buildThinkingFeedMessages(events)
  // With sources [4, 5] and event 5 linked, this message is the one that is ringed, and the thread
  // is asked for the id '4'. Comparing with the first source alone would miss it.
  const isLinked = ({ sourceEventIndices }: FeedMessage) =>
    linkedPromptEventIndex !== null && sourceEventIndices.includes(linkedPromptEventIndex)
  const linked = messages.find(isLinked)
  const copyMessage = async (message: FeedMessage) => {
    // Takes away the callout of an earlier try before the new one is known to work or fail.
    setFailed(false)
    // Anything but null from `copy` counts as a failure. The id goes along so that the check mark
    // appears on this message and not on its neighbours.
    if ((await copy(message.content, idOf(message))) !== null) setFailed(true)
  }
  return (
    <div className="flex size-full min-h-0 min-w-0 flex-col">
      <header className="flex h-10 shrink-0 items-center gap-2 border-b border-line px-4">
        <Brain size={14} aria-hidden className="shrink-0 text-ai" />
        <h2 className="min-w-0 truncate font-semibold">{t('pipelines.testRun.thinkingFeed')}</h2>
        {messages.length > 0 && (
          <span className="shrink-0 text-xs text-faint tabular-nums">
            {t('pipelines.testRun.thinkingFeedMessageCount', { count: messages.length })}
          </span>
        )}
      </header>
      {hasFailed && (
        <Callout tone="error" role="alert" className="mx-4 mt-3">
          {t('common.copyFailed')}
        </Callout>
      )}
      {messages.length > 0 ? (
        <Thread
          label={t('pipelines.testRun.thinkingFeed')}
          items={messages}
          idOf={idOf}
          estimate={140}
          wantedId={linked && idOf(linked)}
          followsEnd
        >
          {(message) => (
            <ThinkingFeedMessage
              message={message}
              isLinked={isLinked(message)}
              onLink={onSelectPromptLink && (() => onSelectPromptLink(message.sourceEventIndices[0]!))}
              isCopied={copied === idOf(message)}
              onCopy={() => void copyMessage(message)}
            />
          )}
        </Thread>
      ) : (
        <PaneEmpty icon={<Brain aria-hidden />} title={t('pipelines.testRun.thinkingFeedEmpty')} />
      )}
    </div>
  )
}
