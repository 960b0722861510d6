/*
 * Draws one message of a conversation: author, time, quoted reply, text, agent run, proposal,
 * pictures and reactions, plus a toolbar while the pointer or the focus is on it. The row derives
 * what it shows from the message on each render and keeps only the pointer and focus state itself.
 * Actions go out through hands. Pictures and Reactions are its own parts; the other sections are
 * components that get the message or what was read from it.
 */
import { Bot, Cog, User } from 'lucide-react'
import { useRef, useState, type FocusEvent } from 'react'
import { buildChatAttachmentUrl, type ChatMessage } from '../../../api/chat.ts'
import { useText } from '../../../core/i18n.ts'
import { phrase } from '../../../core/names.ts'
import { ApiImage } from '../../../ui/ApiImage.tsx'
import { formatDateTime, formatTime } from '../../../ui/format/date-format.ts'
import { isInPortal } from '../../../ui/behaviour/layers.ts'
import { Tooltip } from '../../../ui/Tooltip.tsx'
import type { Chat, ChatImageAttachment, MenuTarget } from '../contract.ts'
import { authorOf, toneOf } from '../logic/author.ts'
import { chatExcerpt } from '../logic/excerpt.ts'
import { readGeneratedMediaAssets } from '../logic/generated-images.ts'
import type { HeldMessage } from '../logic/message-list.ts'
import { isImageGenerationPending } from '../logic/proposal-outcome.ts'
import { readRunTrace } from '../logic/run-trace.ts'
import { isFollowUp, shownText } from '../pell/logic/shown-text.ts'
import BelowMessage from '../pell/BelowMessage.tsx'
import FollowUpMessage from '../pell/FollowUpMessage.tsx'
import MessageProposal from '../pell/proposal/MessageProposal.tsx'
import { AgentRunTrace } from './AgentRunTrace.tsx'
import { GeneratedImageCard, GeneratedImagePendingCard, type ImageHands } from './GeneratedImageCard.tsx'
import { MessageText } from './MessageText.tsx'
import { MessageToolbar } from './MessageToolbar.tsx'
import { reactionTooltipText } from './reactions.ts'
import { useRestingControls } from './resting.ts'

/** What can be done from a message. */
export interface MessageHands extends ImageHands {
  onReply(message: ChatMessage): void
  onReact(message: ChatMessage, emoji: string): void
  onMenu(at: { x: number; y: number }, target: MenuTarget): void
}

/** Which of the messages of a block are the newest of their kind. */
export interface Latest {
  /**
   * Each field holds a message id. MessageList passes an id only to the block that contains the
   * message and undefined to the others, so a new message doesn't change the props of blocks it
   * has no bearing on.
   */
  ofAgents: string | undefined
  guide: string | undefined
  all: string | undefined
}

/**
 * Keyed by what toneOf returns, and looked up without a fallback: a new tone needs an entry here,
 * or the row fails when it takes the icon out.
 */
const TONES = {
  user: { Icon: User, name: 'text-blue', tile: 'bg-blue/12 text-blue' },
  agent: { Icon: Bot, name: 'text-ai-text', tile: 'bg-ai/15 text-ai' },
  system: { Icon: Cog, name: 'text-emerald', tile: 'bg-emerald/12 text-emerald' },
}

const CLOCK = { hour: '2-digit', minute: '2-digit' } as const
const WHOLE = { dateStyle: 'full', timeStyle: 'short' } as const

/**
 * A date that can't be parsed gives undefined instead of reaching the formatters. The row then
 * says just now and has no tooltip with the full date.
 */
const timesOf = (createdAt: string) =>
  Number.isNaN(Date.parse(createdAt))
    ? undefined
    : { short: formatTime(createdAt, CLOCK), long: formatDateTime(createdAt, WHOLE) }

interface PicturesProps {
  images: ChatImageAttachment[]
  hands: MessageHands
}

/**
 * The image inside has an empty alt because the button already carries the picture's name;
 * otherwise it would be read twice.
 */
