import type { Feature } from '../../core/features.ts'

const feature: Feature = {
  screens: [],
  widgets: [
    { id: 'create-project', slot: 'createProject', load: () => import('./dialog/CreateProjectModal.tsx') },
    { id: 'project-start', slot: 'projectStart', load: () => import('./board/ProjectOnboardingChooser.tsx') },
  ],
  texts: ['plugins', 'projects'],
}
export default feature
