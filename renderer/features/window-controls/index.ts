import type { Feature } from '../../core/features.ts'
import type {} from '../../shell/frame/places.ts'

const feature: Feature = {
  widgets: [{ id: 'window-controls', place: 'windowControls', load: () => import('./WindowControls.tsx') }],
}
export default feature