function Pictures({ images, hands }: PicturesProps) {
  const t = useText()
  return (
    <ul className="mt-2 grid max-w-105 grid-cols-2 gap-2">
      {images.map((image) => (
        <li key={image.id}>
          <button
            type="button"
            aria-label={t('appChat.openAttachmentPreview', { name: image.name })}
            onClick={() => hands.onOpen(image)}
            onContextMenu={(event) => {
              event.preventDefault()
              // The row has a context menu handler of its own. If the event went on to it, the
              // message menu would be requested right after the one for the picture.
              event.stopPropagation()
              hands.onMenu({ x: event.clientX, y: event.clientY }, { type: 'image', image })
            }}
            className="block aspect-4/3 w-full overflow-hidden rounded-lg border border-line"
          >
            <ApiImage src={image.url} alt="" loading="lazy" className="size-full object-cover" />
          </button>
        </li>
      ))}
    </ul>
  )
}

interface ReactionsProps {
  message: HeldMessage
  mayReact: boolean
  hands: MessageHands
}

/**
 * Reactions are keyed by emoji, so each emoji may occur only once in a message; its count tells
 * how many there are. Without the right to write, the buttons are marked aria-disabled rather than
 * disabled, which keeps them focusable and their tooltips within reach. That attribute doesn't
 * stop clicks, hence the check of mayReact in the handler.
 */
function Reactions({ message, mayReact, hands }: ReactionsProps) {
  const t = useText()
  return (
    <ul className="mt-1.5 flex flex-wrap gap-1">
      {message.reactions.map((reaction) => (
        <li key={reaction.emoji}>
          <Tooltip text={reactionTooltipText(reaction)} delay={80}>
            <button
              type="button"
              aria-label={phrase(
                reaction.emoji,
                ' ',
                reaction.count,
                ', ',
                t('appChat.reactWithEmoji', { emoji: reaction.emoji }),
              )}
              aria-pressed={reaction.reactedByMe}
              aria-disabled={!mayReact}
              onClick={() => mayReact && hands.onReact(message, reaction.emoji)}
              className={`flex h-5.5 items-center gap-1 rounded-full border px-2 text-xs tabular-nums ${reaction.reactedByMe ? 'border-accent/40 bg-accent/15 text-accent-text' : 'border-line bg-hover text-muted hover:border-line-strong'}`}
            >
              {reaction.emoji} {reaction.count}
            </button>
          </Tooltip>
        </li>
      ))}
    </ul>
  )
}

/**
 * Tells whether a toolbar button of this row has its menu open. The row needs it when the focus
 * moves into a portal: only with an open menu here does that count as staying in the row, so focus
 * in some other layer doesn't hold the toolbar.
 */
const hasMenuOpen = (row: Element) => row.querySelector('[role="toolbar"] [aria-expanded="true"]') !== null

interface Props {
  chat: Chat
  message: HeldMessage
  latest: Latest
  isBusy: boolean
  hands: MessageHands
}

