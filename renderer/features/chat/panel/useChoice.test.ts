/*
 * Takes `useChoice` through the stages of a widget that wants Pell: agents loading, reading
 * failed, read but empty, and found. Each `rerender` changes only what that stage needs, with the
 * same chat throughout, because a new chat object would count as not handled yet.
 */
import { renderHook } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import type { Agent } from '../../../api/agents.ts'
import { createStore } from '../../../core/store.ts'
import type { Chat } from '../contract.ts'
import { useChoice } from './useChoice.ts'

it('offers to read the agents again when a widget cannot tell which one is Pell', () => {
  // `openDirect` never settles, so nothing is ever marked as refused here and `hasFailed` can come
  // only from Pell being unknown.
  const chat = {
    place: { orgSlug: 'acme', wsSlug: 'default', userId: 'ada' },
    rights: { write: true },
    state: createStore({ conversationId: '' }),
    openDirect: vi.fn(() => new Promise(() => {})),
  } as unknown as Chat
  const reloadAgents = vi.fn()
  const options = {
    chat,
    conversationId: '',
    conversations: [],
    agents: [] as Agent[],
    haveAgentsFailed: true,
    reloadAgents,
    isEmbedded: true,
    dmTarget: 'pell',
    asked: null,
  }
  const { result, rerender } = renderHook(useChoice, { initialProps: { ...options, areAgentsLoading: true } })
  expect(result.current?.hasFailed).toBe(false)

  rerender({ ...options, areAgentsLoading: false })
  expect(result.current).toMatchObject({ hasFailed: true, hasNobody: false })
  result.current!.retry()
  expect(reloadAgents).toHaveBeenCalledOnce()

  rerender({ ...options, haveAgentsFailed: false, areAgentsLoading: false })
  expect(result.current?.hasNobody).toBe(true)

  // Once an agent named Pell is there, its user id is what gets opened, without another call of
  // `retry`.
  const pell = { userId: 'agent-7', name: 'Pell' } as Agent
  rerender({ ...options, agents: [pell], areAgentsLoading: false })
  expect(chat.openDirect).toHaveBeenCalledWith('agent-7')
  expect(result.current?.hasFailed).toBe(false)
})
