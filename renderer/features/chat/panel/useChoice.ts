import { useEffect, useEffectEvent, useRef, useState } from 'react'
import type { Agent } from '../../../api/agents.ts'
import type { ChatConversation } from '../../../api/chat.ts'
import type { Chat } from '../contract.ts'
import { draftScope, isUntouched } from '../data/drafts.ts'
import { fetchLastSpace, rememberLastSpace } from '../data/last-space.ts'
import { findDmForTarget, findPellAgentUserId, PELL } from '../logic/direct.ts'

interface Options {
  chat: Chat
  conversationId: string
  /** Undefined until the list is there. */
  conversations: ChatConversation[] | undefined
  agents: Agent[]
  areAgentsLoading: boolean
  haveAgentsFailed: boolean
  /** Reads them again. */
  reloadAgents(): void
  isEmbedded: boolean
  dmTarget: string | undefined
  /** What the address asks for. */
  asked: string | null
}

/** The first channel, else the first direct conversation. */
const firstOf = (all: ChatConversation[]) => all.find(({ type }) => type !== 'dm') ?? all[0]

/** The direct conversation of a widget is not open yet. */
export interface Opening {
  /** The workspace has no agent for it. */
  hasNobody: boolean
  hasFailed: boolean
  retry(): void
}

/**
 * Which conversation opens by itself: the one that the address names, the last one, or that of a widget. Once the person
 * has chosen, nothing moves them but the loss of their conversation.
 */
export function useChoice(options: Options): Opening | null {
  const { chat, conversationId, conversations, agents, areAgentsLoading, isEmbedded, dmTarget, asked } = options
  /** What opened without anybody's wish. */
  const byItself = useRef(conversationId)
  const opened = useRef<string>(null)
  const isKnown = conversations?.some(({ id }) => id === conversationId)

  // The address is followed once for each conversation that it names, as soon as that one is there.
  useEffect(() => {
    if (isEmbedded) return
    if (!asked) opened.current = null
    else if (opened.current !== asked && conversations?.some(({ id }) => id === asked)) {
      opened.current = asked
      chat.open(asked)
    }
  }, [chat, isEmbedded, asked, conversations])

  // What was open last on another computer counts until somebody chooses here.
  const follow = useEffectEvent((id: string) => {
    const isChosen =
      byItself.current !== conversationId || asked || !isUntouched(draftScope(chat.place, conversationId))
    if (!isChosen && (!conversations || conversations.some((one) => one.id === id))) chat.open(id)
  })
  useEffect(() => {
    const { orgSlug, wsSlug } = chat.place
    if (dmTarget || !orgSlug || !wsSlug) return
    let isOver = false
    fetchLastSpace(chat.place).then(
      (last) => {
        if (last && !isOver) follow(last.id)
      },
      () => {
        // The one of this computer stays.
      },
    )
    return () => {
      isOver = true
    }
  }, [chat, dmTarget])

  useEffect(() => {
    if (!conversations || isKnown || dmTarget) return
    // The address has just opened another one.
    if (chat.state.get().conversationId !== conversationId) return
    const next = firstOf(conversations)
    if ((next?.id ?? '') === conversationId) return
    // The next word that is typed was not meant for the next channel.
    const focused = document.activeElement
    if (conversationId && focused instanceof HTMLElement && focused.closest('.app-chat-composer')) focused.blur()
    byItself.current = next?.id ?? ''
    if (next) chat.open(next.id)
    else chat.state.set((now) => ({ ...now, conversationId: '' }))
  }, [chat, conversations, isKnown, conversationId, dmTarget])

  // A widget opens its direct conversation once; one that was refused waits for the person to try again.
  const handled = useRef<Chat>(null)
  const [refused, setRefused] = useState<Chat>()
  useEffect(() => {
    if (!dmTarget || !conversations || handled.current === chat) return
    const found = findDmForTarget(conversations, dmTarget, agents)
    const userId = dmTarget === PELL ? findPellAgentUserId(agents) : dmTarget
    if (!found && (!chat.rights.write || areAgentsLoading || !userId)) return
    handled.current = chat
    if (found) chat.open(found.id)
    else void chat.openDirect(userId!).then((opened) => setRefused(opened ? undefined : chat))
  }, [chat, conversations, dmTarget, agents, areAgentsLoading, refused])

  useEffect(() => {
    if (isEmbedded || chat.rights.isSupport || !isKnown) return
    rememberLastSpace(chat.place, { id: conversationId, group: chat.state.get().group })
  }, [chat, isEmbedded, conversationId, isKnown])

  if (!dmTarget || isKnown) return null
  // Without the agents nobody can tell which of them Pell is.
  const isPellUnknown =
    dmTarget === PELL &&
    chat.rights.write &&
    conversations !== undefined &&
    !areAgentsLoading &&
    !findPellAgentUserId(agents) &&
    !findDmForTarget(conversations, PELL, agents)
  return {
    hasNobody: isPellUnknown && !options.haveAgentsFailed,
    hasFailed: refused === chat || isPellUnknown,
    retry() {
      handled.current = null
      setRefused(undefined)
      if (isPellUnknown) options.reloadAgents()
    },
  }
}
