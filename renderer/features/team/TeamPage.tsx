/*
 * Shows the roster of a workspace: its agents and its people, with tabs, a search, a team filter
 * and figures. useTeamData supplies the lists and says which of them have arrived; tab, team and
 * search text then narrow them down to cards. The open panel lives in the address through
 * useTeamPanel, while the context menu and the pending question are local state. Archive and
 * remove, when chosen in that menu, first become a question that the dialog must confirm.
 * useLiveMissions has the lists read again as missions change.
 */
import { Bot, Brain, ShieldCheck, Users } from 'lucide-react'
import { useEffect, useEffectEvent, useState } from 'react'
import type { WorkspaceMember } from '../../api/workspaces.ts'
import type { Agent } from '../../api/agents.ts'
import { useAuth } from '../../contexts/auth.tsx'
import { useMemberRights, useWorkspaceRoles } from '../../contexts/member-rights.ts'
import { useNotifications } from '../../contexts/notifications.tsx'
import { useOrgWorkspace } from '../../contexts/org-workspace.tsx'
import { useRosterChanges } from '../../contexts/workspace-members.ts'
import { safeErrorMessage } from '../../core/errors.ts'
import { useText } from '../../core/i18n.ts'
import { useMemberChanges } from '../../shell/members/member-changes.ts'
import { Button } from '../../ui/Button.tsx'
import { ButtonLink } from '../../ui/ButtonLink.tsx'
import { ConfirmDialog } from '../../ui/ConfirmDialog.tsx'
import { PaneEmpty, PaneFailed } from '../../ui/layout/PaneState.tsx'
import { RetryCallout } from '../../ui/layout/RetryCallout.tsx'
import { ScreenHeader } from '../../ui/layout/ScreenHeader.tsx'
import { ScrollArea } from '../../ui/layout/ScrollArea.tsx'
import { SearchField } from '../../ui/layout/SearchField.tsx'
import { Segments } from '../../ui/layout/Segments.tsx'
import { Toolbar } from '../../ui/layout/Toolbar.tsx'
import { displayName } from '../../ui/people/assignees.ts'
import { Tooltip } from '../../ui/Tooltip.tsx'
import { useAgentActions } from './data/agent-actions.ts'
import { useLiveMissions, useStatsFailure, useTeamData } from './data/team-data.ts'
import { useTeamPanel } from './data/use-panel.ts'
import { shownAgents, shownMembers } from './logic/shown.ts'
import { TeamPanels } from './panels/TeamPanels.tsx'
import { AgentRosterCard } from './roster/AgentRosterCard.tsx'
import { ArchivedAgentsList } from './roster/ArchivedAgentsList.tsx'
import { MemberRosterCard } from './roster/MemberRosterCard.tsx'
import { RosterSection } from './roster/RosterSection.tsx'
import { RosterSkeleton } from './roster/RosterSkeleton.tsx'
import { TeamContextMenu, type TeamContextTarget } from './roster/TeamContextMenu.tsx'
import { TeamFilterBar } from './roster/TeamFilterBar.tsx'
import { TeamStatsSummary } from './roster/TeamStatsSummary.tsx'

type Tab = 'all' | 'agents' | 'members'
/**
 * Carries the whole agent or member, not just an id, so the dialog can name it and confirm can act
 * on it without another look into lists that may have been reloaded meanwhile.
 */
type TeamConfirmAction = { type: 'archive'; agent: Agent } | { type: 'remove'; member: WorkspaceMember }

/** More of them fill the window. */
const AGENTS_IN_SIGHT = 12

interface Props {
  orgSlug: string
  wsSlug: string
  workspaceId: string
}

