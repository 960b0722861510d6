import type { Feature } from '../../core/features.ts'

const feature: Feature = {
  texts: ['cards'],
  widgets: [{ id: 'card-activity', slot: 'cardActivity', load: () => import('./feed/CardActivity.tsx') }],
}
export default feature
