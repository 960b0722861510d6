/*
 * Builds the object through which one chat acts. It joins a small store of its own, for what is
 * open and what went wrong, with the conversation list and the messages held in the query client.
 * Failures go two ways: `openDirect` and `markRead` put them into `problem`, while `say` and
 * `decide` throw them to the caller.
 */
import type { QueryClient } from '@tanstack/react-query'
import { markChatConversationRead, openDirectMessage, type ChatConversation } from '../../../api/chat.ts'
import {
  chatListKey,
  upsertConversation,
  withoutConversation,
  type ChatConversationList,
} from '../../../contexts/chat-list.ts'
import { safeErrorMessage, UserFacingError } from '../../../core/errors.ts'
import { text } from '../../../core/i18n.ts'
import { liveList } from '../../../core/live-list.ts'
import { createStore } from '../../../core/store.ts'
import { isNobodyWriting } from '../../../ui/behaviour/expect-field.ts'
import { sendAgainIfLost } from '../../../ui/forms/change-once.ts'
import type { Chat, ChatPlace, ChatRights, ChatState } from '../contract.ts'
import { approveOnce, rejectOnce } from '../../../shell/delegation/answer-proposal.ts'
import { generatedAssetFromApproval } from '../logic/generated-images.ts'
import { addMessage, type HeldMessages } from '../logic/message-list.ts'
import {
  applyProposalOutcome,
  proposalIdOf,
  proposalStatusOf,
  toolIdOf,
  type ProposalStatus,
} from '../logic/proposal-outcome.ts'
import { messagesOf } from './messages.ts'
import { sendMessage, SendFailure, type Person } from './sending.ts'

interface Options {
  queries: QueryClient
  place: ChatPlace
  rights: ChatRights
  person: Person
  start: Pick<ChatState, 'conversationId' | 'group'> & Partial<ChatState>
  appContext(): Record<string, unknown>
}

/**
 * Anything but `dm` counts as a channel.
 */
const groupOf = ({ type }: Pick<ChatConversation, 'type'>) => (type === 'dm' ? 'dms' : 'channels')

