import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { updateProfile } from '../../../../api/account.ts'
import { getWorkspaceMemberProfile, type WorkspaceMember } from '../../../../api/workspaces.ts'
import { useAuth } from '../../../../contexts/auth.tsx'
import { useWorkspaceRoles } from '../../../../contexts/member-rights.ts'
import { safeErrorMessage } from '../../../../core/errors.ts'
import { useText } from '../../../../core/i18n.ts'
import { warnOnFailure } from '../../../../core/warnings.ts'
import { TextField } from '../../../../ui/fields/TextField.tsx'
import { useFormDraft } from '../../../../ui/forms/useFormDraft.ts'
import { Callout } from '../../../../ui/layout/Callout.tsx'
import { TabPanel } from '../../../../ui/layout/TabList.tsx'
import { Tabs } from '../../../../ui/layout/Tabs.tsx'
import { displayName } from '../../../../ui/people/assignees.ts'
import { UserAvatar } from '../../../../ui/people/UserAvatar.tsx'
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

const TABS = ['overview', 'activity', 'projects'] as const
const PANEL = 'member-detail-tab'

/** What somebody does here; one's own words can be changed. */
function AboutMember({ member, currentUserId, onUpdated }: MemberDetailProps) {
  const t = useText()
  const { refreshUser } = useAuth()
  const stored = { jobTitle: member.jobTitle ?? '', description: member.description ?? '' }
  /** What the cloud doesn't have yet. */
  const kept = useFormDraft<Partial<typeof stored>>(`own-words.${member.userId}`, {})
  const [typed, setTyped] = useState(kept.form)
  const [error, setError] = useState('')
  if (member.userId !== currentUserId)
    return (
      <>
        {stored.jobTitle && <p>{stored.jobTitle}</p>}
        {stored.description && <p className="leading-4.5 whitespace-pre-line text-muted">{stored.description}</p>}
      </>
    )

  const field = (name: keyof typeof stored, label: string) => ({
    'aria-label': label,
    placeholder: label,
    value: typed[name] ?? stored[name],
    onChange(value: string) {
      setTyped((before) => ({ ...before, [name]: value }))
      kept.change({ [name]: value })
    },
    async onLeave(value: string) {
      // The other one may still wait to be saved.
      if (value === stored[name]) return kept.change({ [name]: undefined })
      try {
        // What was typed a moment ago may not have come back yet.
        const jobTitle = name === 'jobTitle' ? value : (typed.jobTitle ?? stored.jobTitle) || undefined
        await updateProfile(undefined, jobTitle, undefined, name === 'description' ? value : typed.description)
        kept.forget()
        setError('')
        onUpdated()
        // The settings of the account show it too, and would save the old one.
        void refreshUser().catch(warnOnFailure('account refresh after a changed profile'))
      } catch (failure) {
        setError(safeErrorMessage(failure, t('common.error')))
      }
    },
  })
  const job = field('jobTitle', t('team.members.jobTitlePlaceholder'))
  const words = field('description', t('team.members.descriptionPlaceholder'))
  return (
    <div className="grid gap-2">
      <TextField {...job} onLeave={(value) => void job.onLeave(value)} />
      <TextField {...words} id="member-description" hasLines onLeave={(value) => void words.onLeave(value)} />
      {error && (
        <Callout tone="error" role="alert">
          {error}
        </Callout>
      )}
    </div>
  )
}

/** One member of the workspace: what they do, what they may, and where they take part. */
export function MemberDetailPanel(props: MemberDetailProps) {
  const t = useText()
  const { member, orgSlug, wsSlug } = props
  const { userId, email, isAgent } = member
  const [tab, setTab] = useState<(typeof TABS)[number]>('overview')
  const { data: profile, error } = useQuery({
    queryKey: ['member-profile', orgSlug, wsSlug, userId],
    refetchOnMount: 'always',
    queryFn: () => getWorkspaceMemberProfile(orgSlug, wsSlug, userId),
  })
  const { error: rolesError } = useWorkspaceRoles(orgSlug, wsSlug)
  const failure = error ?? rolesError
  const name = displayName(member)
  return (
    <div className="grid grid-cols-[minmax(0,1fr)] gap-4">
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
