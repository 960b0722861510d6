import type { PilotageAgent } from '../../../../api/pilotage-records.ts'

/** Whether an agent is at work, ready, or switched off. */
export const agentFleetStatus = ({ isCurrentlyRunning, status }: PilotageAgent) =>
  isCurrentlyRunning ? 'active' : status === 'active' ? 'idle' : 'blocked'
