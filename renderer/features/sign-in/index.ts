/*
 * Lists the screens of sign-in and consent; a page's module is imported only when its load is
 * called.
 */
import type { Feature } from '../../core/features.ts'
import { AUTH_PATHS } from './paths.ts'

const load = () => import('./AuthPages.tsx')

const feature: Feature = {
  screens: [
    ...AUTH_PATHS.map((path) => ({ path, load })),
    { path: '/oauth/authorize', load: () => import('./consent/McpOAuthAuthorizePage.tsx') },
  ],
}
export default feature
