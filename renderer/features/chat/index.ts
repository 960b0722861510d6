/*
 * Describes the chat as a feature: one provider, and a docked panel imported only when `load`
 * runs.
 */
import { AppChatProvider } from '../../contexts/app-chat-provider.tsx'
import type { Feature } from '../../core/features.ts'

const feature: Feature = {
  providers: [AppChatProvider],
  widgets: [{ id: 'chat', slot: 'chat', load: () => import('./panel/DockedChat.tsx') }],
}
export default feature
