/*
 * Opens the memory review for the workspace that the person is in. The panel's header carries the
 * title, so the review is told to hide its own.
 */
import { useWorkspaceSlugs } from '../../../contexts/org-workspace.tsx'
import { usePermissions } from '../../../contexts/permissions.ts'
import { useText } from '../../../core/i18n.ts'
import { PanelHeader } from '../../../shell/panels/PanelHeader.tsx'
import MemoryReviewPanel from './MemoryReviewPanel.tsx'

/** The panel `memory-inbox`: all memory of the workspace. */
export default function MemoryInboxEntry() {
  const t = useText()
  const { orgSlug, wsSlug } = useWorkspaceSlugs()
  // Tidying up is offered to those who may manage the workspace's settings. No agent is passed to
  // the review, which makes the whole workspace its subject.
  const { can } = usePermissions()
  return (
    <>
      <PanelHeader title={t('memory.review.workspaceTitle')} />
      <MemoryReviewPanel
        orgSlug={orgSlug}
        wsSlug={wsSlug}
        canConsolidate={can('workspace.manage_settings')}
        hidesTitle
      />
    </>
  )
}
