/*
 * Hands InviteInstead to lend, with a dynamic import as its loader.
 */
import { lend } from '../../core/lend.ts'

export const InviteInstead = lend('settings', () => import('./members/InviteInstead.tsx'))
