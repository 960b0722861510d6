/*
 * Declares the texts and the card widgets that this feature brings along. A widget's component is
 * imported when its `load` is called, not together with this module.
 */
import type { Feature } from '../../core/features.ts'

const feature: Feature = {
  texts: ['cards', 'document-parts', 'refining'],
  widgets: [
    { id: 'card-activity', slot: 'cardActivity', load: () => import('./feed/CardActivityFeed.tsx') },
    { id: 'card-attention', slot: 'cardAttention', load: () => import('./attention/CardAttentionPanel.tsx') },
    { id: 'card-structure', slot: 'cardStructure', load: () => import('./structuring/CardStructure.tsx') },
    { id: 'card-workflow', slot: 'cardWorkflow', load: () => import('./launch/CardWorkflowConfiguration.tsx') },
  ],
}
export default feature
