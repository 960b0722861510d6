import { lend } from '../../core/lend.ts'

export { handOverWorkspace } from './setup/hand-over.ts'

/** Which coding-agent apps this computer has, and where they are: `desktop`, `onChanged`. */
export const LocalRunnerAppsTab = lend('desktop', () => import('./panel/apps/LocalRunnerAppsTab.tsx'))
