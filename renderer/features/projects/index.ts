import type { Feature } from '../../core/features.ts'

/** Most projects open at a board: its code loads beside their records, not after them. */
async function loadPage() {
  const [page, { preloadBoard }] = await Promise.all([import('./ProjectPage.tsx'), import('./layout/BoardContent.tsx')])
  void preloadBoard()
  return page
}

const feature: Feature = {
  screens: [{ path: 'projects/:id', load: loadPage }],
  senders: [
    { kind: 'list-card', load: () => import('./data/send-card.ts') },
    { kind: 'new-card', load: () => import('./data/send-card.ts') },
    { kind: 'new-status', load: () => import('./data/send-column.ts') },
  ],
  texts: ['cards'],
}
export default feature
