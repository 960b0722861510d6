/*
 * Draws one conversation as a button with icon, label and unread count, and offers the icon alone
 * for narrower lists. Channels get a hash sign; direct conversations show a robot or an avatar
 * with a presence dot. Dragging, keys and clicks come from the caller through the remaining button
 * props.
 */
import { Bot, Hash } from 'lucide-react'
import type { ComponentProps } from 'react'
import { useText } from '../../../core/i18n.ts'
import { UserAvatar } from '../../../ui/people/UserAvatar.tsx'
import type { ChatSpace } from '../contract.ts'
import { spaceName } from '../logic/spaces.ts'
import { PresenceDot } from './PresenceDot.tsx'
import { Unread } from './Unread.tsx'

export const SpaceIcon = ({ space }: { space: ChatSpace }) => {
  if (space.type === 'channel') return <Hash size={14} aria-hidden className="shrink-0 text-faint" />
  // A direct conversation without a known peer is drawn as a person who is not busy, with the
  // conversation's own id as seed.
  const { kind, busy, userId } = space.peer ?? { kind: 'human', busy: false, userId: space.id }
  return (
    <span className="relative shrink-0">
      {kind === 'agent' ? (
        <Bot size={14} aria-hidden className="text-ai" />
      ) : (
        <UserAvatar name={space.label} seed={userId} size="xs" />
      )}
      <PresenceDot kind={kind} busy={busy} size="size-1.5" />
    </span>
  )
}

/**
 * Takes whatever a button takes, but type, tabIndex, aria-label and aria-current are set after the
 * spread and win over the caller's. A className is added to the button's own.
 */
interface Props extends ComponentProps<'button'> {
  space: ChatSpace
  isOpen: boolean
  /** Tab comes to this one; to the open one unless said. */
  isStop?: boolean
  isDense: boolean
}

/** A conversation of the list. */
export function ChatSpaceButton({ space, isOpen, isStop = isOpen, isDense, className = '', ...rest }: Props) {
  const t = useText()
  const name = spaceName(space)
  // An aria-label replaces the visible content for screen readers, so the count has to be spoken
  // in it as well.
  const isUnread = space.unread > 0
  return (
    <button
      {...rest}
      type="button"
      aria-current={isOpen ? 'true' : undefined}
      data-space
      tabIndex={isStop ? 0 : -1}
      aria-label={isUnread ? `${name}, ${t('appChat.unread', { count: space.unread })}` : name}
      className={`flex w-full items-center gap-2 rounded-md px-2 text-left text-sm transition-colors duration-100 hover:bg-hover ${isDense ? 'min-h-7' : 'min-h-8'} ${isOpen ? 'bg-press text-ink' : isUnread ? 'font-semibold text-ink' : 'text-muted'} ${className}`}
    >
      <SpaceIcon space={space} />
      <span className="grid min-w-0 flex-1 py-1">
        <span className="truncate">{space.label}</span>
        {space.type === 'dm' && !isDense && space.description && (
          <span className="truncate text-2xs font-normal text-faint">{space.description}</span>
        )}
      </span>
      <Unread count={space.unread} />
    </button>
  )
}
