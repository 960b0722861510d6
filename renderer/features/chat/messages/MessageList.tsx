import { useEffect, useEffectEvent, useState, type KeyboardEvent, type ReactNode } from 'react'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import type { Chat } from '../contract.ts'
import { toneOf } from '../logic/author.ts'
import { createBlocks, type HeldMessage, type MessageBlock } from '../logic/message-list.ts'
import { readPellGuideState } from '../pell/logic/guide-turn.ts'
import { Block } from './Block.tsx'
import type { Latest, MessageHands } from './MessageRow.tsx'
import { useScrolling } from './useScrolling.ts'
import './messages.css'

/** One that this version can't follow leaves the choices of the one before it. */
const isGuide = ({ metadata }: HeldMessage) => readPellGuideState(metadata) !== undefined

function step(event: KeyboardEvent<HTMLElement>) {
  if (event.key !== 'ArrowUp' && event.key !== 'ArrowDown') return
  const row = (event.target as HTMLElement).closest('[data-message]')
  if (row !== event.target) return
  const rows = [...event.currentTarget.querySelectorAll<HTMLElement>('[data-message]')]
  const next = rows[rows.indexOf(row as HTMLElement) + (event.key === 'ArrowUp' ? -1 : 1)]
  if (!next) return
  event.preventDefault()
  next.focus()
}

interface Props {
  chat: Chat
  label: string
  messages: HeldMessage[]
  hasMore: boolean
  older: 'loading' | 'failed' | undefined
  /** Tells whether they came. */
  onOlder(): Promise<boolean>
  /** The newest message is in sight. */
  onSeen(): void
  isBusy: boolean
  hands: MessageHands
  /** Grows when something was sent from here. */
  sentCount: number
  /** A line lies over the end of the list: the last message stands above it. */
  hasLine: boolean
  /** Stands above the oldest message, or in place of all. */
  children?: ReactNode
}

/** The messages of one conversation, with those that are out of sight left undrawn by the browser. */
export function MessageList({ chat, label, messages, hasMore, older, onOlder, onSeen, children, ...rows }: Props) {
  const { isBusy, hands, sentCount, hasLine } = rows
  const t = useText()
  const [cut] = useState(createBlocks)
  const blocks = cut(messages)
  const scrolling = useScrolling(messages, onSeen)
  const { box, content } = scrolling
  const follow = useEffectEvent(scrolling.follow)
  useEffect(() => follow(), [sentCount])

  async function showOlder() {
    scrolling.keepPlace()
    if (!(await onOlder())) scrolling.forgetPlace()
  }

  const latest: Latest = {
    ofAgents: messages.findLast((message) => toneOf(message) === 'agent')?.id,
    guide: messages.findLast(isGuide)?.id,
    all: messages.at(-1)?.id,
  }
  /** Only the block that has it hears of it. */
  const inBlock = (block: MessageBlock, id: string | undefined) =>
    block.messages.some((message) => message.id === id) ? id : undefined

  return (
    // oxlint-disable-next-line jsx-a11y/no-noninteractive-element-interactions -- the keys lead from message to message
    <div
      ref={box}
      role="region"
      aria-label={label}
      data-testid="app-chat-scroll"
      // Without messages nothing inside takes the focus.
      tabIndex={messages.length ? -1 : 0}
      onScroll={scrolling.onScroll}
      onKeyDown={step}
      // Opaque, so that scrolling paints only what comes in.
      className="relative min-h-0 flex-1 overflow-y-auto overscroll-contain bg-surface"
    >
      <div ref={content} className={`flex min-h-full flex-col justify-end pt-2 ${hasLine ? 'pb-13' : 'pb-2'}`}>
        {children}
        {hasMore && (
          <div className="flex justify-center py-2">
            <Button
              variant="ghost"
              size="sm"
              aria-busy={older === 'loading' || undefined}
              onClick={() => void showOlder()}
            >
              {older === 'loading' && <Spinner />}
              {t(older === 'failed' ? 'appChat.olderFailed' : 'appChat.loadOlder')}
            </Button>
          </div>
        )}
        {blocks.map((block) => (
          <Block
            key={block.key}
            chat={chat}
            block={block}
            isBusy={isBusy}
            hands={hands}
            ofAgents={inBlock(block, latest.ofAgents)}
            guide={inBlock(block, latest.guide)}
            all={inBlock(block, latest.all)}
          />
        ))}
      </div>
    </div>
  )
}
