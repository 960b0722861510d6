/*
 * Lets the page read, start and stop the mission sync; each call is answered with a snapshot.
 */
import type { Handlers } from '../../handlers.ts'
import type { MissionSyncService } from './mission-sync.ts'

export const missionHandlers = (missions: MissionSyncService) =>
  ({
    'missions.snapshot': () => missions.snapshot(),
    'missions.startSync': () => missions.start(),
    'missions.stopSync': () => missions.stop(),
  }) satisfies Handlers
