/*
 * Reads who is in a workspace with four separate queries and joins them into one result, and reads
 * the participants of a single conversation. A roster event on the window refreshes the
 * workspace's lists and tells the caller. Until data is there the lists are empty arrays, so
 * `isLoading` and `hasFailed` are needed to tell "none" from "not known".
 */
import { useQuery } from '@tanstack/react-query'
import { useEffect, useEffectEvent } from 'react'
import { listAgents, listAvailableAgentTools } from '../../../api/agents.ts'
import { listChatParticipants, type ChatParticipant } from '../../../api/chat.ts'
import { listAgentMissions } from '../../../api/missions.ts'
import { listWorkspaceMembers } from '../../../api/workspaces.ts'
import { useLiveList } from '../../../core/live-list.ts'
import type { ChatPlace } from '../contract.ts'

/** The people and agents of the workspace, and which agents are at work. */
export function usePeople({ orgSlug, wsSlug }: ChatPlace, mayUseAi: boolean, onChanged: () => void) {
  const enabled = orgSlug !== '' && wsSlug !== ''
  const at = [orgSlug, wsSlug]
  const members = useQuery({
    queryKey: ['chat-people', ...at, 'members'],
    queryFn: () => listWorkspaceMembers(orgSlug, wsSlug),
    enabled,
  })
  const agents = useQuery({
    queryKey: ['chat-people', ...at, 'agents'],
    queryFn: () => listAgents(orgSlug, wsSlug),
    enabled,
  })
  const tools = useQuery({
    queryKey: ['chat-people', ...at, 'tools'],
    queryFn: () => listAvailableAgentTools(orgSlug, wsSlug),
    enabled,
  })
  // Without the right to use AI this query stays off: its data is undefined, `running` is empty,
  // and it doesn't count as an error in `isPartial`.
  const missions = useQuery({
    queryKey: ['chat-people', ...at, 'missions'],
    queryFn: () => listAgentMissions(orgSlug, wsSlug, undefined, { activeOnly: true }),
    enabled: enabled && mayUseAi,
  })
  // This key is the common beginning of the four query keys above; change them together.
  const all = useLiveList<object>(['chat-people', ...at])
  // An effect event sees the `onChanged` of the latest render, so the listener below needn't be
  // replaced whenever the caller passes a new function.
  const changed = useEffectEvent(() => {
    all.refresh()
    onChanged()
  })
  useEffect(() => {
    const reload = ({ detail }: WindowEventMap['quillon:workspace-roster-updated']) => {
      // The event reaches the whole window and may concern another workspace.
      if (detail.orgSlug === orgSlug && detail.wsSlug === wsSlug) changed()
    }
    window.addEventListener('quillon:workspace-roster-updated', reload)
    return () => window.removeEventListener('quillon:workspace-roster-updated', reload)
  }, [orgSlug, wsSlug])
  // Members and agents decide whether the whole counts as loading or failed. A failure of tools or
  // missions only marks it as partial, and the people can still be shown.
  return {
    members: members.data ?? [],
    agents: agents.data ?? [],
    tools: tools.data ?? [],
    running: (missions.data ?? []).filter(({ status }) => status === 'running').map(({ agentUserId }) => agentUserId),
    isLoading: members.isLoading || agents.isLoading,
    hasFailed: members.isError || agents.isError,
    isPartial: tools.isError || missions.isError,
    reload: () => void all.reload(),
  }
}

/** Who takes part in a conversation; as the list has it until they are read. */
export function useChatParticipants({ orgSlug, wsSlug }: ChatPlace, conversationId: string, known?: ChatParticipant[]) {
  const queryKey = ['chat-participants', orgSlug, wsSlug, conversationId]
  // The known participants are a placeholder: they show while the first reading runs but are not
  // stored in the cache as its result.
  const query = useQuery({
    queryKey,
    queryFn: ({ signal }) => listChatParticipants(orgSlug, wsSlug, conversationId, { signal }),
    enabled: conversationId !== '' && orgSlug !== '' && wsSlug !== '',
    placeholderData: known,
  })
  return { participants: query.data ?? [], error: query.error, list: useLiveList<ChatParticipant[]>(queryKey) }
}
