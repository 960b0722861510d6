import { memo, useEffect, useRef, useState } from 'react'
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
function useNearness(startsDrawn: boolean) {
  const ref = useRef<HTMLDivElement>(null)
  const [isNear, setIsNear] = useState(startsDrawn)
  const [height, setHeight] = useState<number>()
  useEffect(() => {
    const block = ref.current!
    const watch = new IntersectionObserver(
      ([entry]) => {
        if (entry!.isIntersecting) return setIsNear(true)
        // Whoever is in one of its fields stays there. A chat out of sight has no heights.
        if (!entry!.rootBounds?.height || block.contains(document.activeElement)) return
        setHeight(entry!.boundingClientRect.height)
        setIsNear(false)
      },
      { root: block.closest('[data-testid=app-chat-scroll]'), rootMargin: NEAR },
    )
    watch.observe(block)
    return () => watch.disconnect()
  }, [])
  return { ref, isNear, height }
}

/** By hand, since the compiler remembers no single elements of a list: all messages are drawn anew otherwise. */
export const Block = memo(function Block({ chat, block, isBusy, hands, ofAgents, guide, all }: Props) {
  const { ref, isNear, height } = useNearness(block.startsDrawn)
  return (
    <div
      ref={ref}
      className="quillon-chat-block shrink-0"
      style={isNear ? undefined : { height: height ?? block.messages.length * ROW_PX }}
    >
      {isNear &&
        block.messages.map((message) => (
          <MessageRow
            key={message.idempotencyKey ?? message.id}
            chat={chat}
            message={message}
            latest={{ ofAgents, guide, all }}
            isBusy={isBusy}
            hands={hands}
          />
        ))}
    </div>
  )
})
