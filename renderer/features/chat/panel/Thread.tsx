/*
 * Shows the open conversation with its messages, the notices about agents, typing and errors, and
 * the composer. `data` brings the conversation and its live state, while messages and draft are
 * looked up here by the conversation's id. Typed text goes through `onDraft` into the draft, and
 * `send` hands over to `sendDraft`. Sent entries stay in the draft until a loaded message carries
 * their key, and are then dropped.
 */
import { useQueryClient } from '@tanstack/react-query'
import { useEffect, useEffectEvent, useState, type ReactNode } from 'react'
import { stopChatAgentAttention, type ChatReference } from '../../../api/chat.ts'
import { isAboutRights, safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { PaneLoading } from '../../../ui/layout/PaneState.tsx'
import { Composer } from '../composer/Composer.tsx'
import type { Chat, ChatDraft, ChatImageAttachment, MenuTarget } from '../contract.ts'
import { changeDraft, closeDraftProblem, draftScope, dropArrived, useDraft } from '../data/drafts.ts'
import { withAttention } from '../data/live.ts'
import { useChatMessages } from '../data/messages.ts'
import { sendDraft } from '../data/send-draft.ts'
import type { Person } from '../data/sending.ts'
import type { GeneratedImageAsset } from '../logic/generated-images.ts'
import { isImageGenerationPending } from '../logic/proposal-outcome.ts'
import { rosterOfConversation } from '../logic/roster.ts'
import { spaceName } from '../logic/spaces.ts'
import { toolNameOf } from '../logic/tool-preview.ts'
import { ImagePreview } from '../messages/ImagePreview.tsx'
import { MessageList } from '../messages/MessageList.tsx'
import { NewestMessage } from '../messages/NewestMessage.tsx'
import { GeneratedImageMoveDialog } from '../messages/GeneratedImageMoveDialog.tsx'
import AboveMessages from '../pell/AboveMessages.tsx'
import BelowList from '../pell/BelowList.tsx'
import { usePersona } from '../pell/state.ts'
import { attempt, useMessageHands } from './message-hands.ts'
import { AgentStatusLine, AgentAttentionBanner } from './StatusLines.tsx'
import type { ChatData } from './useChatData.ts'
import type { Opening } from './useChoice.ts'
import { useComposerVoice } from './useComposerVoice.ts'
import { useReadMark } from './useReadMark.ts'
import { useTyping } from './useTyping.ts'

/**
 * A picture still pending is looked for after 3 seconds, then every 8: at about 3, 11 and 19
 * seconds.
 */
const FIRST_LOOK_MS = 3000
const NEXT_LOOK_MS = 8000

/** Looks again for pictures that are being made, in case their news got lost. */
function usePictureWatch(waiting: string, refresh: () => void) {
  // Lets the timer call the newest `refresh` without depending on it; as a dependency, a new
  // function per render would start the wait over each time.
  const look = useEffectEvent(refresh)
  useEffect(() => {
    // `waiting` is a string of ids because equal strings compare as equal between renders, which
    // new arrays don't. Empty means that nothing is pending and no timer is needed. Another set of
    // ids starts again with the short wait.
    if (!waiting) return
    let timer = setTimeout(function again() {
      look()
      timer = setTimeout(again, NEXT_LOOK_MS)
    }, FIRST_LOOK_MS)
    // Each round puts its successor into `timer`, so this stops the one that is due next and not
    // merely the first.
    return () => clearTimeout(timer)
  }, [waiting])
}

interface Props {
  chat: Chat
  person: Person
  data: ChatData
  opening: Opening | null
  /** Grows when the frame wants the focus in the composer. */
  focusRequest: number
  onMenu(at: { x: number; y: number }, target: MenuTarget): void
}

/** The open conversation: its messages, what goes on in it, and where people write. */
export function Thread({ chat, person, data, opening, focusRequest, onMenu }: Props) {
  const t = useText()
  const queries = useQueryClient()
  const { place, rights } = chat
  const { conversationId, conversation, conversations, live, people, participants, link, list } = data
  const messages = useChatMessages(place, conversationId)
  // Empty while loading as well as in a conversation without messages; `empty` tells the two apart
  // by `messages.data`.
  const held = messages.data?.messages ?? []
  const scope = draftScope(place, conversationId)
  const draft = useDraft(scope)
  // Keys of sent entries whose message is loaded and no longer `sending`. With `a` and `b` sent
  // and only `a` confirmed, this is `a`. The keys are joined to give the effect below a stable
  // dependency, and split again at the blanks, so a key must not contain one.
  const arrived = (draft.sent ?? [])
    .filter(({ key }) => held.some(({ idempotencyKey, sending }) => idempotencyKey === key && !sending))
    .map(({ key }) => key)
    .join(' ')
  // Runs after rendering, as it changes the draft that this render has read.
  useEffect(() => {
    if (arrived) dropArrived(scope, (key) => arrived.split(' ').includes(key))
  }, [arrived, scope])
  const typing = useTyping(link, conversationId)
  // Counts the sends made here. The list gets it added to `data.saidCount`, so either of the two
  // growing tells it of something new.
  const [sentCount, setSentCount] = useState(0)
  const [preview, setPreview] = useState<ChatImageAttachment | null>(null)
  const [moved, setMoved] = useState<GeneratedImageAsset | null>(null)
  // Several pending pictures share one watch, since one refresh reloads the messages of all.
  usePictureWatch(
    held
      .filter(isImageGenerationPending)
      .map(({ id }) => id)
      .join(' '),
    messages.list.refresh,
  )
  const markRead = useReadMark(chat, conversationId, held, list.list.refresh)

  const status = live.statusOf(conversationId)
  // While the persona guides in this very conversation, the status line below is left out.
  const isGuided = usePersona(chat).guidingIn === conversationId
  const attention = live.attentionOf(conversationId)
  // The listening agent may be among the entries or the workspace's agents; the first match wins.
  // Without a match there is no name to show, and so no banner.
  const listener = [...data.entries, ...people.agents].find(({ userId }) => userId === attention?.agentUserId)
  const isListenedTo = !status && attention && listener && conversation?.type !== 'dm'
  const typingCount = live.countTyping(conversationId)
  // The right to write isn't enough: until the conversation is known the composer stays disabled,
  // and its placeholder tells which of the two is lacking.
  const canWrite = rights.write && conversation !== undefined
  const { voice, sendNow } = useComposerVoice({ chat, conversation, agents: people.agents, canWrite })
  const space = data.spaces.find(({ id }) => id === conversationId)
  const name = space ? spaceName(space) : t('appChat.title')

  const hands = useMessageHands(chat, { onOpen: setPreview, onMove: setMoved, onMenu })

  // Changes without `text`, such as a reply being set, say nothing about typing. A text of blanks
  // counts as not typing.
  function onDraft(changes: Partial<ChatDraft>) {
    changeDraft(scope, changes)
    if (changes.text !== undefined) typing(changes.text.trim() !== '')
  }
  function send(references: ChatReference[]) {
    // A running recording that belongs here is sent by the voice hook, and none of the steps below
    // happen: no typing signal, no count, no `sendDraft`.
    if (voice.state === 'recording' && voice.isHere) return sendNow(references)
    // `sendDraft` doesn't pass through `onDraft`, so the end of typing has to be told here.
    typing(false)
    setSentCount((before) => before + 1)
    void sendDraft(queries, chat, person, conversationId, references)
  }

  // One callout serves all three, so the first error in this order is the one shown. A failed load
  // also goes before a lost link, whose text appears only if nothing failed to load.
  const loadError = list.error ?? messages.error ?? participants.error
  const failure = loadError && safeErrorMessage(loadError, t('appChat.loadErrorDetail'))
  const hasNoLink = link.state === 'refused' || link.state === 'unreachable'
  // Doesn't single out what failed: the link, the list, the messages and the participants are all
  // tried again, the people only if they had failed.
  const retry = () => {
    link.retry()
    void list.list.reload()
    void messages.list.reload()
    void participants.list.reload()
    if (people.hasFailed) people.reload()
  }
  // What stands in place of messages; null leaves the loading sign. The order matters, as the
  // earlier reasons explain the later ones: without a workspace, for example, there can be no
  // conversation either. It reads `problem`, which is declared further down, so it may be called
  // only after that line.
  const empty = (): ReactNode => {
    if (!place.orgSlug || !place.wsSlug) return t('appChat.backendUnavailable')
    if (opening?.hasNobody) return t('appChat.noAgents')
    if (opening?.hasFailed)
      return (
        <>
          {!problem && <p className="mb-3">{t('api.chat.openDmError')}</p>}
          <Button variant="secondary" size="sm" onClick={opening.retry}>
            {t('common.retry')}
          </Button>
        </>
      )
    // Somebody who may write is still waiting for the conversation to open, so this isn't called
    // empty yet.
    if (opening && rights.write) return null
    // The list is there but holds no open conversation; while it is still loading, this is passed
    // over.
    if (conversations && !conversation)
      return t(rights.write ? 'appChat.emptyWorkspace' : 'appChat.readOnlyNoConversation')
    return messages.data ? t('appChat.emptySpace') : null
  }
  const part = { chat, conversation, agents: people.agents }
  // The draft's own problem goes first, and the other waits behind it.
  const problem = draft.problem ?? data.problem

  return (
    <div className="group/thread flex min-h-0 min-w-0 flex-1 flex-col">
      <h2 className="sr-only">{t('appChat.messagesAria', { space: name })}</h2>
      <MessageList
        key={conversationId}
        chat={chat}
        label={t('appChat.messagesAria', { space: name })}
        messages={held}
        hasMore={Boolean(messages.data?.hasMore) && !loadError}
        older={messages.olderState}
        onOlder={messages.loadOlder}
        onSeen={markRead}
        isBusy={status !== undefined || voice.state === 'recording'}
        hands={hands}
        sentCount={sentCount + data.saidCount}
        hasLine={Boolean(isListenedTo)}
      >
        {(loadError || hasNoLink) && (
          <Callout
            tone={loadError ? 'error' : 'warning'}
            role="alert"
            className="sticky top-2 z-2 mx-3 mb-auto bg-surface"
            action={
              !isAboutRights(failure) && (
                <Button variant="secondary" size="sm" onClick={retry}>
                  {t('common.retry')}
                </Button>
              )
            }
          >
            <p className="font-medium">{t(loadError ? 'appChat.loadErrorTitle' : 'appChat.realtimeErrorTitle')}</p>
            <p className="text-xs text-muted">{failure ?? t('appChat.realtimeErrorDetail')}</p>
          </Callout>
        )}
        <AboveMessages {...part} />
        {!held.length && !loadError && (
          <div className="m-auto w-full px-6 text-center leading-5 text-balance text-muted">
            {empty() ?? <PaneLoading />}
          </div>
        )}
      </MessageList>
      <NewestMessage key={`news ${conversationId}`} messages={messages.data?.messages} userId={place.userId} />
      {isListenedTo && (
        <div className="relative">
          <AgentAttentionBanner
            name={listener.name}
            onStop={() =>
              void attempt(
                chat,
                () =>
                  chat.changeList(withAttention(conversationId, null), () =>
                    stopChatAgentAttention(place.orgSlug, place.wsSlug, conversationId, attention.agentUserId),
                  ),
                t('api.chat.stopAgentAttentionError'),
              )
            }
          />
        </div>
      )}

      <BelowList {...part} />
      {status && !isGuided && (
        <AgentStatusLine
          status={status}
          tool={
            status.toolId
              ? toolNameOf(
                  status.toolId,
                  people.agents.find(({ userId }) => userId === status.agentUserId),
                  people.tools,
                )
              : ''
          }
        />
      )}
      {!status && typingCount > 0 && (
        <p role="status" className="px-4 pb-2 text-xs text-muted">
          {t('appChat.peopleTyping', { count: typingCount })}
        </p>
      )}
      <div className="grid shrink-0 gap-2 border-t border-line p-3">
        {problem && (
          <Callout
            tone="error"
            role="alert"
            onClose={() => {
              // Both sources are cleared, or closing one problem would bring up the other in the
              // same callout.
              chat.tell(null)
              closeDraftProblem(scope)
            }}
          >
            {problem}
          </Callout>
        )}
        <Composer
          chat={chat}
          conversationId={conversationId}
          placeLabel={name}
          draft={draft}
          onDraft={onDraft}
          onSend={send}
          members={rosterOfConversation(participants.participants, new Set(), '')}
          disabled={!canWrite}
          placeholder={t(
            canWrite
              ? 'appChat.placeholderForSpace'
              : rights.write
                ? 'appChat.composerUnavailable'
                : 'appChat.readOnlyComposer',
            { space: name },
          )}
          voice={voice}
          focusRequest={data.focusRequest}
          openRequest={focusRequest}
        />
      </div>
      <ImagePreview image={preview} onClose={() => setPreview(null)} />
      {moved && (
        <GeneratedImageMoveDialog
          chat={chat}
          conversationId={conversationId}
          image={moved}
          onClose={() => setMoved(null)}
        />
      )}
    </div>
  )
}
