/*
 * Registers the feedback screens and the composer's widget, loaded on demand; both paths share one
 * page, with or without an id.
 */
import type { Feature } from '../../core/features.ts'

const page = () => import('./FeedbackPage.tsx')

const feature: Feature = {
  screens: [
    { path: '/feedback', load: page },
    { path: '/feedback/:id', load: page },
  ],
  widgets: [
    { id: 'feedback-composer', slot: 'feedbackComposer', load: () => import('./composer/FeedbackComposer.tsx') },
  ],
}
export default feature
