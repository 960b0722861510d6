/*
 * Lists the messages of a conversation and keeps the scroll position right as messages are added
 * at either end. After each change of the first or last message, a layout effect compares the list
 * with what it measured before and then scrolls to the end, holds the place or does nothing.
 * Scrolling records in the shared ref whether the reader is near the end.
 */
import { useLayoutEffect, useRef, type RefObject } from 'react'
import type { FeedbackItem } from '../../../api/feedback-talk.ts'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import { FeedbackAttachmentImage } from './FeedbackAttachmentImage.tsx'
import { Message } from './Message.tsx'

/** So near its end, a reader is taken to want the newest message. */
const NEAR = 80

interface Props {
  item: FeedbackItem
  /** Whether the view goes on to messages that arrive. */
  followsRef: RefObject<boolean>
  isLoadingOlder: boolean
  onOlder(): void
}

export function Messages({ item, followsRef, isLoadingOlder, onOlder }: Props) {
  const t = useText()
  const view = useRef<HTMLDivElement>(null)
  // The ends and height as last measured. The empty ids differ from any real message, so the first
  // run with messages counts as a change and goes to the end if the view follows.
  const known = useRef({ firstId: '', lastId: '', height: 0 })
  const firstId = item.messages[0]?.id ?? ''
  const lastId = item.messages.at(-1)?.id ?? ''
  useLayoutEffect(() => {
    const area = view.current
    if (!area) return
    const before = known.current
    // Runs before painting, so no jump is seen. If older messages raise the height from 1000 to
    // 1600 while scrollTop is 50, it becomes 650 and the same lines stay in view. The browser's
    // own scroll anchoring is off, as it could correct the position a second time.
    if (lastId !== before.lastId && followsRef.current) area.scrollTop = area.scrollHeight
    // What is being read stays where it is.
    else if (firstId !== before.firstId) area.scrollTop += area.scrollHeight - before.height
    known.current = { firstId, lastId, height: area.scrollHeight }
  }, [firstId, lastId, followsRef])
  return (
    <div
      ref={view}
      role="region"
      aria-label={t('feedback.conversation')}
      // oxlint-disable-next-line jsx-a11y/no-noninteractive-tabindex -- arrows scroll it
      tabIndex={0}
      className="min-h-0 flex-1 overflow-y-auto -outline-offset-2 [overflow-anchor:none]"
      onScroll={({ currentTarget: { scrollHeight, scrollTop, clientHeight } }) => {
        // With a height of 1000 and a view of 400, a scrollTop of 530 leaves 70 and follows; 500
        // leaves 100 and does not.
        followsRef.current = scrollHeight - scrollTop - clientHeight < NEAR
      }}
    >
      <div className="mx-auto grid w-full max-w-200 gap-3 px-4 py-4">
        {item.hasOlder && (
          <Button
            variant="ghost"
            size="sm"
            className="justify-self-center"
            disabled={isLoadingOlder}
            onClick={() => {
              // A picture may have opened since.
              if (view.current) known.current.height = view.current.scrollHeight
              // Called after measuring: a picture of 300 opened below the messages would otherwise
              // move the view 300 too far.
              onOlder()
            }}
          >
            {isLoadingOlder && <Spinner />}
            {t('feedback.older')}
          </Button>
        )}
        <ul className="grid gap-3">
          {item.messages.map((message) => (
            <Message key={message.id} message={message} />
          ))}
        </ul>
        {(item.attachments ?? []).map(({ id }) => (
          <FeedbackAttachmentImage key={id} id={id} />
        ))}
      </div>
    </div>
  )
}
