/*
 * Declares two widgets with their slots and a command that leads to the cockpit with
 * `setup=local`. Each widget's module is imported only when its `load` is called.
 */
import type { Feature } from '../../core/features.ts'

const feature: Feature = {
  widgets: [
    { id: 'onboarding', slot: 'onboarding', load: () => import('./OnboardingModal.tsx') },
    { id: 'local-setup', slot: 'localSetup', load: () => import('./local/LocalCodingSetupPanel.tsx') },
  ],
  commands: [
    {
      id: 'code-here',
      title: 'activation.title',
      to: 'cockpit?setup=local',
      words: 'codex claude cursor local agent computer ordinateur coding code',
      needs: 'ai.use',
    },
  ],
  texts: ['plugins'],
}
export default feature
