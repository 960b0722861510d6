/*
 * Makes missions, decisions and to-dos for one workspace, giving `makeOnce` or `sendOnce` the
 * request, a fresh list of what exists and a test that recognises the record in it. Missions and
 * decisions are keyed by place and text, whereas a to-do relies on the `Attempt` its caller holds.
 */
import {
  createPilotageDecision,
  createPilotageMission,
  createPilotageTodo,
  getPilotageDashboard,
} from '../../../api/pilotage.ts'
import { makeOnce, sendOnce, type Attempt } from '../../../ui/forms/made-once.ts'

/** What people add to the cockpit, made once however often they try: only the answer may have got lost. */
export function cockpitMaker(orgSlug: string, wsSlug: string) {
  const at = [orgSlug, wsSlug] as const
  const dashboard = () => getPilotageDashboard(...at)
  return {
    mission: (objective: string) =>
      makeOnce(['cockpit-mission', ...at, objective], () => createPilotageMission(...at, { objective }), {
        list: async () => (await dashboard()).missions,
        isIt: (one) => one.objective === objective,
      }),
    decision: (title: string, impact: string) =>
      makeOnce(['cockpit-decision', ...at, title, impact], () => createPilotageDecision(...at, { title, impact }), {
        list: async () => (await dashboard()).decisions,
        isIt: (one) => one.title === title,
      }),
    // A listed to-do may have null for its mission, which counts as undefined here. The same label
    // under another mission is no match.
    todo: (todo: { label: string; missionId?: string }, attempt: Attempt) =>
      sendOnce(attempt, () => createPilotageTodo(...at, todo), {
        list: async () => (await dashboard()).todos,
        isIt: (one) => one.label === todo.label && (one.missionId ?? undefined) === todo.missionId,
      }),
  }
}
