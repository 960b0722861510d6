/*
 * Registers the gallery's pages as lazily imported screens, with the text tables they need, or
 * registers nothing when the build flag is false.
 */
import type { Feature } from '../../core/features.ts'

/** True in builds for development: the packaged page has no gallery. */
declare const __QUILLON_DEVELOPMENT__: boolean

/**
 * The build must define this constant: it is only declared here.
 */
const feature: Feature = __QUILLON_DEVELOPMENT__
  ? {
      screens: [
        { path: '/gallery', guard: 'public', load: () => import('./GalleryPage.tsx') },
        { path: '/gallery/rows', guard: 'public', load: () => import('./RowsPage.tsx') },
        { path: '/gallery/text', guard: 'public', load: () => import('./TextPage.tsx') },
        { path: 'gallery/crash', guard: 'workspace', load: () => import('./CrashPage.tsx') },
      ],
      texts: ['document-parts', 'roadmap'],
    }
  : {}
export default feature
