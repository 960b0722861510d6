import type { Feature } from '../../core/features.ts'

const feature: Feature = {
  texts: ['document-parts', 'editor'],
  widgets: [
    { id: 'project-documents', slot: 'projectDocuments', load: () => import('./explorer/ProjectDocuments.tsx') },
  ],
}
export default feature
