/*
 * Registers the card feature; senders and the detail widget sit behind dynamic imports, so
 * registering them does not load them.
 */
import type { Feature } from '../../core/features.ts'

const feature: Feature = {
  senders: [
    { kind: 'card-comment', load: () => import('./data/send-comment.ts') },
    { kind: 'new-subtask', load: () => import('./data/send-subtask.ts') },
  ],
  texts: ['document-parts', 'editor', 'roadmap'],
  widgets: [{ id: 'card-detail', slot: 'projectCard', load: () => import('./detail/ProjectCard.tsx') }],
}
export default feature
