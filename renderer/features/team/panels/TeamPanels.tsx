/*
 * Decides from the open panel what slides over the team page, and looks up the record it names in
 * the loaded data. Members, teams and the forms share one sliding panel; agents and the workspace
 * memory go to RecordPanels, which gets the same state. After a change, the callbacks reload the
 * list concerned, and new props bring the result back here.
 */
import { Suspense, useState, type ReactNode } from 'react'
import { useAuth } from '../../../contexts/auth.tsx'
import { useRosterChanges } from '../../../contexts/workspace-members.ts'
import { useText } from '../../../core/i18n.ts'
import { PanelLoading } from '../../../shell/panels/PanelLoading.tsx'
import { displayName } from '../../../ui/people/assignees.ts'
import { SlidePanel } from '../../../ui/SlidePanel.tsx'
import { CreateAgentPanel } from '../../agents/public.ts'
import { MemberDetailPanel } from '../../dashboard/public.ts'
import type { TeamData } from '../data/team-data.ts'
import type { TeamPanel } from '../data/use-panel.ts'
import { CreateTeamForm } from '../teams/CreateTeamForm.tsx'
import { TeamDetailPanel } from '../teams/TeamDetailPanel.tsx'
import { InviteToWorkspacePanel } from './InviteToWorkspacePanel.tsx'
import { RecordPanels } from './RecordPanels.tsx'

/**
 * The owner of the page keeps the panel state and the data. The two callbacks tell it about a
 * deleted team and a new agent.
 */
interface Props {
  orgSlug: string
  wsSlug: string
  panel: TeamPanel
  data: TeamData
  canManage: boolean
  onTeamDeleted(teamId: string): void
  onAgentCreated(): void
}

/** Everything that slides over the team. */
export function TeamPanels({ orgSlug, wsSlug, panel: opened, data, canManage, ...on }: Props) {
  const t = useText()
  const { user } = useAuth()
  const place = { orgSlug, wsSlug }
  // Its announce is called after people are changed, removed or invited, since others also show
  // the roster.
  const roster = useRosterChanges(orgSlug, wsSlug)
  // The buttons of the create-agent form: the form hands them up, and they are drawn in the frame
  // of the panel, outside its scrolling content.
  const [footer, setFooter] = useState<ReactNode>(null)
  const { open, close } = opened
  /** While it slides away it shows what it last showed. */
  const [last, setLast] = useState(opened.panel)
  // Set while rendering, which React allows for a component's own state: it renders again at once,
  // before the old content is painted. The comparison by kind and id ends this after one round;
  // without it the rendering would not stop.
  if (opened.panel && (opened.panel.kind !== last?.kind || opened.panel.id !== last.id)) setLast(opened.panel)
  // After closing, opened.panel is null and the last one stands in for it. Whether the panel is
  // open is therefore read from opened.panel below, not from this.
  const panel = opened.panel ?? last
  const member = panel?.kind === 'member' ? data.members.find(({ userId }) => userId === panel.id) : undefined
  const team = panel?.kind === 'team' ? data.teams.find(({ id }) => id === panel.id) : undefined

  /** What is open, with its title; nothing for a record that isn't loaded yet. */
  const content = ((): [title: string, content: ReactNode] | null => {
    // The key is the user id, so a switch to another member mounts the panel afresh and no state
    // of the former one stays behind.
    if (member)
      return [
        displayName(member),
        <MemberDetailPanel
          key={member.userId}
          {...place}
          member={member}
          currentUserId={user?.id}
          onUpdated={roster.announce}
          onRemoved={() => {
            close()
            roster.announce()
          }}
        />,
      ]
    if (team)
      return [
        team.name,
        <TeamDetailPanel
          key={team.id}
          {...place}
          team={team}
          canManage={canManage}
          workspaceMembers={data.members}
          onUpdated={data.reloadTeams}
          onDeleted={() => {
            // The page hears of it first, while the id still means something to it; then the panel
            // closes, and the list is loaded without being waited for.
            on.onTeamDeleted(team.id)
            close()
            void data.reloadTeams()
          }}
        />,
      ]
    // A new team leads straight to its own panel: open replaces the form, and the content appears
    // once the reloaded teams include the id.
    if (panel?.kind === 'create-team')
      return [
        t('team.teams.create'),
        <CreateTeamForm
          key="create-team"
          {...place}
          onMade={data.reloadTeams}
          onCreated={(id) => open({ kind: 'team', id })}
        />,
      ]
    if (panel?.kind === 'create-agent')
      return [
        t('team.create.title'),
        <CreateAgentPanel
          key="create-agent"
          {...place}
          canManage={canManage}
          onFooterChange={setFooter}
          onCreated={on.onAgentCreated}
        />,
      ]
    if (panel?.kind === 'invite-member')
      return [
        t('team.invite.title'),
        <InviteToWorkspacePanel
          key="invite-member"
          {...place}
          existingMembers={data.members}
          onInvited={roster.announce}
        />,
      ]
    // Reached for agents and the memory, which RecordPanels draws, and for an id not found in the
    // lists. The sliding panel then stays shut.
    return null
  })()
  return (
    <>
      <SlidePanel
        open={opened.panel !== null && content !== null}
        width={panel?.kind === 'create-agent' ? 720 : 560}
        title={content?.[0] ?? ''}
        footer={panel?.kind === 'create-agent' ? footer : undefined}
        onClose={() => {
          // The footer is state of this component, so it would outlive the form that made it.
          setFooter(null)
          close()
        }}
      >
        <Suspense fallback={<PanelLoading />}>{content?.[1]}</Suspense>
      </SlidePanel>
      <RecordPanels panel={opened} agents={data.agents} />
    </>
  )
}
