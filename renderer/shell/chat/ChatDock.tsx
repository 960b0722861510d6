import { useOptionalAppChat } from '../../contexts/app-chat.ts'
import { useText } from '../../core/i18n.ts'
import { useFramePlace } from '../frame/frame-place.ts'
import { Slot } from '../Slot.tsx'
import { useProjectList } from '../projects/project-list.ts'

/** The workspace's chat, while it is open. */
export function ChatDock({ isNarrow }: { isNarrow: boolean }) {
  const t = useText()
  const chat = useOptionalAppChat()
  const { orgSlug, wsSlug, wsName, projectId } = useFramePlace()
  const { projects } = useProjectList()
  if (!chat?.open) return null
  const project = projects.find(({ id }) => id === projectId)
  return (
    <Slot
      name="chat"
      effectivePosition={isNarrow ? 'bottom' : chat.preferredPosition}
      forcedBottom={isNarrow}
      fullscreen={chat.fullscreen}
      contextLabel={project?.name ?? wsName ?? t('appChat.workspaceFallback')}
      orgSlug={orgSlug}
      wsSlug={wsSlug}
      workspaceName={wsName}
      currentProjectId={projectId}
      currentProjectName={project?.name}
    />
  )
}
