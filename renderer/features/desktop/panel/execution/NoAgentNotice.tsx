/*
 * Warns that the current workspace has active agents but none that works on a local desktop, and
 * links to choosing an existing agent or setting up a new one. The exported component only
 * resolves the organisation and workspace; the inner one needs both slugs for its query and its
 * links.
 */
import { useQuery } from '@tanstack/react-query'
import { useLocation } from 'react-router'
import { listAgents } from '../../../../api/agents.ts'
import { useOptionalOrgWorkspace } from '../../../../contexts/org-workspace.tsx'
import { useText } from '../../../../core/i18n.ts'
import { ButtonLink } from '../../../../ui/ButtonLink.tsx'
import { Callout } from '../../../../ui/layout/Callout.tsx'
import { agentsKey } from '../../../agents/public.ts'
import { openTab } from '../../open-panel.ts'

function Notice({ orgSlug, wsSlug }: Record<'orgSlug' | 'wsSlug', string>) {
  const t = useText()
  const { pathname, search } = useLocation()
  const { data } = useQuery({
    queryKey: agentsKey(orgSlug, wsSlug),
    queryFn: () => listAgents(orgSlug, wsSlug),
  })
  // Undefined until the query has data, and the check below treats that like an empty list, so the
  // warning does not flash up while loading.
  const agents = data?.filter(({ isSystem, status }) => !isSystem && status === 'active')
  if (!agents?.length || agents.some(({ executionMode }) => executionMode === 'local_desktop')) return null
  const home = `/o/${orgSlug}/w/${wsSlug}`
  // With exactly one candidate the link goes straight to that agent's page; with two or more it
  // goes to the agents section of the settings.
  const to = agents.length === 1 ? `${home}/settings/agents/${agents[0]!.id}` : `${home}/settings#agents`
  // The workspace's own pages alone show the set-up, over what is open there.
  const isInside = pathname === home || pathname.startsWith(`${home}/`)
  // Staying on the current page keeps its query, while coming from elsewhere starts an empty one.
  // From `/o/a/w/b/x?q=1` the link is `/o/a/w/b/x?q=1&setup=local`; from `/o/a` it is
  // `/o/a/w/b?setup=local`. The slash in the prefix test keeps workspace `bc` from passing for
  // `b`.
  const query = new URLSearchParams(isInside ? search : '')
  query.set('setup', 'local')
  // Shared by both links: following either one also sets the open tab to null.
  const link = { size: 'sm', onClick: () => openTab.set(null) } as const
  return (
    <Callout
      tone="warning"
      action={
        <div className="flex gap-1">
          <ButtonLink {...link} variant="ghost" to={to}>
            {t('desktop.localRunners.noAgentChoose')}
          </ButtonLink>
          <ButtonLink {...link} variant="secondary" to={`${isInside ? pathname : home}?${query}`}>
            {t('desktop.localRunners.noAgentCreate')}
          </ButtonLink>
        </div>
      }
    >
      {t('desktop.localRunners.noAgent')}
    </Callout>
  )
}

/** A computer that takes missions gets none before an agent works on one. */
export function NoAgentNotice() {
  // The empty object lets the destructuring work when there is no workspace context; both values
  // are then undefined and nothing is rendered.
  const { currentOrg, currentWorkspace } = useOptionalOrgWorkspace() ?? {}
  return currentOrg && currentWorkspace && <Notice orgSlug={currentOrg.slug} wsSlug={currentWorkspace.slug} />
}
