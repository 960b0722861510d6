import type { PilotageDashboard } from '../../../api/pilotage-records.ts'
import {
  getPilotageDashboard,
  updatePilotageDecision,
  updatePilotageMission,
  updatePilotageTodo,
} from '../../../api/pilotage.ts'
import { patchOnce } from '../../../ui/forms/change-once.ts'

/** The activity tells the team of every call: after a lost answer one looks whether it was done, and sends nothing twice. */
const once =
  <Row extends { id: string }, Patch extends object>(
    update: (orgSlug: string, wsSlug: string, id: string, changes: Patch) => Promise<Row>,
    rowsOf: (all: PilotageDashboard) => readonly Row[],
  ) =>
  (orgSlug: string, wsSlug: string, id: string, changes: Patch) =>
    patchOnce(
      changes,
      (patch) => update(orgSlug, wsSlug, id, patch),
      async () => rowsOf(await getPilotageDashboard(orgSlug, wsSlug)).find((row) => row.id === id)!,
    )

export const updateMission = once(updatePilotageMission, ({ missions }) => missions)
export const updateTodo = once(updatePilotageTodo, ({ todos }) => todos)
export const updateDecision = once(updatePilotageDecision, ({ decisions }) => decisions)
