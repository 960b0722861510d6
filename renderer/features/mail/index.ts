import type { Feature } from '../../core/features.ts'
import { SendsProvider } from './sends/SendsProvider.tsx'

const feature: Feature = {
  providers: [SendsProvider],
  widgets: [{ id: 'project-mail', slot: 'projectMessages', load: () => import('./ProjectMessagesView.tsx') }],
}
export default feature
