import type { Feature } from '../../core/features.ts'

const feature: Feature = {
  texts: ['cards', 'document-parts'],
  widgets: [
    { id: 'card-activity', slot: 'cardActivity', load: () => import('./feed/CardActivity.tsx') },
    { id: 'card-attention', slot: 'cardAttention', load: () => import('./attention/CardAttentionPanel.tsx') },
  ],
}
export default feature
