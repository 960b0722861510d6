/*
 * Supplies the agent actions of the team page: pausing or activating, duplicating, archiving and
 * refreshing. An action sends its request, then edits the cached agent list so that the change
 * shows at once, and has the list read again. Errors end in a notification instead of reaching the
 * caller, so duplicate answers null and archive false when they fail. Pausing and archiving go
 * through changeOnce, which gets a fresh read of the list and a test for whether the change is
 * already there.
 */
import { useQueryClient } from '@tanstack/react-query'
import { archiveAgent, createAgent, listAgents, updateAgent, type Agent } from '../../../api/agents.ts'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { useRosterChanges } from '../../../contexts/workspace-members.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { liveList } from '../../../core/live-list.ts'
import type { TextKey } from '../../../core/texts.ts'
import { useBusyIds } from '../../../ui/behaviour/useBusyIds.ts'
import { changeOnce, newestIn } from '../../../ui/forms/change-once.ts'
import { makeOnce } from '../../../ui/forms/made-once.ts'
import { agentsKey } from '../../agents/public.ts'
import { copyOfAgent, restOfCopy } from '../logic/copy-agent.ts'
import { archivedKey } from './team-data.ts'

/** What the menu of an agent does. Each says how it went. */
export function useAgentActions(orgSlug: string, wsSlug: string) {
  const t = useText()
  const queries = useQueryClient()
  const { addNotification } = useNotifications()
  const roster = useRosterChanges(orgSlug, wsSlug)
  const agents = liveList<Agent[]>(queries, agentsKey(orgSlug, wsSlug))
  const archived = liveList(queries, archivedKey(orgSlug, wsSlug))
  const read = newestIn(agents, () => listAgents(orgSlug, wsSlug))
  const { isBusy, during } = useBusyIds()
  const tell = (message: string) => addNotification({ type: 'success', message })
  const fail = (error: unknown, fallback: TextKey) =>
    addNotification({ type: 'error', message: safeErrorMessage(error, t(fallback)) })

  /** A copy that can't be finished would work with other limits than its model: it goes again. */
  async function copy(source: Agent) {
    // Worked out once, because the same name goes into the request and into isIt, which recognises
    // the copy in the list.
    const name = t('team.context.copyName', { name: source.name })
    // copyOfAgent runs inside the function, so a repeated call gets a new time-based slug.
    const create = async () => (await createAgent(orgSlug, wsSlug, copyOfAgent(source, name))).agent
    const { id } = await makeOnce(['copy of an agent', orgSlug, wsSlug, source.id], create, {
      list: () => listAgents(orgSlug, wsSlug),
      isIt: (agent) => agent.name === name,
    })
    // The second of two steps: scope, approval policy and status can't be given at creation. If
    // this fails, the new agent is archived and the error passed on, so duplicate reports a
    // failure.
    try {
      return await updateAgent(orgSlug, wsSlug, id, restOfCopy(source))
    } catch (error) {
      await archiveAgent(orgSlug, wsSlug, id)
      throw error
    }
  }
  return {
    refresh: agents.refresh,
    async toggle({ id, name, status }: Agent) {
      const isActive = status === 'active'
      // Whatever isn't active becomes active; an active agent is paused.
      const wanted = isActive ? 'paused' : 'active'
      try {
        await changeOnce(() => updateAgent(orgSlug, wsSlug, id, { status: wanted }), {
          read,
          isDone: (all) => all.some((agent) => agent.id === id && agent.status === wanted),
          overtakenBy: (all) =>
            all.some((agent) => agent.id === id) ? undefined : t('team.context.agentGone', { name }),
        })
        agents.change((all) => all.map((agent) => (agent.id === id ? { ...agent, status: wanted } : agent)))
        agents.refresh()
        tell(t(isActive ? 'team.context.agentPaused' : 'team.context.agentActivated', { name }))
      } catch (error) {
        fail(error, 'api.agents.updateError')
      }
    },
    /** Answers with the copy, unless there is none. */
    async duplicate(source: Agent): Promise<Agent | null> {
      // A second request while the same agent is being copied ends quietly with null, and the page
      // then opens no panel.
      if (isBusy(source.id)) return null
      let made: Agent | null = null
      try {
        made = await during(source.id, () => copy(source))
        // A constant keeps its non-null type inside the callback below, which the reassignable
        // `made` would not.
        const copied = made
        // Puts the copy first and drops an entry with the same id, in case a reload has already
        // brought it in.
        agents.change((all) => [copied, ...all.filter(({ id }) => id !== copied.id)])
        tell(t('team.context.duplicateSuccess', { name: source.name }))
        roster.announce()
      } catch (error) {
        fail(error, 'api.agents.createError')
        // What was half made stands there.
        archived.refresh()
      }
      agents.refresh()
      return made
    },
    /** Answers whether it is done. */
    async archive({ id, name }: Agent): Promise<boolean> {
      try {
        await changeOnce(() => archiveAgent(orgSlug, wsSlug, id), {
          read,
          // Done means that the agent is gone from the list, whatever became of the request
          // itself.
          isDone: (all) => !all.some((agent) => agent.id === id),
        })
      } catch (error) {
        fail(error, 'api.agents.archiveError')
        return false
      }
      tell(t('team.context.agentArchived', { name }))
      agents.change((all) => all.filter((agent) => agent.id !== id))
      agents.refresh()
      archived.refresh()
      roster.announce()
      return true
    },
  }
}
