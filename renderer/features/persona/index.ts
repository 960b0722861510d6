import type { Feature } from '../../core/features.ts'

/** True in builds for development: the packaged page has no gallery. */
declare const __QUILLON_DEVELOPMENT__: boolean

const feature: Feature = {
  widgets: [{ id: 'persona-scene', slot: 'persona', load: () => import('./PellFairyScene.tsx') }],
  ...(__QUILLON_DEVELOPMENT__ && {
    screens: [
      { path: '/gallery/persona', guard: 'public' as const, load: () => import('./practice/PracticePage.tsx') },
    ],
  }),
}
export default feature
