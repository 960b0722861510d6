/*
 * Draws one message of the feed: a line with speaker, tag and age, then a body that scrolls by
 * itself, and a copy button. An answer that comes with `assistantStructured` is laid out by its
 * parts; other content is read as markdown. With `onLink` the body acts as a button for mouse and
 * keyboard. The copy button stands outside the body, so its clicks do not choose the message.
 */
import { Bot, Check, Copy } from 'lucide-react'
import type { KeyboardEvent } from 'react'
import { useText } from '../../../core/i18n.ts'
import { useNow } from '../../../ui/behaviour/useNow.ts'
import { formatTimeAgo } from '../../../ui/format/date-format.ts'
import { IconButton } from '../../../ui/IconButton.tsx'
import { MarkdownRenderer } from '../../../ui/markdown/MarkdownRenderer.tsx'
import { ToolChip } from './ConversationView.tsx'
import type { FeedMessage } from './feed-messages.ts'
import type { StructuredAssistant } from './markdown.ts'
import { textOf } from '../test-run/payload.ts'
import { ThinkingTag } from './ThinkingTag.tsx'
import { Chip, Said } from './TraceBlock.tsx'

/**
 * Only `done === true` counts as completed. A step with a summary but without that exact value is
 * marked as in progress, and its summary is held back.
 */
function StructuredAssistantCard({ structured }: { structured: StructuredAssistant }) {
  const t = useText()
  // Returning here narrows the type, so that `step` can be read below.
  if (structured.kind === 'generic') return <Said>{structured.summary}</Said>
  // Each text is tested with Boolean before it is drawn, since a bare `0 && …` would put a 0 on
  // the page.
  const { done, summary, reasonSummary, decisionNote, toolCall } = structured.step
  return (
    <div className="grid justify-items-start gap-1.5">
      <Chip hue={done === true ? 'violet' : 'slate'}>
        {t(done === true ? 'pipelines.testRun.debug.completed' : 'pipelines.testRun.debug.inProgress')}
      </Chip>
      {Boolean(reasonSummary) && <Said>{textOf(reasonSummary)}</Said>}
      {Boolean(decisionNote) && <Said className="text-muted italic">{textOf(decisionNote)}</Said>}
      {done === true && Boolean(summary) && <Said>{textOf(summary)}</Said>}
      <ToolChip call={toolCall} />
    </div>
  )
}

interface Props {
  message: FeedMessage
  isLinked: boolean
  /** Without it a message leads nowhere. */
  onLink: (() => void) | undefined
  /**
   * While true, the button shows a check mark and stays in sight without hover or focus.
   */
  isCopied: boolean
  onCopy(): void
}

/**
 * Looked up by the role of the message, so a new role needs an entry here.
 */
const LOOKS = {
  user: 'bg-elevated',
  assistant: 'border border-line bg-surface',
}

export function ThinkingFeedMessage({ message, isLinked, onLink, isCopied, onCopy }: Props) {
  const t = useText()
  const now = useNow('minute')
  const { role, content, timestamp, thinkingTag, assistantStructured, sourceEventIndices } = message
  // Gathered in one object because spreading undefined adds nothing: without `onLink` the body has
  // no role, no place in the Tab order and no handlers.
  const link = onLink && {
    'data-prompt-link': sourceEventIndices[0],
    role: 'button',
    tabIndex: 0,
    'aria-pressed': isLinked,
    onClick: onLink,
    onKeyDown(event: KeyboardEvent) {
      // Keys bubble up from whatever has the focus inside the content, such as a link. Only those
      // pressed on the body itself may choose the message; otherwise Enter on a link would be
      // taken away from it.
      if (event.target !== event.currentTarget || (event.key !== 'Enter' && event.key !== ' ')) return
      // Space would otherwise scroll as well. A div gets no click from the keyboard, whatever its
      // role, so `onLink` is called by hand.
      event.preventDefault()
      onLink()
    },
  }
  return (
    <div className="group relative grid gap-1">
      <p className="flex items-center gap-1.5 text-xs leading-4 text-muted">
        {role === 'assistant' && <Bot size={14} aria-hidden className="text-ai" />}
        {t(role === 'assistant' ? 'aiReview.chatAi' : 'aiReview.chatYou')}
        <span aria-hidden>·</span>
        <ThinkingTag meta={thinkingTag} />
        <time dateTime={timestamp} className="ml-auto shrink-0 text-2xs text-faint">
          {formatTimeAgo(timestamp, now)}
        </time>
      </p>
      <div
        {...link}
        className={`max-h-[min(70vh,560px)] min-w-0 overflow-y-auto rounded-lg px-3 py-2 pr-10 leading-5 select-text [&_pre]:max-h-[min(40vh,320px)] [&_pre]:overflow-auto ${LOOKS[role]} ${onLink ? 'cursor-pointer' : ''} ${isLinked ? 'bg-ai/10 ring-1 ring-ai' : ''}`}
      >
        {assistantStructured ? (
          <StructuredAssistantCard structured={assistantStructured} />
        ) : (
          <MarkdownRenderer content={content} headingOffset={2} />
        )}
      </div>
      <IconButton
        size="sm"
        icon={isCopied ? <Check className="text-success" /> : <Copy />}
        label={t('common.copy')}
        about={content.slice(0, 60)}
        onClick={onCopy}
        className={`absolute! top-6 right-1.5 bg-surface ${isCopied ? '' : 'opacity-0 group-focus-within:opacity-100 group-hover:opacity-100'}`}
      />
    </div>
  )
}
