import type { Feature } from '../../core/features.ts'

const feature: Feature = {
  widgets: [
    { id: 'onboarding', slot: 'onboarding', load: () => import('./OnboardingModal.tsx') },
    { id: 'local-setup', slot: 'localSetup', load: () => import('./local/LocalCodingSetupPanel.tsx') },
  ],
  texts: ['plugins'],
}
export default feature
