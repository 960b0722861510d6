/*
 * Decides what a right click offers for each kind of target: a title, a detail and groups of
 * entries. The functions only build descriptions; work starts when an entry's onSelect runs, with
 * the state and callbacks gathered in Hands. Entries that cannot be used are mostly shown
 * disabled, while some that need the right to manage channels are left out. Copying, image
 * downloads and duplicating go through attempt, which reports a failure in the chat.
 */
import {
  Archive,
  AtSign,
  CheckCheck,
  Copy,
  CopyPlus,
  Download,
  Hash,
  MessageCircle,
  Plus,
  Settings2,
  UserMinus,
  UserPlus,
  Users,
  UserX,
} from 'lucide-react'
import type { ReactElement } from 'react'
import type { ChatMessage } from '../../../api/chat.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import type { Translate } from '../../../core/i18n.ts'
import { copyToClipboard } from '../../../ui/behaviour/clipboard.ts'
import type { MenuAction } from '../../../ui/menu/entries.ts'
import { toPlainReferenceText } from '../../../ui/editor/mentions/reference-text.ts'
import type { ChatImageAttachment, ChatMenusProps, ChatRosterEntry, ChatSpace, SpaceGroup } from '../contract.ts'
import { authorOf } from '../logic/author.ts'
import { chatExcerpt } from '../logic/excerpt.ts'
import { copyChatImageToClipboard, downloadChatImage } from '../logic/images.ts'
import { shownText } from '../pell/logic/shown-text.ts'
import { spaceName } from '../logic/spaces.ts'
import { createChannel } from './actions.ts'

/**
 * Limits the excerpt in the menu's header only; copying a message takes all its words.
 */
const HEADER_LENGTH = 72

/** What a right click offers for one thing; a line divides the groups. */
export interface MenuContent {
  title: string
  detail: string
  /**
   * The id is left out because the menu later uses the label for it. A group may be empty and is
   * then dropped, together with its line.
   */
  groups: Omit<MenuAction, 'id'>[][]
}

/**
 * What the entries can read and do: the props of the menus plus what Menu adds for the current
 * channel.
 */
export interface Hands extends ChatMenusProps {
  t: Translate
  /** Asks first: nobody can undo it here. */
  onArchive(channel: ChatSpace): void
  /** Who takes part in the channel on the screen, by their accounts. */
  audience: readonly string[]
  /**
   * Lets the account in if it is not in the audience, and takes it out if it is.
   */
  onToggleMember(userId: string): void
}

/** A failure stands above the composer. */
function attempt({ chat }: Hands, fallback: string, work: () => Promise<unknown>) {
  // Clears an earlier failure, so that it does not seem to belong to this attempt.
  chat.tell(null)
  // Nobody waits for the work, so a rejection has to end here.
  work().catch((error: unknown) => chat.tell(safeErrorMessage(error, fallback)))
}
const copy = (hands: Hands, words: string) => attempt(hands, hands.t('common.copyFailed'), () => copyToClipboard(words))

const mentionOf = (name: string) => toPlainReferenceText({ id: '', label: name, category: 'member' })

/**
 * Stays visible but disabled for a direct message or when there is no space, since only channels
 * have settings.
 */
function settingsEntry({ t, onRequest }: Hands, channel: ChatSpace | undefined, detail?: string) {
  return {
    icon: <Settings2 />,
    label: t('appChat.contextChannelSettings'),
    detail,
    disabled: channel?.type !== 'channel',
    onSelect: () => channel && onRequest({ kind: 'settings', spaceId: channel.id }),
  }
}

/**
 * Disabled without a space to mark, and for those whose rights say isSupport.
 */
const readEntry = ({ t, chat }: Hands, space: ChatSpace | undefined) => ({
  icon: <CheckCheck />,
  label: t('appChat.contextMarkRead'),
  disabled: !space || chat.rights.isSupport,
  onSelect: () => space && void chat.markRead(space.id),
})

/**
 * Copies name, description, group and people, but no messages. With a suffix text of 'copy',
 * 'design' becomes 'design-copy'.
 */
function duplicate(hands: Hands, { id, label, description, categoryId }: ChatSpace) {
  const { t, chat, conversations, onRequest } = hands
  // If the conversation is not found or came without participants, the list is empty, and
  // createChannel then sends no participants at all.
  const people = conversations.find((one) => one.id === id)?.participants ?? []
  attempt(hands, t('api.chat.createConversationError'), async () => {
    const made = await createChannel(chat, {
      name: `${label}-${t('appChat.channelCopySuffix')}`,
      description,
      ...(categoryId && { categoryId }),
      participantUserIds: people.map(({ userId }) => userId),
    })
    // Runs only after success; createChannel has by then already opened the new channel in the
    // chat.
    onRequest({ kind: 'settings', spaceId: made.id })
  })
}

