/*
 * Shows the agents of one workspace as rows and lets those with the right to do so create more in
 * a side panel. The list comes from a query under the shared agents key, and `useLiveList` works
 * on that same key, so both speak of the same cached list. Creating an agent calls `refresh`,
 * while the retry buttons call `reload`. The footer of the side panel is state held here but
 * filled by the form inside it.
 */
import { useQuery } from '@tanstack/react-query'
import { Bot, Plus, ShieldCheck } from 'lucide-react'
import { useState, type ReactNode } from 'react'
import { listAgents, type Agent } from '../../../api/agents.ts'
import { usePermissions } from '../../../contexts/permissions.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { useLiveList } from '../../../core/live-list.ts'
import { Button } from '../../../ui/Button.tsx'
import { ButtonLink } from '../../../ui/ButtonLink.tsx'
import { EmptyState } from '../../../ui/EmptyState.tsx'
import { PaneFailed, PaneLoading } from '../../../ui/layout/PaneState.tsx'
import { RetryCallout } from '../../../ui/layout/RetryCallout.tsx'
import { SlidePanel } from '../../../ui/SlidePanel.tsx'
import { agentsKey } from '../agent-record.ts'
import CreateAgentPanel from '../create/CreateAgentPanel.tsx'
import { AgentRow } from './AgentRow.tsx'

interface Props {
  orgSlug: string
  wsSlug: string
}

/** The agents of a workspace, the way to each, and the making of new ones. */
export default function WorkspaceAgentsSection({ orgSlug, wsSlug }: Props) {
  const t = useText()
  // One permission decides about the create button, and goes down to the rows and the creation
  // form as well.
  const canManage = usePermissions().can('workspace.manage_members')
  const [isCreating, setCreating] = useState(false)
  // `SlidePanel` draws its footer outside its children, so `CreateAgentPanel` hands its footer up
  // through `onFooterChange`, and it is kept here.
  const [footer, setFooter] = useState<ReactNode>(null)
  const queryKey = agentsKey(orgSlug, wsSlug)
  const { data, error, isFetching } = useQuery({ queryKey, queryFn: () => listAgents(orgSlug, wsSlug) })
  const { reload, refresh } = useLiveList<Agent[]>(queryKey)
  // An empty string stands for no failure, so that the checks below can test it directly.
  const failure = error ? safeErrorMessage(error, t('api.agents.fetchError')) : ''
  // A failure takes the whole pane when there is no list to show. If an earlier list is still
  // there, the code goes on and puts the failure in a callout above the rows. An empty array is
  // truthy, so a workspace without agents passes both checks and reaches the empty state.
  if (!data && failure) return <PaneFailed description={failure} onRetry={reload} />
  if (!data) return <PaneLoading />
  return (
    <section className="grid gap-4">
      {failure && (
        <RetryCallout onRetry={reload} isRetrying={isFetching}>
          {failure}
        </RetryCallout>
      )}
      {data.length === 0 ? (
        <EmptyState
          icon={<Bot size={20} aria-hidden />}
          title={t('agent.emptyTitle')}
          description={t('agent.emptyDescription')}
        />
      ) : (
        <ul className="divide-y divide-line rounded-lg border border-line bg-surface">
          {data.map((agent) => (
            <AgentRow key={agent.id} orgSlug={orgSlug} wsSlug={wsSlug} agent={agent} canManage={canManage} />
          ))}
        </ul>
      )}
      <div className="flex flex-wrap justify-end gap-2">
        <ButtonLink variant="secondary" to={`/o/${orgSlug}/w/${wsSlug}/settings/tool-access`}>
          <ShieldCheck size={14} aria-hidden />
          {t('agent.toolAccess.manageProfiles')}
        </ButtonLink>
        {canManage && (
          <Button onClick={() => setCreating(true)}>
            <Plus size={14} aria-hidden />
            {t('agent.createButton')}
          </Button>
        )}
      </div>
      <SlidePanel
        open={isCreating}
        width={720}
        title={t('cockpit.agents.configureAgents')}
        footer={footer}
        onClose={() => {
          // The footer is cleared along with closing, or the next opening could begin with the
          // buttons of the form before it.
          setCreating(false)
          setFooter(null)
        }}
      >
        <CreateAgentPanel
          orgSlug={orgSlug}
          wsSlug={wsSlug}
          canManage={canManage}
          onCreated={refresh}
          onFooterChange={setFooter}
        />
      </SlidePanel>
    </section>
  )
}
