/*
 * Holds the chat's short-lived signs in React state and gives the screen functions to ask about
 * them. Events passed to the handlers under `on` fill `typing` and `statuses`, and timers take
 * entries out again. Attention comes from the conversation list instead and ends by the clock in
 * `now`. `busyAgents` joins running missions, active statuses and active attention into one set,
 * so an agent found in several counts once.
 */
import { useEffect, useRef, useState } from 'react'
import type { AgentAttention, ChatConversation } from '../../../api/chat.ts'

/** To whom an agent listens is a part of the list, which is read again after a lost line. */
export const withAttention =
  (conversationId: string, agentAttention: AgentAttention | null) => (all: ChatConversation[]) =>
    all.map((one) => (one.id === conversationId ? { ...one, agentAttention } : one))

/** What an agent is doing in a conversation right now. */
export interface AgentStatusEvent {
  conversationId: string
  agentUserId: string
  agentName: string
  phase: string
  toolId?: string | null
  decisionNote?: string | null
  reasonSummary?: string | null
  active: boolean
  updatedAt: string
}

const TYPING_MS = 4000
const DONE_SHOWN_MS = 1200
const ERROR_SHOWN_MS = 5000

type Typing = { conversationId: string; userId: string; active: boolean }
type ById<Value> = Readonly<Record<string, Value>>

const without = <Value>(all: ById<Value>, id: string): ById<Value> => {
  const { [id]: _, ...rest } = all
  return rest
}

/**
 * An end that is missing or can't be read parses to NaN, and `NaN <= now` is false. Such an
 * attention therefore stays active until the list itself says otherwise.
 */
const isAttentionActive = (attention: AgentAttention | null | undefined, now: number) =>
  Boolean(attention?.active) && !(Date.parse(attention?.expiresAt ?? '') <= now)

/** Keeps the passing things that the live link tells: who types and what agents do. `running` are those on a mission. */
export function useLive(ownId: string, conversations: readonly ChatConversation[], running: readonly string[]) {
  // Keyed by user, with the conversation as value: somebody who starts typing elsewhere moves
  // there and is never counted in two conversations.
  const [typing, setTyping] = useState<ById<string>>({})
  const [statuses, setStatuses] = useState<ById<AgentStatusEvent>>({})
  const timers = useRef(new Map<string, ReturnType<typeof setTimeout>>())
  const [now, setNow] = useState(Date.now)
  // Inactive attentions and unreadable ends become NaN, which fails `at > now`, so only ends still
  // ahead are left.
  const ends = conversations
    .map(({ agentAttention: one }) => (one?.active ? Date.parse(one.expiresAt ?? '') : Number.NaN))
    .filter((at) => at > now)
  const nextEnd = ends.length ? Math.min(...ends) : 0
  useEffect(() => {
    if (!nextEnd) return
    // `now` stands still between renders, so this timer has to move it. An end 1000 ms away waits
    // 1100 ms; the extra 100 puts the new `now` past the end, which drops out, and the next
    // nearest end starts its own timer. An end that has passed meanwhile gives a negative wait,
    // hence the floor of 0.
    const timer = setTimeout(() => setNow(Date.now()), Math.max(0, nextEnd - Date.now() + 100))
    return () => clearTimeout(timer)
  }, [nextEnd])

  useEffect(() => {
    const running = timers.current
    return () => {
      for (const timer of running.values()) clearTimeout(timer)
      running.clear()
    }
  }, [])
  // Keeps one timer for each key: a new call replaces the one before, and `null` only cancels it.
  const later = (key: string, ms: number | null, work: () => void) => {
    clearTimeout(timers.current.get(key))
    timers.current.delete(key)
    if (ms !== null) timers.current.set(key, setTimeout(work, ms))
  }

  const attentionIn = ({ agentAttention }: Pick<ChatConversation, 'agentAttention'>) =>
    isAttentionActive(agentAttention, now) ? agentAttention! : undefined
  return {
    attentionOf: (id: string) => attentionIn(conversations.find((one) => one.id === id) ?? {}),
    statusOf: (id: string) => (statuses[id]?.active ? statuses[id] : undefined),
    countTyping: (id: string) => Object.values(typing).filter((where) => where === id).length,
    busyAgents: new Set([
      ...running,
      ...Object.values(statuses).flatMap(({ active, agentUserId }) => (active ? [agentUserId] : [])),
      ...conversations.flatMap((one) => attentionIn(one)?.agentUserId ?? []),
    ]),
    /** After a lost connection nobody knows what agents do. */
    forget: () => setStatuses({}),
    on: {
      'chat:typing'({ conversationId, userId, active }: Typing) {
        if (userId === ownId) return
        const end = () => setTyping((all) => without(all, userId))
        // Each sign of typing starts the 4000 ms afresh, so a lost "stopped" event can't leave
        // somebody typing forever.
        later(`typing ${userId}`, active ? TYPING_MS : null, end)
        if (active) setTyping((all) => ({ ...all, [userId]: conversationId }))
        else end()
      },
      'chat:agent.status'(status: AgentStatusEvent) {
        const { conversationId, active, phase } = status
        const shown = phase === 'error' ? ERROR_SHOWN_MS : DONE_SHOWN_MS
        setStatuses((all) => ({ ...all, [conversationId]: status }))
        // An active status cancels the removal that an earlier finished one had planned; otherwise
        // the old timer would delete the new status.
        later(`status ${conversationId}`, active ? null : shown, () =>
          setStatuses((all) => without(all, conversationId)),
        )
      },
    },
  }
}
