import type { CardComment } from '../../../api/card-comments.ts'
import type { useCardComments } from '../../cards/public.ts'

/** What the place where people write gets from the conversation above it. The card itself comes from `useCardDetail`. */
export interface ComposerProps {
  /** The draft, and how it is sent: `add` keeps the conversation at its end. */
  talk: ReturnType<typeof useCardComments>
  /** The run that goes on: what is written guides its agent. */
  liveRun: {
    id: string
    agentName: string
    /** It runs on somebody's computer, where the agent reads guidance at its next stop. */
    readsAtStops: boolean
  } | null
  /** The comment that is being answered. */
  replyTo: CardComment | null
  onReplyEnd(): void
}