/** What can be done in one chat on the screen. All of it changes the lists that every other one shows too. */
export function createChat({ queries, place, rights, person, start, appContext }: Options): Chat {
  const { orgSlug, wsSlug } = place
  // The order of the spread matters: `start` may replace `folded`, but a problem or counter handed
  // in with it is reset.
  const state = createStore<ChatState>({ folded: new Set(), ...start, problem: null, focusRequest: 0, saidCount: 0 })
  const change = (changes: Partial<ChatState>) => state.set((now) => ({ ...now, ...changes }))
  const key = chatListKey(orgSlug, wsSlug)
  const list = liveList<ChatConversationList>(queries, key)
  // Read from the cache at each call, and empty until the list has loaded.
  const conversations = () => queries.getQueryData<ChatConversationList>(key)?.conversations ?? []

  /** Writes into the message of a proposal what has become of it. */
  const withOutcome =
    (id: string, status: ProposalStatus, more?: Parameters<typeof applyProposalOutcome>[3]) =>
    (held: HeldMessages): HeldMessages => ({
      ...held,
      messages: held.messages.map((message) => applyProposalOutcome(message, id, status, more)),
    })

  const chat: Chat = {
    place,
    rights,
    accessKey: [place.userId, rights.write, rights.manageChannels, rights.useAi, rights.isSupport].join(':'),
    state,
    // `capturedAt` is the time of the call and, standing last, replaces one that the given context
    // may carry.
    appContext: () => ({ ...appContext(), capturedAt: new Date().toISOString() }),

    open(conversationId) {
      // An id that the list doesn't hold opens too; the group then stays as it was.
      const found = conversations().find(({ id }) => id === conversationId)
      change({ conversationId, problem: null, ...(found && { group: groupOf(found) }) })
    },
    // The default for `from` is read at the call, before any waiting, so it names the conversation
    // in which the request began.
    async openDirect(userId, from = state.get().conversationId) {
      change({ problem: null })
      // Remembered to tell after the wait whether the focus has moved.
      const before = document.activeElement
      try {
        const opened = await sendAgainIfLost(() => openDirectMessage(orgSlug, wsSlug, userId))
        // Comes before the check of the place: the conversation joins the list even when the
        // screen stays where it is.
        chat.keepConversation(opened)
        // Whoever has gone elsewhere meanwhile stays there.
        if (state.get().conversationId === from) {
          change({ conversationId: opened.id, group: 'dms' })
          const { activeElement } = document
          // Chosen in the settings of a widget, it must not draw the keyboard behind them.
          if (!activeElement?.closest('[aria-modal]') && (activeElement === before || isNobodyWriting()))
            chat.focusComposer()
        }
        // Handed back whether or not the screen has switched; `undefined` means a failure that has
        // already been told.
        return opened
      } catch (error) {
        chat.tell(safeErrorMessage(error, text('api.chat.openDmError')))
        return undefined
      }
    },
    keepConversation: (conversation) =>
      list.change((now) => ({ ...now, conversations: upsertConversation(now.conversations, conversation) })),
    dropConversation: (id) =>
      list.change((now) => ({ ...now, conversations: withoutConversation(now.conversations, id) })),
    changeList: (update, work) => list.attempt((now) => ({ ...now, conversations: update(now.conversations) }), work),

    // The message's own `conversationId` picks the list, which need not be the open one.
    keepMessage: (message) =>
      messagesOf(queries, place, message.conversationId).change((held) => addMessage(held, message), { isWhole: true }),
    async say(conversationId, { text: contentText, ...message }) {
      // Counted before sending, so a failed answer counts as well; one for a conversation that
      // isn't open does not.
      if (conversationId === state.get().conversationId) state.set((now) => ({ ...now, saidCount: now.saidCount + 1 }))
      try {
        return await sendMessage(queries, place, person, conversationId, { ...message, contentText })
      } catch (error) {
        // `SendFailure` is only a wrapper here: the caller gets the error inside it.
        throw error instanceof SendFailure ? error.cause : error
      }
    },

    async decide(proposalId, answer) {
      // Fixed before the wait, so the outcome goes to this conversation even if another is opened
      // meanwhile.
      const { conversationId } = state.get()
      const held = messagesOf(queries, place, conversationId)
      const message = queries
        .getQueryData<HeldMessages>(['chat-messages', orgSlug, wsSlug, conversationId])
        ?.messages.find((one) => proposalIdOf(one) === proposalId)
      // An approval shows `running` and becomes `approved` after the reply; a rejection shows its
      // final status at once.
      const meanwhile = answer === 'approve' ? 'running' : 'rejected'
      try {
        await held.attempt(
          (now) => {
            // Looked up in the list as it is at the moment of the change, not in `message` from
            // above. A proposal that is missing or no longer `pending` leaves the list untouched.
            const shown = now.messages.find((one) => proposalIdOf(one) === proposalId)
            // What the cloud has told since holds.
            return shown && proposalStatusOf(shown) === 'pending' ? withOutcome(proposalId, meanwhile)(now) : now
          },
          async () => {
            if (answer === 'reject') return rejectOnce(orgSlug, wsSlug, proposalId)
            const reply = await approveOnce(orgSlug, wsSlug, proposalId)
            // Where only the answer got lost, the picture comes with the next list.
            const image =
              message && 'success' in reply ? generatedAssetFromApproval(toolIdOf(message), reply) : undefined
            // Written without asking for `pending`, as the status is normally `running` by now.
            // `image` is undefined when the message wasn't held or the reply has no `success`.
            held.change(withOutcome(proposalId, 'approved', { image }))
            return reply
          },
        )
      } catch (error) {
        // Callers can show this message as it is; `cause` keeps the original error.
        throw new UserFacingError(safeErrorMessage(error, text('appChat.proposalStatusFailed')), { cause: error })
      }
    },

    async markRead(conversationId) {
      if (rights.isSupport) return
      try {
        await sendAgainIfLost(() => markChatConversationRead(orgSlug, wsSlug, conversationId))
        // Only after the cloud has answered: a list fetched earlier could still count the
        // conversation as unread.
        list.refresh()
      } catch (error) {
        chat.tell(safeErrorMessage(error, text('api.chat.markReadError')))
      }
    },
    tell: (problem) => change({ problem }),
    // A time, not a flag, so that asking again changes the value and is noticed.
    focusComposer: () => state.set((now) => ({ ...now, focusRequest: performance.now() })),
  }
  return chat
}
