/*
 * Keeps the follow-up news running for the chat and draws the follow-up panel from the shared
 * persona state, which closing the panel writes back to.
 */
import { lazy, Suspense } from 'react'
import { usePresence } from '../../../ui/behaviour/presence.ts'
import type { ChatPartProps } from '../contract.ts'
import { useFollowUpNews } from './follow-up/useFollowUpNews.ts'
import { changePersona, usePersona } from './state.ts'

const PellFollowUpPanel = lazy(() => import('./follow-up/PellFollowUpPanel.tsx'))
const LEAVE_MS = 280

/** What Pell follows: hears the news of it, and shows the panel while it is open. */
export default function AboveMessages({ chat, conversation }: ChatPartProps) {
  const { isFollowUpOpen } = usePersona(chat)
  useFollowUpNews(chat, conversation?.workspaceId)
  // This return stands below the news hook, so news is heard while the panel is closed. The panel
  // gets `open` as false first and is removed only once its presence is 'absent'.
  if (usePresence(isFollowUpOpen, LEAVE_MS) === 'absent') return null
  return (
    <Suspense>
      <PellFollowUpPanel
        key={`${chat.accessKey} ${chat.place.orgSlug} ${chat.place.wsSlug}`}
        chat={chat}
        open={isFollowUpOpen}
        onClose={() => changePersona(chat, { isFollowUpOpen: false })}
      />
    </Suspense>
  )
}
