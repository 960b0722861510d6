/*
 * Looks up a member in the home's list and shows their details. An id that is not in the list
 * counts as gone only once the members are known; until then the panel shows loading, or the error
 * with a retry.
 */
import { usePanelStack } from '../../../../contexts/panel-stack.tsx'
import { PanelLoading } from '../../../../shell/panels/PanelLoading.tsx'
import { PaneFailed } from '../../../../ui/layout/PaneState.tsx'
import { useInHomePanels } from '../home-panels.ts'
import { RecordGone } from '../RecordGone.tsx'
import { MemberDetailPanel } from './MemberDetailPanel.tsx'

/** The member that a panel of the home names. */
export function MemberPanel({ userId }: { userId: string }) {
  const { orgSlug, wsSlug, members, areMembersKnown, membersError, ...home } = useInHomePanels()
  const { currentUserId, reloadMembers, refresh } = home
  const { removePanel } = usePanelStack()
  const member = members.find((one) => one.userId === userId)
  if (!member && areMembersKnown) return <RecordGone />
  if (!member)
    return membersError ? <PaneFailed description={membersError} onRetry={reloadMembers} /> : <PanelLoading />
  const reload = () => {
    void reloadMembers()
    refresh()
  }
  return (
    <MemberDetailPanel
      key={userId}
      member={member}
      orgSlug={orgSlug}
      wsSlug={wsSlug}
      currentUserId={currentUserId}
      onUpdated={reload}
      onRemoved={() => {
        // Goes before the reload: if the list came back without the member while the panel was
        // still open, it would turn into RecordGone.
        removePanel(userId)
        reload()
      }}
    />
  )
}
