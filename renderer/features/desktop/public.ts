import { lend } from '../../core/lend.ts'

export { openThisComputer } from './open-panel.ts'
export { selectedModelValue } from './rules/selection.ts'
export { handOverWorkspace } from './setup/hand-over.ts'

/** For the one app that has an address and a key in place of a sign-in: `isOpen`, `busy`, `onClose`, `onSubmit`. */
export const AnythingLlmConnectModal = lend('desktop', () => import('./panel/AnythingLlmConnectModal.tsx'))

/** What is said of a mission on a computer, in the reader's language. */
export const RunnerSentence = lend('desktop', () => import('./RunnerSentence.tsx'))

/** No computer takes an agent's missions, and this one could: `onStarted`. */
export const MissionsOffNotice = lend('desktop', () => import('./setup/MissionsOffNotice.tsx'))

/** Which coding-agent apps this computer has, and where they are: `desktop`, `onChanged`. */
export const LocalRunnerAppsTab = lend('desktop', () => import('./panel/apps/LocalRunnerAppsTab.tsx'))
