import { lend } from '../../core/lend.ts'

export { CardAttentionPill } from '../../ui/cards/CardAttentionPill.tsx'
export type { CardSurroundings } from './tile/surroundings.ts'

export const CardMenu = lend('cards', async () => ({ default: (await import('./tile/CardMenu.tsx')).CardMenu }))
export const CardTile = lend('cards', () => import('./tile/CardTile.tsx'))
export const CardTileCopy = lend('cards', () => import('./tile/CardTileCopy.tsx'))
