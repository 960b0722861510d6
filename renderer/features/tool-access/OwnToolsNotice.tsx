/*
 * Warns about a locally run agent whose runners still need its tools allowed, and offers a click
 * that writes this into the agent's own policy. The query turns catalog, profiles and agent into a
 * draft, the runners to allow, and those of them that refuse. The render draws from that result,
 * or nothing if no runner is left. The click reads the profiles once more and merges them with the
 * newest agent inside saveAgent's callback.
 */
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
import { materializeToolAccessPolicy } from '../../../shared/tool-access/policy.ts'
import type { RunnerContext } from '../../../shared/tool-access/records.ts'
import { runnersThatRefuse } from '../../../shared/tool-access/whole-surface.ts'
import { useRunnerWords } from './editor/RunnerNotice.tsx'
import { mergeTools } from './logic/merge.ts'
import { makeException, openWork, profileOf } from './logic/work.ts'

interface Props {
  agent: Agent
  orgSlug: string
  wsSlug: string
  canManage: boolean
  saveAgent(changesOf: (newest: Agent) => AgentChanges): Promise<Agent>
}

/** Beside where an agent works: its coding app would refuse every mission, or have no tools, and one click ends that. */
export default function OwnToolsNotice({ agent, orgSlug, wsSlug, canManage, saveAgent }: Props) {
  const t = useText()
  const wordsOf = useRunnerWords()
  const { addNotification } = useNotifications()
  const [isSaving, setSaving] = useState(false)
  const { id, executionMode, localRunner, toolAccessPolicy, toolAccessProfileId } = agent
  // The fields of the agent that decide the answer are in the key, so a change to one of them
  // starts a new query. With gcTime and staleTime at 0, no result is kept for later and each mount
  // asks again.
  const { data } = useQuery({
    queryKey: ['own-tools', orgSlug, wsSlug, id, executionMode, localRunner, toolAccessProfileId, toolAccessPolicy],
    async queryFn() {
      // Both requests run side by side. An agent without a profile gets an empty list in place of
      // the second request.
      const [catalog, { profiles }] = await Promise.all([
        getToolAccessCatalog(orgSlug, wsSlug, { agentId: id }),
        toolAccessProfileId ? listToolAccessProfiles(orgSlug, wsSlug) : { profiles: [] },
      ])
      const work = makeException(openWork(catalog, profiles, { agent, isManager: false }, undefined), toolAccessPolicy)
      const runners = runnersToAllow(work.draft, catalog)
      return { work, runners, refusing: runnersThatRefuse(work.draft, catalog, runners) }
    },
    enabled: executionMode === 'local_desktop',
    gcTime: 0,
    staleTime: 0,
  })
  // Also covers the time before the query has an answer: without data the optional chain gives
  // undefined, and nothing is drawn.
  if (executionMode !== 'local_desktop' || !data?.runners.length) return null
  const { work, runners, refusing } = data
  /** No exception gives an agent tools where its profile gives it none at all. */
  const isOff = profileOf(work)?.policy.mode === 'none'
  const allow = async () => {
    setSaving(true)
    try {
      const allowed = { ...work, draft: allowOwnTools(work.draft, work.catalog, runners) }
      // What the agent follows may be stricter by now.
      const { profiles } = await listToolAccessProfiles(orgSlug, wsSlug)
      // The policy is made inside the callback because the agent prop may be older than the one
      // saveAgent passes in. Only toolAccessPolicy is sent, so the other fields of the agent stay
      // out of the change.
      await saveAgent((newest) => ({
        toolAccessPolicy: materializeToolAccessPolicy(mergeTools(allowed, newest, profiles).draft, work.catalog),
      }))
    } catch (error) {
      // A failed profile request and a failed save both end here. The notice stays, and the button
      // is enabled again below for another try.
      addNotification({ type: 'error', message: safeErrorMessage(error, t('api.agents.updateError')) })
    }
    setSaving(false)
  }
  // Runners that share the same words are named once: "Codex", "Codex", "Other" becomes "Codex,
  // Other".
  const namesOf = (some: readonly RunnerContext[]) => [...new Set(some.map(wordsOf))].join(', ')
  // includes compares by identity, so this relies on refusing holding the very objects of runners
  // and not copies of them.
  const others = runners.filter((runner) => !refusing.includes(runner))
  return (
    <Callout
      tone="warning"
      role="status"
      action={
        canManage &&
        !isOff && (
          <Button variant="secondary" size="sm" disabled={isSaving} onClick={() => void allow()}>
            {isSaving && <Spinner />}
            {t('agent.toolAccess.ownToolsAllow')}
          </Button>
        )
      }
    >
      {refusing.length > 0 && <p>{t('agent.toolAccess.ownTools', { runner: namesOf(refusing) })}</p>}
      {others.length > 0 && <p>{t('agent.toolAccess.ownToolsOpen', { runner: namesOf(others) })}</p>}
    </Callout>
  )
}
