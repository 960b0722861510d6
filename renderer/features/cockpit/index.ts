import type { Feature } from '../../core/features.ts'

const feature: Feature = {
  widgets: [{ id: 'project-cockpit', slot: 'projectCockpit', load: () => import('./project/ProjectCockpit.tsx') }],
  texts: ['agents', 'dashboard'],
}
export default feature
