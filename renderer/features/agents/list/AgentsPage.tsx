/*
 * Fills a whole screen with the agent list of the workspace that the current place names. Nothing
 * is drawn until both slugs are there.
 */
import { useWorkspaceSlugs } from '../../../contexts/org-workspace.tsx'
import { useText } from '../../../core/i18n.ts'
import { ScreenHeader } from '../../../ui/layout/ScreenHeader.tsx'
import WorkspaceAgentsSection from './WorkspaceAgentsSection.tsx'

/** The agents of a workspace by themselves, as long as its settings have no screen. */
export default function AgentsPage() {
  const t = useText()
  const { orgSlug, wsSlug } = useWorkspaceSlugs()
  // The hooks stand above this return because React needs the same hooks on each render. An empty
  // slug counts as missing. Further down, the `key` made of both slugs remounts the section when
  // the workspace changes, so an open creation panel does not carry over.
  if (!orgSlug || !wsSlug) return null
  return (
    <div className="flex h-full min-h-0 flex-col">
      <ScreenHeader title={t('agent.listTitle')} />
      <div className="relative min-h-0 flex-1 overflow-y-auto p-4">
        <div className="mx-auto max-w-4xl">
          <WorkspaceAgentsSection key={`${orgSlug}/${wsSlug}`} orgSlug={orgSlug} wsSlug={wsSlug} />
        </div>
      </div>
    </div>
  )
}
