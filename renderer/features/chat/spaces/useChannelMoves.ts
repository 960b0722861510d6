/*
 * Turns a wished place for a channel into new categories and positions, and sends one update for
 * each channel whose place really differs. A step finds the neighbouring place from the sections
 * and hands it to the move, which does the sending. The hook also keeps a sentence on the latest
 * step for its caller.
 */
import { useState } from 'react'
import { updateChatConversation, type ChatConversation } from '../../../api/chat.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { sendAgainIfLost } from '../../../ui/forms/change-once.ts'
import type { Chat, ChatSpace } from '../contract.ts'
import { setFolded } from './folding.ts'
import { categoryOf, moveChannel, type PlacedChannel, type SpaceSection } from '../logic/spaces.ts'

/**
 * Conversations without a new place stay the same objects; only the placed ones are copied.
 */
const apply = (placed: ReadonlyMap<string, PlacedChannel>) => (all: ChatConversation[]) =>
  all.map((conversation) => {
    const place = placed.get(conversation.id)
    return place ? { ...conversation, categoryId: place.categoryId, position: place.position } : conversation
  })

/** Gives channels another place in their group, or in another one. It shows at once and goes back when it fails. */
export function useChannelMoves(chat: Chat, channels: ChatSpace[], sections: SpaceSection[]) {
  const t = useText()
  const [spoken, setSpoken] = useState('')

  async function move(id: string, toCategory: string, at: number) {
    // Whoever moved it sees where it went.
    setFolded(chat, toCategory, false)
    const before = new Map(channels.map((space) => [space.id, space]))
    // Places equal to the present ones drop out, so a channel put back where it was sends nothing.
    // The lookup counts on getting back only ids that are among the channels.
    const placed = moveChannel(channels, id, toCategory, at).filter((place) => {
      const space = before.get(place.id)!
      return space.position !== place.position || categoryOf(space) !== place.categoryId
    })
    if (!placed.length) return
    const { orgSlug, wsSlug } = chat.place
    try {
      // One update that fails for good is enough to reject the whole batch.
      await chat.changeList(apply(new Map(placed.map((place) => [place.id, place]))), () =>
        Promise.all(
          placed.map(({ id: channelId, categoryId, position }) =>
            sendAgainIfLost(() => updateChatConversation(orgSlug, wsSlug, channelId, { categoryId, position })),
          ),
        ),
      )
    } catch (error) {
      chat.tell(safeErrorMessage(error, t('appChat.moveFailed')))
    }
  }

  /** One place up or down; from the end of a group into the next one. */
  function step(space: ChatSpace, by: 1 | -1) {
    const here = sections.findIndex(({ spaces }) => spaces.some(({ id }) => id === space.id))
    const section = sections[here]
    if (!section) return
    const at = section.spaces.findIndex(({ id }) => id === space.id) + by
    const isInside = at >= 0 && at < section.spaces.length
    const next = isInside ? section : sections[here + by]
    // Groups whose id starts with two underscores let channels step within them, but not in from
    // another group. Past the first or last section there is nothing to step into.
    if (!next || (next.id.startsWith('__') && next !== section)) return
    // Down from the last of three channels, at is 3 and lies outside, so the index is 0 in the
    // next group. Up from the first, at is -1, and the channel goes behind the last of the group
    // before.
    const index = isInside ? at : by > 0 ? 0 : next.spaces.length
    void move(space.id, next.id, index)
    setSpoken(t('appChat.channelMoved', { name: space.label, group: next.label, place: index + 1 }))
  }
  return { move, step, spoken }
}
