import { useQuery } from '@tanstack/react-query'
import { listAgents } from '../../../../api/agents.ts'
import { useOptionalOrgWorkspace } from '../../../../contexts/org-workspace.tsx'
import { useText } from '../../../../core/i18n.ts'
import { ButtonLink } from '../../../../ui/ButtonLink.tsx'
import { Callout } from '../../../../ui/layout/Callout.tsx'
import { agentsKey } from '../../../agents/public.ts'
import { openTab } from '../../open-panel.ts'

function Notice({ orgSlug, wsSlug }: Record<'orgSlug' | 'wsSlug', string>) {
  const t = useText()
  const { data } = useQuery({
    queryKey: agentsKey(orgSlug, wsSlug),
    queryFn: () => listAgents(orgSlug, wsSlug),
  })
  const agents = data?.filter(({ isSystem, status }) => !isSystem && status === 'active')
  if (!agents?.length || agents.some(({ executionMode }) => executionMode === 'local_desktop')) return null
  const settings = `/o/${orgSlug}/w/${wsSlug}/settings`
  const to = agents.length === 1 ? `${settings}/agents/${agents[0]!.id}` : `${settings}#agents`
  return (
    <Callout
      tone="warning"
      action={
        <ButtonLink variant="secondary" size="sm" to={to} onClick={() => openTab.set(null)}>
          {t('desktop.localRunners.noAgentChoose')}
        </ButtonLink>
      }
    >
      {t('desktop.localRunners.noAgent')}
    </Callout>
  )
}

/** A computer that takes missions gets none before an agent works on one. */
export function NoAgentNotice() {
  const { currentOrg, currentWorkspace } = useOptionalOrgWorkspace() ?? {}
  return currentOrg && currentWorkspace && <Notice orgSlug={currentOrg.slug} wsSlug={currentWorkspace.slug} />
}