function Team({ orgSlug, wsSlug, workspaceId }: Props) {
  const t = useText()
  const place = { orgSlug, wsSlug }
  const { user } = useAuth()
  const { addNotification } = useNotifications()
  const data = useTeamData(orgSlug, wsSlug)
  // The lists are empty arrays both when there is nothing and when nothing has arrived yet.
  // `known` tells the two apart, so check it before reading a length as a real count.
  const { agents, members, teams, known } = data
  const roles = useWorkspaceRoles(orgSlug, wsSlug)
  const { canManage, mayChange } = useMemberRights(roles.data)
  const roster = useRosterChanges(orgSlug, wsSlug)
  const memberChanges = useMemberChanges(orgSlug, wsSlug)
  const actions = useAgentActions(orgSlug, wsSlug)
  const statsFailure = useStatsFailure(orgSlug, wsSlug)
  // Returns nothing: it is called for its subscription. A mission event refreshes the agents, the
  // summary, the active missions and the figures of single agents, which reach this component
  // through useTeamData and useStatsFailure.
  useLiveMissions(orgSlug, wsSlug, workspaceId)

  const [tab, setTab] = useState<Tab>('all')
  // Holds the id, not the team, so a reloaded list supplies the current team under the same
  // choice.
  const [teamId, setTeamId] = useState<string | null>(null)
  const [search, setSearch] = useState('')
  const [menu, setMenu] = useState<TeamContextTarget | null>(null)
  const [asked, setAsked] = useState<TeamConfirmAction | null>(null)
  // The callback has three answers. useTeamPanel drops the panel from the address on a plain
  // false, while undefined leaves it alone. That is why an unloaded list must not answer false: a
  // link straight to an agent would lose its panel during the first load.
  const panel = useTeamPanel(canManage, ({ kind, id }) => {
    // A panel such as 'memory' or 'create-agent' is opened without an id, so there is no entry to
    // look up.
    if (!id) return true
    // What a list doesn't hold is judged once that list is there.
    if (kind === 'agent') return known.agents ? agents.some((one) => one.id === id || one.userId === id) : undefined
    // Looks through `members`, not `people`, so the entry of an agent among the members counts as
    // existing too.
    if (kind === 'member') return known.members ? members.some(({ userId }) => userId === id) : undefined
    return known.teams ? teams.some((one) => one.id === id) : undefined
  })

  // The member list holds agents as well. Leaving them out here keeps the "all" count from
  // counting them twice: with 3 agents and 8 members, 3 of them agents, people has 5 entries and
  // the tab shows 3 + 5 = 8.
  const people = members.filter(({ isAgent }) => !isAgent)
  // An id that the list no longer holds gives null, so the roster falls back to no team filter
  // instead of filtering by a team that is gone.
  const team = teams.find(({ id }) => id === teamId) ?? null
  const filter = { team, search }
  // Text made of blanks alone doesn't count as a search, so the archived agents stay in view and
  // the "no results" notice stays away. The filter itself still gets the text as typed.
  const isSearching = search.trim() !== ''
  const listed = { agents: shownAgents(agents, filter), people: shownMembers(people, filter) }
  // Needed wherever the two lists are added up. With one of them missing, its length of 0 would
  // pass for a real figure in the "all" count.
  const isEverybodyKnown = known.agents && known.members
  // Applies to the "all" tab, where one notice speaks for both sections. It waits for both lists,
  // since a search that finds no agent may still find a person in a list that hasn't arrived.
  const isEmptySearch =
    isSearching && tab === 'all' && isEverybodyKnown && listed.agents.length + listed.people.length === 0
  // Boolean turns a missing user into false, so the costs stay hidden until a super admin is known
  // to be signed in.
  const showAiCosts = Boolean(user?.isSuperAdmin)

  // A failure returns before the question is cleared, so the dialog stays open with the same
  // member and can be confirmed again. Success closes it first and then names the member in a
  // notification.
  const remove = async (member: WorkspaceMember) => {
    try {
      await memberChanges.remove(member)
    } catch (error) {
      const message = safeErrorMessage(error, t('api.workspaces.removeMemberError'))
      return addNotification({ type: 'error', message })
    }
    setAsked(null)
    addNotification({ type: 'success', message: t('team.context.memberRemoved', { name: displayName(member) }) })
  }
  // Hands its promise back to the dialog's onConfirm. Both branches report their own errors, so
  // nothing needs to be caught here.
  const confirm = async (question: TeamConfirmAction) => {
    if (question.type === 'remove') return remove(question.member)
    // archive answers false after telling why it failed, and the dialog then stays open for
    // another try.
    if (await actions.archive(question.agent)) setAsked(null)
  }
  // Together with data.isLoading this makes three states: the skeleton while loading, the failure
  // pane when neither agents nor members are known, and otherwise the roster. One of the two lists
  // is enough: if the members failed but the agents are there, the agents are shown with a retry
  // callout above them.
  const isShown = !data.isLoading && data.isAnybodyKnown
  // Holds the first error among agents, members, summary and teams, in that order. An empty text
  // stands for no failure, and both isOutdated and the callout below rely on that.
  const failure = data.error ? safeErrorMessage(data.error, t('common.loadingError')) : ''
  // What says so stands above everybody, perhaps out of sight.
  const isOutdated = isShown && failure !== ''
  // An effect event reads the current t and addNotification without making them dependencies, so a
  // new language or a new function doesn't repeat the notification.
  const tellFailure = useEffectEvent(() => addNotification({ type: 'error', message: t('common.loadingError') }))
  // Depends on the flag and not on the message. A further failure while the roster is already
  // outdated stays quiet; after a recovery the flag turns true anew and the next failure is told
  // again.
  useEffect(() => {
    if (isOutdated) tellFailure()
  }, [isOutdated])

  return (
    <div className="flex h-full min-h-0 flex-col">
      <ScreenHeader
        icon={<Users aria-hidden />}
        title={t('team.title')}
        detail={t('team.subtitle')}
        tabs={
          <Segments<Tab>
            label={t('team.title')}
            tabs={[
              {
                id: 'all',
                label: t('team.tabs.all'),
                count: isEverybodyKnown ? agents.length + people.length : undefined,
              },
              { id: 'agents', label: t('team.tabs.agents'), count: known.agents ? agents.length : undefined },
              { id: 'members', label: t('team.tabs.members'), count: known.members ? people.length : undefined },
            ]}
            current={tab}
            onChange={setTab}
          />
        }
      >
        {canManage && (
          <Tooltip text={t('agent.toolAccess.manageProfiles')} position="bottom">
            <ButtonLink variant="ghost" to={`/o/${orgSlug}/w/${wsSlug}/settings/tool-access`}>
              <ShieldCheck size={14} aria-hidden />
              <span className="@max-6xl:sr-only">{t('agent.toolAccess.manageProfiles')}</span>
            </ButtonLink>
          </Tooltip>
        )}
        <Button variant="secondary" onClick={() => panel.open({ kind: 'memory' })}>
          <Brain size={14} aria-hidden />
          {t('memory.review.openInbox')}
        </Button>
      </ScreenHeader>
      {isShown && (
        <Toolbar>
          <SearchField value={search} onChange={setSearch} label={t('team.search')} />
          {known.teams && (teams.length > 0 || canManage) && (
            <TeamFilterBar
              teams={teams}
              selectedTeamId={team?.id ?? null}
              onSelect={setTeamId}
              onCreateTeam={canManage ? () => panel.open({ kind: 'create-team' }) : undefined}
              onEditTeam={(id) => panel.open({ kind: 'team', id })}
            />
          )}
        </Toolbar>
      )}
      <ScrollArea place={isShown ? `team:${workspaceId} ${tab}` : ''}>
        {data.isLoading ? (
          <div className="p-4">
            <RosterSkeleton />
          </div>
        ) : !isShown ? (
          <PaneFailed description={failure} onRetry={data.retry} />
        ) : (
          <div className="grid gap-5 p-4">
            {failure && (
              <RetryCallout onRetry={data.retry} isRetrying={data.isRetrying}>
                {failure}
              </RetryCallout>
            )}
            {statsFailure && (
              <RetryCallout tone="warning" onRetry={undefined}>
                {safeErrorMessage(statsFailure, t('api.agents.fetchStatsFailed'))}
              </RetryCallout>
            )}
            {data.missionsError && (
              <RetryCallout tone="warning" onRetry={undefined}>
                {safeErrorMessage(data.missionsError, t('api.agents.fetchMissionsError'))}
              </RetryCallout>
            )}
            {data.summary && (
              <TeamStatsSummary
                summary={data.summary}
                memberCount={known.members ? people.length : undefined}
                showAiCosts={showAiCosts}
              />
            )}
            {tab !== 'members' && known.agents && (
              <RosterSection
                title={t('team.tabs.agents')}
                icon={<Bot aria-hidden />}
                hidesTitle={tab === 'agents'}
                items={listed.agents}
                idOf={({ id }) => id}
                rowHeight={152}
                isSearching={isSearching}
                emptyTitle={t('team.agents.empty')}
                addLabel={t('team.create.title')}
                onAdd={canManage ? () => panel.open({ kind: 'create-agent' }) : undefined}
              >
                {(agent, index) => (
                  <AgentRosterCard
                    {...place}
                    agent={agent}
                    index={index}
                    showAiCosts={showAiCosts}
                    isRunning={data.running.has(agent.userId)}
                    onOpen={() => panel.open({ kind: 'agent', id: agent.id })}
                    onMenu={(point) => setMenu({ type: 'agent', agent, point })}
                  />
                )}
              </RosterSection>
            )}
            {tab !== 'members' && canManage && !isSearching && (
              <ArchivedAgentsList {...place} onReactivated={actions.refresh} />
            )}
            {tab !== 'agents' && known.members && (
              <RosterSection
                title={t('team.tabs.members')}
                icon={<Users aria-hidden />}
                hidesTitle={tab === 'members'}
                items={listed.people}
                idOf={({ userId }) => userId}
                rowHeight={112}
                isSearching={isSearching}
                isBelow={tab === 'all' && listed.agents.length > AGENTS_IN_SIGHT}
                emptyTitle={t('team.members.empty')}
                addLabel={t('team.invite.title')}
                onAdd={canManage ? () => panel.open({ kind: 'invite-member' }) : undefined}
              >
                {(member, index) => (
                  <MemberRosterCard
                    member={member}
                    index={index}
                    onOpen={() => panel.open({ kind: 'member', id: member.userId })}
                    onMenu={(point) => setMenu({ type: 'member', member, point })}
                  />
                )}
              </RosterSection>
            )}
            {isEmptySearch && <PaneEmpty title={t('team.noResults')} description={t('team.noResultsHint')} />}
          </div>
        )}
      </ScrollArea>
      <TeamPanels
        {...place}
        panel={panel}
        data={data}
        canManage={canManage}
        onTeamDeleted={(id) => id === teamId && setTeamId(null)}
        onAgentCreated={() => {
          // The same two steps follow a duplicate or an archive: the agent list is read again, and
          // the change is announced to the roster, where agents have member entries of their own.
          actions.refresh()
          roster.announce()
        }}
      />
      <TeamContextMenu
        target={menu}
        canManage={canManage}
        mayRemove={mayChange}
        onClose={() => setMenu(null)}
        onOpenAgent={({ id }) => panel.open({ kind: 'agent', id })}
        onOpenMember={({ userId }) => panel.open({ kind: 'member', id: userId })}
        onDuplicateAgent={(agent) =>
          void actions.duplicate(agent).then((copy) => copy && panel.open({ kind: 'agent', id: copy.id }))
        }
        onToggleAgentStatus={(agent) => void actions.toggle(agent)}
        onArchiveAgent={(agent) => setAsked({ type: 'archive', agent })}
        onRemoveMember={(member) => setAsked({ type: 'remove', member })}
      />
      <ConfirmDialog
        isOpen={asked !== null}
        danger
        title={t(asked?.type === 'remove' ? 'team.memberDetail.remove' : 'team.context.archiveAgent')}
        message={
          asked?.type === 'remove'
            ? t('team.memberDetail.removeConfirm', { name: displayName(asked.member) })
            : t('team.context.archiveConfirm', { name: asked?.agent.name ?? '' })
        }
        confirmLabel={t(asked?.type === 'remove' ? 'team.memberDetail.confirmRemove' : 'team.context.archiveAgent')}
        onConfirm={() => asked && confirm(asked)}
        onCancel={() => setAsked(null)}
      />
    </div>
  )
}

/** What is open, typed or chosen here belongs to one workspace, and goes with it. */
export default function TeamPage() {
  const { currentOrg, currentWorkspace } = useOrgWorkspace()
  // Team is mounted only with both at hand, so its hooks can build their query keys and requests
  // from real slugs.
  if (!currentOrg || !currentWorkspace) return null
  const { id, slug } = currentWorkspace
  // The key is the id, not the slug: another workspace remounts Team and resets its tab, filter,
  // search, menu and question, while a changed slug alone would leave them as they are.
  return <Team key={id} orgSlug={currentOrg.slug} wsSlug={slug} workspaceId={id} />
}
