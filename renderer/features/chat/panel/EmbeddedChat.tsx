import { useOptionalAppChat } from '../../../contexts/app-chat.ts'
import { useOptionalOrgWorkspace } from '../../../contexts/org-workspace.tsx'
import { PELL } from '../logic/direct.ts'
import { AppShellChatPanel } from './AppShellChatPanel.tsx'

export interface EmbeddedChatProps {
  orgSlug: string
  wsSlug: string
  /** `dm` opens on the direct conversation with `target`, any other mode on the one that was open last. */
  mode: string
  /** The id of a user, or `pell`. */
  target?: string | undefined
  showChannels: boolean
  showMembers: boolean
}

/** The chat as a part of a screen, which gives it its size. */
export default function EmbeddedChat({ mode, target = PELL, showChannels, showMembers, ...place }: EmbeddedChatProps) {
  const name = useOptionalOrgWorkspace()?.currentWorkspace?.name
  const visible = useOptionalAppChat()?.visibleContext
  return (
    <AppShellChatPanel
      {...place}
      key={mode === 'dm' ? target : ''}
      dock={null}
      contextLabel=""
      workspaceName={name}
      visible={visible}
      dmTarget={mode === 'dm' ? target : undefined}
      showsChannels={showChannels}
      showsMembers={showMembers}
    />
  )
}
