/*
 * Registers the project settings with the app. Senders and widgets are given as dynamic imports,
 * so this registration by itself pulls in none of their code.
 */
import type { Feature } from '../../core/features.ts'

const feature: Feature = {
  senders: [
    { kind: 'new-column', load: () => import('./columns/send-column.ts') },
    { kind: 'new-label', load: () => import('./labels/send-label.ts') },
  ],
  texts: ['agents', 'cards', 'dashboard', 'pipelines', 'projects'],
  widgets: [
    { id: 'project-mindmap', slot: 'projectMindmap', load: () => import('./mindmap/MindmapView.tsx') },
    { id: 'project-settings', slot: 'projectSettings', load: () => import('./ProjectSettingsPanelStack.tsx') },
  ],
}
export default feature
