/*
 * Registers the documents feature: its tag sender, texts, meeting provider and two widgets. Sender
 * and widgets are imported only when their load is called; the provider comes along at once.
 */
import type { Feature } from '../../core/features.ts'
import { MeetingProvider } from './meeting/MeetingProvider.tsx'

const feature: Feature = {
  senders: [{ kind: 'document-tag', load: () => import('./view/send-tag.ts') }],
  texts: ['document-parts', 'editor'],
  providers: [MeetingProvider],
  widgets: [
    { id: 'project-documents', slot: 'projectDocuments', load: () => import('./explorer/ProjectDocuments.tsx') },
    { id: 'project-meeting', slot: 'projectMeeting', load: () => import('./meeting/ProjectMeeting.tsx') },
  ],
}
export default feature
