/*
 * Turns conversations into the spaces of the chat list, sorts and groups them, and works out new
 * positions when a channel is moved. A missing category is read as the default group through
 * categoryOf, which both sectionsOf and moveChannel use, so they agree on where a channel belongs.
 * Nothing is changed in place: moveChannel only returns the places, and applying them is up to the
 * caller.
 */
import type { ChatCategory, ChatConversation, ChatParticipant } from '../../../api/chat.ts'
import { text } from '../../../core/i18n.ts'
import { compareNames } from '../../../core/names.ts'
import type { ChatSpace, RosterKind } from '../contract.ts'

/** Stands for channels without a group. */
export const DEFAULT_CHAT_CATEGORY_ID = 'workspace'
/**
 * The leading underscores matter: moveChannel takes any target that begins with them as no real
 * group.
 */
export const OTHER_CATEGORY = '__other__'
export const CHAT_POSITION_STEP = 1000

/**
 * mcpOnly is tested first, so an agent that is also marked so counts as a tool.
 */
export const kindOf = ({ mcpOnly, isAgent }: ChatParticipant['user']): RosterKind =>
  mcpOnly ? 'tool' : isAgent ? 'agent' : 'human'

export function detailOf({ user, role }: ChatParticipant): string {
  if (user.mcpOnly) return text('appChat.presenceMcpTool')
  return user.jobTitle || (user.isAgent ? text('appChat.presenceAgentDetail') : role)
}

export function toChatSpace(conversation: ChatConversation, userId: string, busy: ReadonlySet<string>): ChatSpace {
  const { id, type, name, description, participants = [], position, categoryId } = conversation
  const isDirect = type === 'dm'
  // In a conversation with oneself no other participant is found, so the first one stands in. With
  // no participants there is no peer, and the label falls back to the name.
  const peer = isDirect ? (participants.find((one) => one.userId !== userId) ?? participants[0]) : undefined
  return {
    id,
    type: isDirect ? 'dm' : 'channel',
    label: peer?.user.name || peer?.user.email || name || text('common.untitled'),
    description: peer ? detailOf(peer) : description,
    categoryId: categoryId ?? undefined,
    position,
    unread: conversation.unreadCount,
    peer: peer && { userId: peer.userId, kind: kindOf(peer.user), busy: busy.has(peer.userId) },
    archived: Boolean(conversation.archivedAt),
    workspaceDefault: conversation.workspaceDefault === true,
  }
}

/** "#general" or "@Marc Besson". */
export const spaceName = ({ type, label }: ChatSpace) => (type === 'dm' ? '@' : '#') + label

export const categoryOf = ({ categoryId }: ChatSpace) => categoryId ?? DEFAULT_CHAT_CATEGORY_ID

/**
 * A space without a position sorts as if it stood at 1000, level with the first of a renumbered
 * group; equal positions are settled by name.
 */
export const sortSpaces = (spaces: readonly ChatSpace[]) =>
  spaces.toSorted(
    (one, other) =>
      (one.position ?? CHAT_POSITION_STEP) - (other.position ?? CHAT_POSITION_STEP) ||
      compareNames(one.label, other.label),
  )

export interface SpaceSection {
  id: string
  label: string
  spaces: ChatSpace[]
}

/** The channels under the groups of the cloud, then those that belong to none of them. */
export function sectionsOf(categories: readonly ChatCategory[], channels: readonly ChatSpace[]): SpaceSection[] {
  // Sorted once here; the filters below keep that order within each section.
  const sorted = sortSpaces(channels)
  const known = new Set(categories.map(({ id }) => id))
  // Channels without a category land here too, unless the cloud lists a group whose id is the
  // default one.
  const others = sorted.filter((space) => !known.has(categoryOf(space)))
  return [
    ...categories.map(({ id, name }) => ({
      id,
      label: name || text('common.untitled'),
      spaces: sorted.filter((space) => categoryOf(space) === id),
    })),
    ...(others.length ? [{ id: OTHER_CATEGORY, label: text('appChat.channelCategoryOther'), spaces: others }] : []),
  ]
}

export interface PlacedChannel {
  id: string
  categoryId: string
  position: number
}

/** New places for every channel of the one or two groups that a move touches. */
export function moveChannel(
  channels: readonly ChatSpace[],
  id: string,
  toCategory: string,
  at: number,
): PlacedChannel[] {
  const moved = channels.find((space) => space.id === id)
  if (!moved) return []
  const source = categoryOf(moved)
  // Dropping onto the section of others only reorders: the channel stays in the group it came
  // from.
  const destination = toCategory.startsWith('__') ? source : toCategory
  // The set folds source and destination into one when they are equal, so a group is not numbered
  // twice.
  return [...new Set([source, destination])].flatMap((categoryId) => {
    const rest = sortSpaces(channels.filter((space) => space.id !== id && categoryOf(space) === categoryId))
    // The index refers to the group without the moved channel. For a group of one, 9 becomes 1,
    // and a negative index becomes 0.
    const index = Math.min(Math.max(0, at), rest.length)
    const all = categoryId === destination ? rest.toSpliced(index, 0, moved) : rest
    // The whole group is renumbered 1000, 2000, 3000, so earlier gaps, ties and missing positions
    // disappear.
    return all.map((space, place) => ({ id: space.id, categoryId, position: (place + 1) * CHAT_POSITION_STEP }))
  })
}
