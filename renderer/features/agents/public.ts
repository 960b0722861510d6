import { lend } from '../../core/lend.ts'

export { agentsKey } from './agent-record.ts'
/** Which models to recommend and which are new, for the administration and the settings. */
export * from './models/line-up.ts'

/** Makes an agent; it stands in a slide panel 720 wide, which shows the buttons that it hands over. */
export const CreateAgentPanel = lend('agents', () => import('./create/CreateAgentPanel.tsx'))
/** Asks which agent shall work on a mission of the cockpit. */
export const LaunchAgentModal = lend('agents', () => import('./launch/LaunchAgentModal.tsx'))
/** The agents of a workspace, for its settings. */
export const WorkspaceAgentsSection = lend('agents', () => import('./list/WorkspaceAgentsSection.tsx'))
/** One agent in a panel; it needs a panel stack around it. The registered panels `agent` and `agent-detail` show it too. */
export const AgentDetailPanel = lend('agents', () => import('./panel/AgentDetailPanel.tsx'))
/** The memory of a workspace or of one agent; it needs a panel stack around it. */
export const MemoryReviewPanel = lend('agents', () => import('./memory/MemoryReviewPanel.tsx'))
/** The teams of a person or of an agent's member. */
export const MemberTeamsSection = lend('agents', () => import('./teams/MemberTeamsSection.tsx'))