/** One message with whatever belongs to it. Its buttons come with the pointer or the focus. */
export function MessageRow({ chat, message, latest, isBusy, hands }: Props) {
  const t = useText()
  const [isPointed, setIsPointed] = useState(false)
  // React's focus and blur events bubble, so moving from one button to the next also fires blur on
  // the row. The handler therefore looks at where the focus goes: inside the row it stays true,
  // and elsewhere it turns false unless a menu of this row is open in a portal.
  const [hasFocus, setHasFocus] = useState(false)
  const row = useRef<HTMLElement>(null)
  useRestingControls(row, hasFocus)
  const { place } = chat
  // While sending is set, the row is dimmed, shows the sending text in place of the time and has
  // no toolbar. With deletedAt set, a notice replaces the text and everything drawn with it, and
  // the edited mark and the toolbar go too; the quoted reply and the reactions remain.
  const { replyTo, sending, deletedAt } = message
  const tone = toneOf(message)
  const { Icon, name, tile } = TONES[tone]
  const author = authorOf(message, t)
  // May be undefined, so each use below has to allow for that.
  const time = timesOf(message.createdAt)
  const text = shownText(message)
  const trace = readRunTrace(message.metadata)
  const generated = readGeneratedMediaAssets(message.contentJson)
  // A message being sent uses its own images, even if that list is empty, since only a missing
  // list falls through to the attachments. For those the address is built from the place and the
  // attachment id, which also serves as the remoteId.
  const pictures =
    sending?.images ??
    message.attachments.map(({ id, originalName }) => ({
      id,
      remoteId: id,
      name: originalName,
      url: buildChatAttachmentUrl(place.orgSlug, place.wsSlug, id),
    }))
  // Shared by FollowUpMessage and BelowMessage. The ids in latest become plain yes or no answers
  // here; an undefined id matches no message, so both are false in blocks without the newest one.
  const extra = {
    chat,
    message,
    isLatestOfAgents: latest.ofAgents === message.id,
    isLatestGuide: latest.guide === message.id,
    isBusy,
  }

  return (
    // oxlint-disable-next-line jsx-a11y/no-noninteractive-element-interactions -- its own buttons do the same
    <article
      ref={row}
      data-message={message.id}
      aria-label={`${author}, ${time?.short ?? t('appChat.justNow')}`}
      // oxlint-disable-next-line jsx-a11y/no-noninteractive-tabindex -- one message is reached with Tab, the others with the arrows
      tabIndex={latest.all === message.id ? 0 : -1}
      className={`relative flex gap-3 rounded-lg px-4 py-2 outline-offset-[-2px] hover:bg-hover ${sending ? 'opacity-60' : ''}`}
      // Rows that pass below a resting pointer are not meant.
      onPointerMove={() => setIsPointed(true)}
      onPointerLeave={() => setIsPointed(false)}
      onFocus={() => setHasFocus(true)}
      // The button that opened a menu gets the focus back from it.
      onBlur={({ currentTarget, relatedTarget }: FocusEvent) =>
        setHasFocus(currentTarget.contains(relatedTarget) || (isInPortal(relatedTarget) && hasMenuOpen(currentTarget)))
      }
      onContextMenu={(event) => {
        // Keeps the browser's own menu from opening over this one. The position is in viewport
        // coordinates, as for the picture menu.
        event.preventDefault()
        hands.onMenu({ x: event.clientX, y: event.clientY }, { type: 'message', message })
      }}
    >
      <span aria-hidden className={`mt-0.5 grid size-8 shrink-0 place-items-center rounded-full ${tile}`}>
        <Icon size={15} />
      </span>
      <div className="min-w-0 flex-1 text-sm">
        <p className="flex items-baseline gap-2">
          <span className={`truncate font-semibold ${name}`}>{author}</span>
          <time dateTime={message.createdAt} title={time?.long} className="shrink-0 text-2xs text-faint tabular-nums">
            {sending ? t('appChat.messageSending') : (time?.short ?? t('appChat.justNow'))}
          </time>
          {message.editedAt && !deletedAt && <span className="text-2xs text-faint">{t('appChat.messageEdited')}</span>}
        </p>
        {replyTo && (
          <blockquote className="mt-0.5 mb-1 line-clamp-2 border-l-2 border-line-strong pl-2 text-xs leading-4.5 text-muted">
            <span className="font-medium">{authorOf(replyTo, t)}</span>{' '}
            {chatExcerpt(replyTo.contentText) || t('appChat.imageAttachmentFallback')}
          </blockquote>
        )}
        {deletedAt ? (
          <p className="text-faint italic">{t('appChat.messageDeleted')}</p>
        ) : (
          <>
            {isFollowUp(message) ? (
              <FollowUpMessage {...extra} />
            ) : (
              text && <MessageText place={place} text={text} references={message.references} tone={tone} />
            )}
            <BelowMessage {...extra} />
            {trace && <AgentRunTrace trace={trace} />}
            <MessageProposal chat={chat} message={message} />
            {isImageGenerationPending(message) && <GeneratedImagePendingCard />}
            {generated.length > 0 && <GeneratedImageCard images={generated} place={place} hands={hands} />}
            {pictures.length > 0 && <Pictures images={pictures} hands={hands} />}
          </>
        )}
        {message.reactions.length > 0 && <Reactions message={message} mayReact={chat.rights.write} hands={hands} />}
      </div>
      {(isPointed || hasFocus) && chat.rights.write && !sending && !deletedAt && (
        <MessageToolbar message={message} author={author} hands={hands} />
      )}
    </article>
  )
}
