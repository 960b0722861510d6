import type { Feature } from '../../core/features.ts'

// One screen: a draft gets its own address while the person writes.
const wizard = () => import('./framing/NewProjectWizardPage.tsx')

const feature: Feature = {
  screens: [
    { path: 'new-project', load: wizard },
    { path: 'new-project/:draftId', load: wizard },
  ],
  widgets: [
    { id: 'ai-wizard', slot: 'projectPlanner', load: () => import('./framing/ProjectAiWizard.tsx') },
    { id: 'create-project', slot: 'createProject', load: () => import('./dialog/CreateProjectModal.tsx') },
    { id: 'project-start', slot: 'projectStart', load: () => import('./board/ProjectOnboardingChooser.tsx') },
  ],
  texts: ['desktop', 'plugins', 'projects', 'refining', 'roadmap'],
}
export default feature
