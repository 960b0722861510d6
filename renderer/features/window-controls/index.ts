/*
 * Offers the window's buttons to the `windowControls` slot, behind a lazy import.
 */
import type { Feature } from '../../core/features.ts'
import type {} from '../../shell/frame/slots.ts'

const feature: Feature = {
  widgets: [{ id: 'window-controls', slot: 'windowControls', load: () => import('./WindowControls.tsx') }],
}
export default feature
