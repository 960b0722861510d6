import type { Feature } from '../../core/features.ts'

const load = () => import('./DashboardPage.tsx')

const feature: Feature = {
  screens: [
    { path: '', load },
    { path: 'cockpit', load },
    { path: 'dashboard', load },
  ],
  texts: ['agents', 'cockpit', 'document-parts', 'missions'],
}
export default feature
