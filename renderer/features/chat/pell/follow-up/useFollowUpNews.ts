/*
 * Turns chat events and the reader's return to the window into follow-up change notices. A
 * proactive message names its subject, so only that subject's listeners and those of the whole
 * workspace are told; the other sources concern the whole workspace. Bursts are harmless, because
 * `notifyPellFollowUpChanged` gathers them.
 */
import { useEffect } from 'react'
import type { ChatMessage } from '../../../../api/chat.ts'
import { useChatRealtime } from '../../../../contexts/chat-link.ts'
import type { Chat } from '../../contract.ts'
import { fieldsIn, textIn } from '../../logic/open-object.ts'
import { notifyPellFollowUpChanged } from './changes.ts'

/** Passes on whatever may have changed a subject that Pell follows. */
export function useFollowUpNews({ place, rights }: Chat, workspaceId: string | undefined) {
  const { orgSlug, wsSlug } = place
  const tell = (initiativeId?: string) => notifyPellFollowUpChanged(place, initiativeId)
  const hear = ({ metadata }: ChatMessage) => {
    const { kind, initiativeId } = fieldsIn(metadata)
    // Where the metadata has no usable id, the notice goes to the whole workspace.
    if (kind === 'pell_proactive') tell(textIn(initiativeId))
  }
  // Support gets null in place of the workspace id.
  useChatRealtime(rights.isSupport ? null : workspaceId, '', {
    on: {
      'pell:follow-up.changed': (change: { workspaceId?: string }) => {
        if (change.workspaceId === workspaceId) tell()
      },
      'chat:message.created': hear,
      'chat:message.updated': hear,
      'chat:conversation.removed': () => tell(),
    },
    onMissed: () => tell(),
  })
  useEffect(() => {
    const look = () => {
      // `visibilitychange` also fires when the page is being hidden, which is no reason to read
      // again.
      if (!document.hidden) notifyPellFollowUpChanged({ orgSlug, wsSlug })
    }
    window.addEventListener('focus', look)
    document.addEventListener('visibilitychange', look)
    return () => {
      window.removeEventListener('focus', look)
      document.removeEventListener('visibilitychange', look)
    }
  }, [orgSlug, wsSlug])
}
