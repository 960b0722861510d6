import { lend } from '../../core/lend.ts'

/** One agent in a panel; it needs a panel stack around it. The registered panels `agent` and `agent-detail` show it too. */
export const AgentDetailPanel = lend('agents', () => import('./panel/AgentDetailPanel.tsx'))
/** The memory of a workspace or of one agent; it needs a panel stack around it. */
export const MemoryReviewPanel = lend('agents', () => import('./memory/MemoryReviewPanel.tsx'))
/** The teams of a person or of an agent's member. */
export const MemberTeamsSection = lend('agents', () => import('./teams/MemberTeamsSection.tsx'))
