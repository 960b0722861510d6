/*
 * Shows one workspace member under a header with three tabs, of which only the current one is
 * rendered. A single profile query feeds the tabs: the overview gets the whole profile, the other
 * two get its recentActivity and its projects. If the profile or the roles cannot be loaded, one
 * callout above the tabs says so and the tabs stay in place. The props are passed on whole, so
 * that a change made in the overview can be reported through onUpdated or onRemoved.
 */
import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { getWorkspaceMemberProfile, type WorkspaceMember } from '../../../../api/workspaces.ts'
import { useWorkspaceRoles } from '../../../../contexts/member-rights.ts'
import { safeErrorMessage } from '../../../../core/errors.ts'
import { useText } from '../../../../core/i18n.ts'
import { Callout } from '../../../../ui/layout/Callout.tsx'
import { TabPanel } from '../../../../ui/layout/TabList.tsx'
import { Tabs } from '../../../../ui/layout/Tabs.tsx'
import { displayName } from '../../../../ui/people/assignees.ts'
import { UserAvatar } from '../../../../ui/people/UserAvatar.tsx'
import { AboutMember } from './AboutMember.tsx'
import { MemberActivityTab } from './MemberActivityTab.tsx'
import { MemberOverviewTab } from './MemberOverviewTab.tsx'
import { MemberProjectsTab } from './MemberProjectsTab.tsx'

export interface MemberDetailProps {
  member: WorkspaceMember
  orgSlug: string
  wsSlug: string
  currentUserId: string | undefined
  onUpdated(): void
  onRemoved(): void
  /** What the screen takes them out of, in place of the workspace: null where they stay. */
  removal?: { label: string; question: string; remove(): Promise<unknown> } | null
}

/**
 * Each id is also the last part of a label key, so another tab needs a text under
 * team.memberDetail.tabs as well as a branch inside the TabPanel.
 */
const TABS = ['overview', 'activity', 'projects'] as const
const PANEL = 'member-detail-tab'

/** One member of the workspace: what they do, what they may, and where they take part. */
export function MemberDetailPanel(props: MemberDetailProps) {
  const t = useText()
  const { member, orgSlug, wsSlug } = props
  const { userId, email, isAgent } = member
  const [tab, setTab] = useState<(typeof TABS)[number]>('overview')
  // The key holds all three arguments of the call, so that two members or two workspaces never
  // share a cache entry. With 'always', a cached profile is shown at once and still fetched again
  // on opening, even if it counts as fresh.
  const { data: profile, error } = useQuery({
    queryKey: ['member-profile', orgSlug, wsSlug, userId],
    refetchOnMount: 'always',
    queryFn: () => getWorkspaceMemberProfile(orgSlug, wsSlug, userId),
  })
  const { error: rolesError } = useWorkspaceRoles(orgSlug, wsSlug)
  // The profile's error wins when both fail. Only that one reaches the overview as isFailed, so a
  // failure of the roles alone leaves the figures standing.
  const failure = error ?? rolesError
  const name = displayName(member)
  return (
    <div className="grid gap-4">
      <div className="flex items-center gap-3">
        <UserAvatar name={name} email={email} seed={userId} isAgent={isAgent} size="xl" />
        <div className="min-w-0">
          <p className="truncate text-md leading-5 font-semibold">{name}</p>
          {!isAgent && <p className="truncate text-muted select-text">{email}</p>}
        </div>
      </div>
      <AboutMember {...props} />
      {failure && (
        <Callout tone="error" role="alert">
          {safeErrorMessage(failure, t('common.loadingError'))}
        </Callout>
      )}
      <Tabs
        className="px-0"
        label={name}
        tabs={TABS.map((id) => ({ id, label: t(`team.memberDetail.tabs.${id}`) }))}
        current={tab}
        onChange={setTab}
        panelId={PANEL}
      />
      <TabPanel id={PANEL} current={tab}>
        {tab === 'overview' && <MemberOverviewTab {...props} profile={profile} isFailed={error !== null} />}
        {tab === 'activity' && <MemberActivityTab {...props} first={profile?.recentActivity} />}
        {tab === 'projects' && <MemberProjectsTab projects={profile?.projects} />}
      </TabPanel>
    </div>
  )
}
