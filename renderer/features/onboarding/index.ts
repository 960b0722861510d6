import type { Feature } from '../../core/features.ts'

const feature: Feature = {
  widgets: [{ id: 'onboarding', slot: 'onboarding', load: () => import('./OnboardingModal.tsx') }],
  texts: ['plugins'],
}
export default feature
