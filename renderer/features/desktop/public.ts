import { lend } from '../../core/lend.ts'

export { handOverWorkspace } from './setup/hand-over.ts'

/** For the one app that has an address and a key in place of a sign-in: `isOpen`, `busy`, `onClose`, `onSubmit`. */
export const AnythingLlmConnectModal = lend('desktop', () => import('./panel/AnythingLlmConnectModal.tsx'))

/** Which coding-agent apps this computer has, and where they are: `desktop`, `onChanged`. */
export const LocalRunnerAppsTab = lend('desktop', () => import('./panel/apps/LocalRunnerAppsTab.tsx'))
