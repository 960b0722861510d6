import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import type { Agent, AgentChanges } from '../../api/agents.ts'
import { getToolAccessCatalog, listToolAccessProfiles } from '../../api/tool-access.ts'
import { useNotifications } from '../../contexts/notifications.tsx'
import { safeErrorMessage } from '../../core/errors.ts'
import { useText } from '../../core/i18n.ts'
import { Button } from '../../ui/Button.tsx'
import { Callout } from '../../ui/layout/Callout.tsx'
import { Spinner } from '../../ui/Spinner.tsx'
import { allowOwnTools, runnersToAllow } from '../../../shared/tool-access/own-tools.ts'
import { createSafeToolAccessPolicy, mergeProfileAndAgentOverride } from '../../../shared/tool-access/policy.ts'
import { useRunnerWords } from './editor/RunnerNotice.tsx'

interface Props {
  agent: Agent
  orgSlug: string
  wsSlug: string
  canManage: boolean
  saveAgent(changes: AgentChanges): Promise<Agent>
}

/** Beside where an agent works: its coding app would refuse every mission, and one click lets it begin. */
export default function OwnToolsNotice({ agent, orgSlug, wsSlug, canManage, saveAgent }: Props) {
  const t = useText()
  const wordsOf = useRunnerWords()
  const { addNotification } = useNotifications()
  const [isSaving, setSaving] = useState(false)
  const { id, executionMode, localRunner, toolAccessPolicy, toolAccessProfileId } = agent
  const { data } = useQuery({
    queryKey: ['own-tools', orgSlug, wsSlug, id, executionMode, localRunner, toolAccessProfileId, toolAccessPolicy],
    async queryFn() {
      const [catalog, { profiles }] = await Promise.all([
        getToolAccessCatalog(orgSlug, wsSlug, { agentId: id }),
        toolAccessProfileId ? listToolAccessProfiles(orgSlug, wsSlug) : { profiles: [] },
      ])
      const profile = profiles.find((one) => one.id === toolAccessProfileId)
      const policy = profile
        ? mergeProfileAndAgentOverride(profile.policy, toolAccessPolicy)
        : (toolAccessPolicy ?? createSafeToolAccessPolicy(catalog))
      return { catalog, policy, runners: runnersToAllow(policy, catalog) }
    },
    enabled: executionMode === 'local_desktop',
    gcTime: 0,
    staleTime: 0,
  })
  if (executionMode !== 'local_desktop' || !data?.runners.length) return null
  const { catalog, policy, runners } = data
  const allow = async () => {
    setSaving(true)
    try {
      await saveAgent({ toolAccessPolicy: allowOwnTools(policy, catalog, runners) })
    } catch (error) {
      addNotification({ type: 'error', message: safeErrorMessage(error, t('api.agents.updateError')) })
    }
    setSaving(false)
  }
  return (
    <Callout
      tone="warning"
      role="status"
      action={
        canManage && (
          <Button variant="secondary" size="sm" disabled={isSaving} onClick={() => void allow()}>
            {isSaving && <Spinner />}
            {t('agent.toolAccess.ownToolsAllow')}
          </Button>
        )
      }
    >
      {t('agent.toolAccess.ownTools', { runner: [...new Set(runners.map(wordsOf))].join(', ') })}
    </Callout>
  )
}
