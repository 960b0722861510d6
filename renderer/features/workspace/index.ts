import type { Feature } from '../../core/features.ts'

const feature: Feature = {
  screens: [{ path: '/', load: () => import('./RootResolver.tsx') }],
}
export default feature
