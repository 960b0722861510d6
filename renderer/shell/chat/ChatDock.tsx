import { useLayoutEffect } from 'react'
import { useOptionalAppChat } from '../../contexts/app-chat.ts'
import { useOptionalPermissions } from '../../contexts/permissions.ts'
import { useText } from '../../core/i18n.ts'
import { expectField } from '../../ui/behaviour/expect-field.ts'
import { useFramePlace } from '../frame/frame-place.ts'
import { Slot } from '../Slot.tsx'
import { useProjectList } from '../projects/project-list.ts'

/** The frame is built anew with each workspace: what was asked for once asks for no more words. */
let answered = 0

/** The workspace's chat, while it is open. */
export function ChatDock({ isNarrow }: { isNarrow: boolean }) {
  const t = useText()
  const chat = useOptionalAppChat()
  const { orgSlug, wsSlug, wsName, projectId } = useFramePlace()
  const { projects } = useProjectList()
  const canWrite = useOptionalPermissions().can('chat.write')
  const timesAsked = chat?.focusRequestId ?? 0
  // Before the chat takes the focus, if it is there already.
  useLayoutEffect(() => {
    // Whoever may only read gets no field, and keeps the keys.
    if (timesAsked > answered && canWrite) expectField()
    answered = Math.max(answered, timesAsked)
  }, [timesAsked, canWrite])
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
