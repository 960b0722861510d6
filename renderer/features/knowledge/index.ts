/*
 * Declares the two knowledge screens and their texts; each page is loaded through a dynamic
 * import.
 */
import type { Feature } from '../../core/features.ts'

const feature: Feature = {
  texts: ['document-parts', 'documents'],
  screens: [
    { path: 'knowledge', load: () => import('./KnowledgePage.tsx') },
    { path: 'projects/:id/documents', load: () => import('./DocumentsPage.tsx') },
  ],
}
export default feature
