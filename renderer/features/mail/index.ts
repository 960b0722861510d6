import type { Feature } from '../../core/features.ts'

const feature: Feature = {
  widgets: [{ id: 'project-mail', slot: 'projectMessages', load: () => import('./ProjectMessagesView.tsx') }],
}
export default feature
