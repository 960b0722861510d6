import { useEffect, useRef, useState } from 'react'
import type { AgentAttention, ChatConversation } from '../../../api/chat.ts'

/** What an agent is doing in a conversation right now. */
export interface AgentStatus {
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

export const isAttentive = (attention: AgentAttention | null | undefined, now: number) =>
  Boolean(attention?.active) && !(Date.parse(attention?.expiresAt ?? '') <= now)

/**
 * Keeps the passing things that the live link tells: who types, what agents do and to whom they listen. `running` are
 * those on a mission.
 */
export function useLive(ownId: string, conversations: readonly ChatConversation[], running: readonly string[]) {
  const [typing, setTyping] = useState<ById<string>>({})
  const [statuses, setStatuses] = useState<ById<AgentStatus>>({})
  const [told, setTold] = useState<ById<AgentAttention>>({})
  const timers = useRef(new Map<string, ReturnType<typeof setTimeout>>())
  const [now, setNow] = useState(Date.now)
  const ends = [...Object.values(told), ...conversations.map(({ agentAttention }) => agentAttention)]
    .map((attention) => (attention?.active ? Date.parse(attention.expiresAt ?? '') : Number.NaN))
    .filter((at) => at > now)
  const nextEnd = ends.length ? Math.min(...ends) : 0
  useEffect(() => {
    if (!nextEnd) return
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
  const later = (key: string, ms: number | null, work: () => void) => {
    clearTimeout(timers.current.get(key))
    timers.current.delete(key)
    if (ms !== null) timers.current.set(key, setTimeout(work, ms))
  }

  const attentionIn = ({ id, agentAttention }: Pick<ChatConversation, 'id' | 'agentAttention'>) => {
    const attention = told[id] ?? agentAttention
    return isAttentive(attention, now) ? attention! : undefined
  }
  return {
    attentionOf: (id: string) => attentionIn(conversations.find((one) => one.id === id) ?? { id }),
    statusOf: (id: string) => (statuses[id]?.active ? statuses[id] : undefined),
    countTyping: (id: string) => Object.values(typing).filter((where) => where === id).length,
    busyAgents: new Set([
      ...running,
      ...Object.values(statuses).flatMap(({ active, agentUserId }) => (active ? [agentUserId] : [])),
      ...conversations.flatMap((one) => attentionIn(one)?.agentUserId ?? []),
    ]),
    /** What the agent of a conversation was told to stop is gone at once, and comes back when that fails. */
    async stopAttention(attention: AgentAttention, stop: () => Promise<unknown>) {
      const { conversationId } = attention
      setTold((all) => ({ ...all, [conversationId]: { ...attention, active: false } }))
      try {
        await stop()
      } catch (error) {
        setTold((all) => ({ ...all, [conversationId]: attention }))
        throw error
      }
    },
    /** After a lost connection nobody knows what agents do. */
    forget: () => setStatuses({}),
    on: {
      'chat:typing'({ conversationId, userId, active }: Typing) {
        if (userId === ownId) return
        const end = () => setTyping((all) => without(all, userId))
        later(`typing ${userId}`, active ? TYPING_MS : null, end)
        if (active) setTyping((all) => ({ ...all, [userId]: conversationId }))
        else end()
      },
      'chat:agent.status'(status: AgentStatus) {
        const { conversationId, active, phase } = status
        const shown = phase === 'error' ? ERROR_SHOWN_MS : DONE_SHOWN_MS
        setStatuses((all) => ({ ...all, [conversationId]: status }))
        later(`status ${conversationId}`, active ? null : shown, () =>
          setStatuses((all) => without(all, conversationId)),
        )
      },
      'chat:agent.attention.updated': (attention: AgentAttention) =>
        setTold((all) => ({ ...all, [attention.conversationId]: attention })),
    },
  }
}
