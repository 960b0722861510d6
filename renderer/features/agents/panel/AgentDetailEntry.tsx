/*
 * Opens the agent panel from a panel's id and optional data, and titles it with the agent's name.
 * The second entry wraps the first and adds the teams and a way to read them again.
 */
import { useQuery } from '@tanstack/react-query'
import { listTeams } from '../../../api/teams.ts'
import { useWorkspaceSlugs } from '../../../contexts/org-workspace.tsx'
import type { PanelProps } from '../../../core/features.ts'
import { useText } from '../../../core/i18n.ts'
import { PanelHeader } from '../../../shell/panels/PanelHeader.tsx'
import { useAgentRecord } from '../agent-record.ts'
import AgentDetailPanel, { type AgentDetailPanelProps } from './AgentDetailPanel.tsx'

type Props = PanelProps<Partial<AgentDetailPanelProps>>

/**
 * What the opener passed wins; otherwise the panel's id is the agent's id and the slugs are those
 * of the current workspace.
 */
function usePlace({ id, data }: Props) {
  const { orgSlug, wsSlug } = useWorkspaceSlugs()
  return { agentId: data?.agentId ?? id, orgSlug: data?.orgSlug ?? orgSlug, wsSlug: data?.wsSlug ?? wsSlug }
}

/** The panel `agent`: one agent, named by its id. */
export function AgentEntry(props: Props) {
  const t = useText()
  const place = usePlace(props)
  const { agent } = useAgentRecord(place.orgSlug, place.wsSlug, place.agentId)
  return (
    <>
      <PanelHeader title={agent?.name ?? t('team.detail.tabs.label')} />
      <AgentDetailPanel {...place} {...props.data} />
    </>
  )
}

/** The panel `agent-detail`, with the agent's teams. They are read here: what the opener knew of them grows old. */
export default function AgentDetailEntry(props: Props) {
  const { orgSlug, wsSlug } = usePlace(props)
  const { data: teams, refetch } = useQuery({
    queryKey: ['teams', orgSlug, wsSlug],
    queryFn: () => listTeams(orgSlug, wsSlug),
  })
  // Undefined until the teams have loaded, so the spread below adds nothing. After that it comes
  // last and replaces any teams in the opener's data.
  const membership = teams && { teams, onTeamsUpdated: () => void refetch() }
  return <AgentEntry {...props} data={{ ...props.data, ...membership }} />
}
