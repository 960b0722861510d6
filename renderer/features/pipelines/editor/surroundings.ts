import { useQuery } from '@tanstack/react-query'
import { listAgents } from '../../../api/agents.ts'
import { listChatConversations } from '../../../api/chat.ts'
import { getDiscordStatus, getEmailPluginStatus, getXStatus } from '../../../api/plugin-accounts.ts'
import { useWorkspaceMembers } from '../../../contexts/workspace-members.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import type { TextKey } from '../../../core/texts.ts'
import type { Integrations, Loaded, PanelAgent, PanelMember } from '../panels/host.ts'

/** Who can work in the workflow and who can approve it. Until they are known, steps say it in general. */
export function useEditorPeople(orgSlug: string, wsSlug: string) {
  const members = useWorkspaceMembers(orgSlug, wsSlug).data ?? []
  const agents = useQuery({ queryKey: ['agents', orgSlug, wsSlug], queryFn: () => listAgents(orgSlug, wsSlug) })
  return {
    agents: (agents.data ?? []).map(({ id, name, description }): PanelAgent => ({
      id,
      name: name || 'Agent',
      description: description ?? '',
    })),
    members: members
      .filter(({ isAgent }) => !isAgent)
      .map(({ userId, name, email, role, roleName, jobTitle }): PanelMember => ({
        id: userId,
        name,
        email,
        role: roleName || role,
        ...(jobTitle && { jobTitle }),
      })),
  }
}

/** Reads one of the other systems. What was read before stays when it can't be read again. */
function useStatus<Value>(name: string, at: readonly [string, string], read: () => Promise<Value>, fallback: TextKey) {
  const t = useText()
  const query = useQuery({ queryKey: ['pipeline-surroundings', ...at, name], queryFn: read, refetchOnMount: 'always' })
  const status: Loaded<Value | null> = {
    value: query.data ?? null,
    isLoading: query.isPending && query.isFetching,
    error: query.error ? safeErrorMessage(query.error, t(fallback)) : null,
  }
  // Only what is asked for is followed: the editor isn't drawn anew while what it knows is read again.
  return { status, isRetrying: query.error !== null && query.isFetching, refetch: query.refetch }
}

/** What the steps of a workflow can tell other systems, with the words for what could not be read. */
export function useIntegrations(orgSlug: string, wsSlug: string) {
  const at = [orgSlug, wsSlug] as const
  const discord = useStatus(
    'discord',
    at,
    () => getDiscordStatus(...at),
    'pipelines.notifications.discordStatusLoadError',
  )
  const x = useStatus('x', at, () => getXStatus(...at), 'pipelines.notifications.xStatusLoadError')
  const email = useStatus(
    'email',
    at,
    () => getEmailPluginStatus(...at),
    'pipelines.notifications.emailStatusLoadError',
  )
  const chats = useStatus(
    'chats',
    at,
    async () =>
      (await listChatConversations(...at)).conversations.filter(({ archivedAt, type }) => !archivedAt && type !== 'dm'),
    'pipelines.notifications.chatConversationsLoadError',
  )
  const all = [discord, x, email, chats]
  const integrations: Integrations = {
    discord: discord.status,
    email: email.status,
    x: x.status,
    conversations: { ...chats.status, value: chats.status.value ?? [] },
  }
  return {
    integrations,
    errors: all.flatMap(({ status }) => status.error ?? []),
    isRetrying: all.some(({ isRetrying }) => isRetrying),
    retry: () => void Promise.all(all.map(({ refetch }) => refetch())),
  }
}
