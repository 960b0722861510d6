import type { PilotageAgent } from '../../../../api/pilotage-records.ts'

/** Whether an agent is at work, ready, or switched off. */
export const fleetStatus = ({ isCurrentlyRunning, status }: PilotageAgent) =>
  isCurrentlyRunning ? 'active' : status === 'active' ? 'idle' : 'blocked'