export function ofSpace(hands: Hands, space: ChatSpace): MenuContent {
  const { t, chat, spaces, onArchive } = hands
  const header = { title: spaceName(space), detail: space.description }
  const open = (label: string, icon: ReactElement) => ({ icon, label, onSelect: () => chat.open(space.id) })
  if (space.type === 'dm') {
    const name = {
      icon: <Copy />,
      label: t('appChat.contextCopyName'),
      // Copies the name in the form of a member mention, not the bare label.
      onSelect: () => copy(hands, mentionOf(space.label)),
    }
    return {
      ...header,
      groups: [[open(t('appChat.contextOpenDm'), <MessageCircle />), readEntry(hands, space), name]],
    }
  }
  const opening = open(t('appChat.contextOpenChannel'), <Hash />)
  // Without the right to manage channels, only opening and marking as read are left, each in its
  // own group so that a line divides them.
  if (!chat.rights.manageChannels) return { ...header, groups: [[opening], [readEntry(hands, space)]] }
  // Counts channels alone: one channel beside three direct messages is still the only one. It
  // cannot be archived, as there would be no other channel to go to; the workspace's default
  // channel is not offered for archiving either.
  const isOnly = spaces.filter(({ type }) => type === 'channel').length < 2
  return {
    ...header,
    groups: [
      [opening, settingsEntry(hands, space, t('appChat.contextChannelSettingsHint'))],
      [
        readEntry(hands, space),
        { icon: <CopyPlus />, label: t('appChat.contextDuplicateChannel'), onSelect: () => duplicate(hands, space) },
        ...(space.workspaceDefault || isOnly
          ? []
          : [
              {
                icon: <Archive />,
                label: t('appChat.contextArchiveChannel'),
                danger: true,
                // Archives nothing yet; it hands the channel over for the question.
                onSelect: () => onArchive(space),
              },
            ]),
      ],
    ],
  }
}

export function ofMember(hands: Hands, { userId, name, detail, canDm, kind }: ChatRosterEntry): MenuContent {
  const { t, chat, space, conversations, audience, onToggleMember } = hands
  /** The list calls the reader "You". */
  const known = conversations.flatMap(({ participants = [] }) => participants).find((one) => one.userId === userId)
  // People can be changed only in a channel and only with the right to manage it. Otherwise the
  // entry stays, disabled, with a hint that explains why.
  const mayManage = chat.rights.manageChannels && space?.type === 'channel'
  // The audience changes as soon as somebody is pressed, before it is saved, so the next menu
  // already offers the opposite.
  const isIn = audience.includes(userId)
  return {
    title: name,
    detail,
    groups: [
      [
        {
          icon: <MessageCircle />,
          label: t('appChat.contextOpenDm'),
          detail: kind === 'tool' ? t('appChat.contextToolOnlyHint') : undefined,
          disabled: !canDm,
          onSelect: () => void chat.openDirect(userId),
        },
        {
          icon: <AtSign />,
          label: t('appChat.contextCopyMention'),
          // An account that is in no loaded conversation, or whose name there is empty, is
          // mentioned by the name in the roster.
          onSelect: () => copy(hands, mentionOf(known?.user.name || name)),
        },
        {
          icon: isIn ? <UserMinus /> : <UserPlus />,
          label: t(isIn ? 'appChat.contextRemoveFromChannel' : 'appChat.contextAddToChannel'),
          detail: mayManage ? undefined : t('appChat.contextManageAccessHint'),
          disabled: !mayManage,
          onSelect: () => onToggleMember(userId),
        },
      ],
    ],
  }
}

export function ofMessage(hands: Hands, message: ChatMessage): MenuContent {
  const { t } = hands
  // A deleted message counts as having no words, which empties the excerpt's source and disables
  // copying.
  const words = message.deletedAt ? '' : shownText(message)
  const entry = {
    icon: <Copy />,
    label: t('appChat.contextCopyMessage'),
    disabled: !words,
    onSelect: () => copy(hands, words),
  }
  return { title: authorOf(message, t), detail: chatExcerpt(words, HEADER_LENGTH), groups: [[entry]] }
}

export function ofImage(hands: Hands, image: ChatImageAttachment): MenuContent {
  const { t } = hands
  return {
    title: image.name,
    detail: '',
    groups: [
      [
        {
          icon: <Copy />,
          label: t('appChat.copyAttachmentImage'),
          // Goes through attempt directly, as the copy helper above takes only text.
          onSelect: () => attempt(hands, t('common.copyFailed'), () => copyChatImageToClipboard(image)),
        },
        {
          icon: <Download />,
          label: t('appChat.downloadAttachmentPreview'),
          onSelect: () =>
            attempt(hands, t('appChat.downloadFailed', { name: image.name }), () => downloadChatImage(image)),
        },
      ],
    ],
  }
}

/**
 * The flag is the state that the entry brings about, not the present one. While the members are
 * shown, ofEmptyMembers passes false: the entry reads as hiding them and calls
 * onShowMembers(false).
 */
const membersEntry = ({ t, onShowMembers }: Hands, isShown: boolean) => ({
  icon: isShown ? <Users /> : <UserX />,
  label: t(isShown ? 'appChat.contextShowMembers' : 'appChat.hideMembers'),
  onSelect: () => onShowMembers(isShown),
})

export function ofEmptySpaces(hands: Hands, group: SpaceGroup): MenuContent {
  const { t, chat, space, onRequest } = hands
  const detail = t('appChat.contextEmptySpaceHint')
  // Marking as read concerns the current space here, since the click hit none; without one that
  // entry is disabled.
  if (group === 'dms')
    return { title: t('appChat.dmsTitle'), detail, groups: [[membersEntry(hands, true), readEntry(hands, space)]] }
  // Names no category, so the new channel's group is chosen when it is created.
  const create = { icon: <Plus />, label: t('appChat.createChannel'), onSelect: () => onRequest({ kind: 'create' }) }
  return {
    title: t('appChat.channelsTitle'),
    detail,
    groups: chat.rights.manageChannels ? [[create, settingsEntry(hands, space)]] : [],
  }
}

/**
 * Without the right to manage channels the first group is empty and disappears, so the members
 * entry stands alone with no line above it.
 */
export const ofEmptyMembers = (hands: Hands): MenuContent => ({
  title: hands.t('appChat.presenceTitle'),
  detail: hands.t('appChat.contextMembersEmptyHint'),
  groups: [
    hands.chat.rights.manageChannels ? [settingsEntry(hands, hands.space)] : [],
    [membersEntry(hands, !hands.areMembersShown)],
  ],
})
