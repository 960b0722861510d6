import type { PilotageAgent } from '../../../../api/pilotage.ts'

/** Whether an agent is at work, ready, or switched off. */
export const fleetStatus = ({ isCurrentlyRunning, status }: PilotageAgent) =>
  isCurrentlyRunning ? 'active' : status === 'active' ? 'idle' : 'blocked'
