/*
 * Carries out the changes to an agent's life for whoever shows it, and reports each outcome as a
 * notification. Pausing and reactivating go through the shared `record`, archiving through a
 * request of its own, after which the agent is taken out of the cached workspace list. Errors end
 * here: callers get a resolved promise either way.
 */
import { useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { archiveAgent, type Agent } from '../../../api/agents.ts'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { liveList } from '../../../core/live-list.ts'
import { removeOnce } from '../../../ui/forms/change-once.ts'
import { agentsKey, type AgentRecord } from '../agent-record.ts'
import { executionModeOf } from '../form/form-state.ts'

interface Given {
  orgSlug: string
  wsSlug: string
  agent: Agent
  record: AgentRecord
}

/** Pauses, reactivates and archives an agent, and says how it went. */
export function useAgentLifecycle({ orgSlug, wsSlug, agent, record }: Given) {
  const t = useText()
  const queries = useQueryClient()
  const { addNotification } = useNotifications()
  const [isChanging, setChanging] = useState(false)
  const list = liveList<Agent[]>(queries, agentsKey(orgSlug, wsSlug))
  const fail = (error: unknown, fallback: string) =>
    addNotification({ type: 'error', message: safeErrorMessage(error, fallback) })
  return {
    isChanging,
    async toggle() {
      // The button stays enabled, and so keeps the focus.
      if (isChanging) return
      // Whatever is not active becomes active. An agent with status `active` is sent `paused`; one
      // that is `paused` is sent `active`.
      const status = agent.status === 'active' ? 'paused' : 'active'
      setChanging(true)
      try {
        await record.change(() => ({ status }))
        // The text for reactivating differs for agents run through external MCP. It is worked out
        // in both directions, but used when `status` is `active`.
        const isExternal = executionModeOf(agent) === 'external_mcp'
        const reactivated = isExternal
          ? t('agent.notification.reactivatedRegenToken')
          : t('agent.notification.reactivated')
        addNotification({
          type: 'success',
          message: status === 'paused' ? t('agent.notification.paused') : reactivated,
        })
      } catch (error) {
        fail(error, t('agent.error.pauseFailed'))
      }
      // Reached after success and failure alike, because the catch above does not throw again.
      // Otherwise the guard at the top would block each later toggle.
      setChanging(false)
    },
    /** `onDone` comes before the agent leaves the lists: whoever shows it alone goes elsewhere first. */
    async archive(onDone: () => unknown) {
      try {
        await removeOnce(agent.id, () => archiveAgent(orgSlug, wsSlug, agent.id), record.read)
      } catch (error) {
        // Leaves before `onDone` and before the list is touched, so a failed archive keeps the
        // agent where it is. The promise still resolves: a call of `onDone` is what tells success.
        return fail(error, t('agent.error.archiveFailed'))
      }
      addNotification({ type: 'success', message: t('agent.notification.archived') })
      onDone()
      // Takes the row out of the cached list at once, then asks for the list again.
      list.change((all) => all.filter(({ id }) => id !== agent.id))
      list.refresh()
    },
  }
}
