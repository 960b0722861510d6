/*
 * Frames the tool access editor, set to manage profiles, as a page of its own with a link back to
 * the agents part of the workspace settings. The workspace comes from useWorkspaceSlugs and the
 * right to edit from the permissions.
 */
import { ArrowLeft, ShieldCheck } from 'lucide-react'
import { usePermissions } from '../../contexts/permissions.ts'
import { useWorkspaceSlugs } from '../../contexts/org-workspace.tsx'
import { useText } from '../../core/i18n.ts'
import { ButtonLink } from '../../ui/ButtonLink.tsx'
import { ScreenHeader } from '../../ui/layout/ScreenHeader.tsx'
import { ToolAccessEditor } from './editor/ToolAccessEditor.tsx'

/** The rules that agents of the workspace share. */
export default function ToolAccessProfilesPage() {
  const t = useText()
  const { orgSlug, wsSlug } = useWorkspaceSlugs()
  const { can } = usePermissions()
  // Only the lower part scrolls, so the header stays in view; min-h-0 lets that part become
  // smaller than its content instead of stretching the column. The editor's key joins org and
  // workspace, so going to another workspace mounts a new editor with none of the former one's
  // state.
  return (
    <div className="flex h-full min-h-0 flex-col">
      <ScreenHeader
        icon={<ShieldCheck aria-hidden />}
        title={t('agent.toolAccess.profilesTitle')}
        detail={t('agent.toolAccess.profilesPageHint')}
      >
        <ButtonLink variant="ghost" to={`/o/${orgSlug}/w/${wsSlug}/settings#agents`}>
          <ArrowLeft size={14} aria-hidden />
          {t('agent.toolAccess.backToAgents')}
        </ButtonLink>
      </ScreenHeader>
      <div className="relative min-h-0 flex-1 overflow-y-auto">
        <div className="mx-auto max-w-400 p-4">
          <ToolAccessEditor
            key={`${orgSlug}/${wsSlug}`}
            orgSlug={orgSlug}
            wsSlug={wsSlug}
            canManage={can('workspace.manage_members')}
            presentation="page"
            profileManager
          />
        </div>
      </div>
    </div>
  )
}
