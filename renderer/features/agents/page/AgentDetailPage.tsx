/*
 * Resolves the address of one agent and shows its editor. The page component takes the slugs and
 * the id from the route, redirects when the id turns out to be that of a member, and otherwise
 * mounts the detail. The detail combines three reads (the record, the roles and the AI profiles)
 * into one of four views: editor, skeleton, failure or not found. The checks run in that order, so
 * data that is already there wins over a later error.
 */
import { ArrowLeft, Bot } from 'lucide-react'
import { useQuery } from '@tanstack/react-query'
import { Navigate, useLocation, useParams } from 'react-router'
import { listAgents } from '../../../api/agents.ts'
import { useWorkspaceSlugs } from '../../../contexts/org-workspace.tsx'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { ButtonLink } from '../../../ui/ButtonLink.tsx'
import { PaneEmpty, PaneFailed } from '../../../ui/layout/PaneState.tsx'
import { Skeleton } from '../../../ui/Skeleton.tsx'
import { agentsKey, useAgentRecord } from '../agent-record.ts'
import { useAgentRoles, useAiProfiles } from '../form/choices.ts'
import { AgentEditor } from './AgentEditor.tsx'

interface Props {
  orgSlug: string
  wsSlug: string
  agentId: string
}

function AgentDetail({ orgSlug, wsSlug, agentId }: Props) {
  const t = useText()
  const record = useAgentRecord(orgSlug, wsSlug, agentId)
  const roles = useAgentRoles(orgSlug, wsSlug)
  const profiles = useAiProfiles(orgSlug, wsSlug)
  const { agent } = record
  const back = `/o/${orgSlug}/w/${wsSlug}/settings#agents`
  // Once both lists have data, a failed refetch of either no longer counts and the editor stays
  // up.
  const failure = roles.data && profiles.data ? null : (roles.error ?? profiles.error)
  // A missing agent is not an error of its own: it leaves the text empty, which leads to the "not
  // found" view below, unless a list failed as well.
  const error =
    (record.isMissing ? '' : record.error) || (failure ? safeErrorMessage(failure, t('agent.error.loadFailed')) : '')

  if (agent && roles.data && profiles.data)
    return (
      <AgentEditor
        orgSlug={orgSlug}
        wsSlug={wsSlug}
        agent={agent}
        record={record}
        back={back}
        roles={roles.data}
        profiles={profiles.data}
      />
    )
  if (!error && (record.isLoading || (agent && (roles.isPending || profiles.isPending))))
    return (
      <div role="status" className="grid gap-3 p-4">
        <h1 className="sr-only">{t('pageTitle.agent')}</h1>
        <span className="sr-only">{t('common.loading')}</span>
        {['identity', 'role', 'ai'].map((card) => (
          <Skeleton key={card} className="h-44 max-w-96 rounded-lg!" />
        ))}
      </div>
    )
  // Reads the record again, but of the lists just those that have no data yet. `allSettled` waits
  // for all of them, and one failure does not hide the others' results.
  const retry = () =>
    Promise.allSettled([
      record.reload(),
      ...(roles.data ? [] : [roles.refetch()]),
      ...(profiles.data ? [] : [profiles.refetch()]),
    ])
  const backLink = (
    <ButtonLink variant="secondary" size="sm" to={back}>
      <ArrowLeft size={14} aria-hidden />
      {t('agent.action.backToAgents')}
    </ButtonLink>
  )
  return (
    <div className="flex h-full flex-col">
      <h1 className="sr-only">{t('pageTitle.agent')}</h1>
      {error ? (
        <>
          <div className="p-4">{backLink}</div>
          <PaneFailed title={t('agent.error.loadFailed')} description={error} onRetry={retry} />
        </>
      ) : (
        <PaneEmpty icon={<Bot aria-hidden />} title={t('agent.error.notFound')} action={backLink} />
      )}
    </div>
  )
}

/** What was typed belongs to one agent of one workspace, and goes with it. */
export default function AgentDetailPage() {
  const { orgSlug, wsSlug } = useWorkspaceSlugs()
  const { agentId } = useParams()
  const { search } = useLocation()
  const { data: agents } = useQuery({
    queryKey: agentsKey(orgSlug ?? '', wsSlug ?? ''),
    // The `!` holds because `enabled` keeps the query from running until both slugs are there.
    queryFn: () => listAgents(orgSlug!, wsSlug!),
    enabled: Boolean(orgSlug && wsSlug),
  })
  if (!orgSlug || !wsSlug || !agentId) return null
  // Runs know an agent by its member.
  const meant = agents?.find(({ userId }) => userId === agentId)
  // `replace` keeps the member's address out of the history, so going back does not redirect
  // again. `search` is carried over because the editor reads `show` from it. Until the list has
  // loaded, the id is taken as an agent's.
  if (meant)
    return <Navigate to={{ pathname: `/o/${orgSlug}/w/${wsSlug}/settings/agents/${meant.id}`, search }} replace />
  return <AgentDetail key={`${orgSlug}/${wsSlug}/${agentId}`} orgSlug={orgSlug} wsSlug={wsSlug} agentId={agentId} />
}
