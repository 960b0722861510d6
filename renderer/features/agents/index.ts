/*
 * Registers the agents feature with the app: its texts, its screens by path and its panels by
 * type. The pages sit behind dynamic imports, so their code is loaded when load is called and not
 * with this list.
 */
import type { Feature } from '../../core/features.ts'

/** True in builds for development. */
declare const __QUILLON_DEVELOPMENT__: boolean

/**
 * The development flag is read as this object is built, so the build has to define it. When it is
 * false the spread adds nothing and the gallery path does not exist.
 */
const feature: Feature = {
  texts: ['missions', 'tool-access'],
  screens: [
    { path: 'ai-activity', load: () => import('./activity/AiActivityPage.tsx') },
    { path: 'settings/agents/:agentId', load: () => import('./page/AgentDetailPage.tsx') },
    { path: 'settings/skills', load: () => import('./skills/SkillsPage.tsx') },
    ...(__QUILLON_DEVELOPMENT__
      ? [{ path: 'gallery/agents', guard: 'workspace' as const, load: () => import('./panel/SamplePage.tsx') }]
      : []),
  ],
  panels: [
    {
      type: 'agent',
      // AgentEntry is a named export, so it is wrapped to look like a module with a default, as
      // the other loaders give. The same module serves 'agent-detail' with its own default.
      load: async () => ({ default: (await import('./panel/AgentDetailEntry.tsx')).AgentEntry }),
    },
    { type: 'agent-detail', load: () => import('./panel/AgentDetailEntry.tsx') },
    {
      type: 'agent-instructions',
      load: () => import('./instructions/AgentInstructionsEntry.tsx'),
      width: 840,
      isBare: true,
    },
    { type: 'agent-memory-detail', load: () => import('./memory/AgentMemoryDetailEntry.tsx') },
    { type: 'memory-inbox', load: () => import('./memory/MemoryInboxEntry.tsx') },
    { type: 'memory-review-detail', load: () => import('./memory/MemoryReviewDetailEntry.tsx'), isBare: true },
  ],
}
export default feature
