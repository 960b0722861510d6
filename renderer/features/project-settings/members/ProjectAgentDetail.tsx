/*
 * Finds an agent in the workspace directory and shows its detail panel. If the list lacks the id,
 * it is read again before failure is reported, with a loading state in between.
 */
import { useEffect, useEffectEvent, useState } from 'react'
import { useText } from '../../../core/i18n.ts'
import { PanelLoading } from '../../../shell/panels/PanelLoading.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { PaneFailed } from '../../../ui/layout/PaneState.tsx'
import { AgentDetailPanel } from '../../agents/public.ts'
import { useProjectData } from '../../projects/public.ts'
import { useDirectory } from './directory.ts'

/** An agent of the project, by its own id or by that of the member it acts as. */
export function ProjectAgentDetail({ id }: { id: string }) {
  const t = useText()
  const { orgSlug, wsSlug } = useProjectData()
  const { agents, teams, error } = useDirectory()
  // Member rows know an agent by its userId, other callers may pass the agent's own id, so both
  // are compared.
  const agent = agents.data?.find((one) => one.id === id || one.userId === id)

  // It may have been made since the list was read.
  const [hasLookedAgain, setLookedAgain] = useState(false)
  const isUnknown = !agent && !agents.isPending
  // As an effect event it uses the current refetch without being a dependency, so the effect
  // follows isUnknown alone.
  const lookAgain = useEffectEvent(() => void agents.refetch().then(() => setLookedAgain(true)))
  useEffect(() => {
    if (isUnknown) lookAgain()
  }, [isUnknown])

  const warning = error && (
    <Callout tone="warning" role="alert">
      {error}
    </Callout>
  )
  if (agent)
    return (
      <div className="grid gap-4">
        {warning}
        <AgentDetailPanel
          agentId={agent.id}
          orgSlug={orgSlug}
          wsSlug={wsSlug}
          {...(teams.data && { teams: teams.data })}
          onTeamsUpdated={() => void teams.refetch()}
        />
      </div>
    )
  // Without this an agent made a moment ago would flash as a failure while the second reading is
  // under way.
  if (!hasLookedAgain) return <PanelLoading />
  return (
    <>
      {warning}
      <PaneFailed title={t('common.loadingError')} onRetry={agents.refetch} />
    </>
  )
}
