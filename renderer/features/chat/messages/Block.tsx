import { memo, useEffect, useRef, useState } from 'react'
import { useText } from '../../../core/i18n.ts'
import { ErrorBoundary } from '../../../shell/ErrorBoundary.tsx'
import type { Chat } from '../contract.ts'
import type { MessageBlock } from '../logic/message-list.ts'
import { MessageRow, type Latest, type MessageHands } from './MessageRow.tsx'

const NEAR = '1200px 0px'
/** What a row takes before anybody has seen it. */
const ROW_PX = 72

interface Props extends Latest {
  chat: Chat
  block: MessageBlock
  isBusy: boolean
  hands: MessageHands
}

/** Draws its messages while they are near what is in sight; otherwise it only takes their room. */
function useNearness({ startsDrawn, messages }: MessageBlock) {
  const ref = useRef<HTMLDivElement>(null)
  /** Undefined while it is drawn. */
  const [room, setRoom] = useState(startsDrawn ? undefined : messages.length * ROW_PX)
  useEffect(() => {
    const block = ref.current!
    const watch = new IntersectionObserver(
      ([entry]) => {
        if (entry!.isIntersecting) return setRoom(undefined)
        // Whoever is in one of its fields stays there. A chat out of sight has no heights.
        if (!entry!.rootBounds?.height || block.contains(document.activeElement)) return
        setRoom((before) => before ?? entry!.boundingClientRect.height)
      },
      { root: block.closest('[data-testid=app-chat-scroll]'), rootMargin: NEAR },
    )
    watch.observe(block)
    return () => watch.disconnect()
  }, [])
  return { ref, room }
}

/** By hand, since the compiler remembers no single elements of a list: all messages are drawn anew otherwise. */
export const Block = memo(function Block({ chat, block, isBusy, hands, ofAgents, guide, all }: Props) {
  const t = useText()
  const { ref, room } = useNearness(block)
  return (
    <div ref={ref} className="quillon-chat-block shrink-0" style={room === undefined ? undefined : { height: room }}>
      {room === undefined &&
        block.messages.map((message) => (
          <ErrorBoundary
            key={message.idempotencyKey ?? message.id}
            // One message that can't be drawn takes no other with it.
            fallback={<p className="px-4 py-2 pl-15 text-sm text-faint italic">{t('appChat.messageBroken')}</p>}
            resetKey={message}
          >
            <MessageRow chat={chat} message={message} latest={{ ofAgents, guide, all }} isBusy={isBusy} hands={hands} />
          </ErrorBoundary>
        ))}
    </div>
  )
})
