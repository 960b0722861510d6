/*
 * Gives the panels of the home their changes to missions, to-dos, decisions and insights. Apart
 * from `addTodo`, they all go through `attempt`, which is set up with `refresh('mission')`. Where
 * the cloud answers with the changed record, `change` then puts it into the dashboard already
 * held, ahead of the next load. Deletions, assignees, agent runs and insights leave that copy
 * alone and show once it is read again.
 */
import { listAgentMissions, type MissionRun } from '../../../api/missions.ts'
import type { CockpitMission, PilotageDecision, PilotageTodo } from '../../../api/pilotage-records.ts'
import {
  addPilotageMissionAssignee,
  deletePilotageMission,
  deletePilotageTodo,
  executePilotageInsight,
  getPilotageDashboard,
  launchPilotageMissionAgent,
  removePilotageMissionAssignee,
} from '../../../api/pilotage.ts'
import { removeOnce } from '../../../ui/forms/change-once.ts'
import { makeOnce, type Attempt } from '../../../ui/forms/made-once.ts'
import { updateDecision, updateMission, updateTodo, useAttempt } from '../../cockpit/public.ts'
import { cockpitMaker } from '../create/made-once.ts'
import type { DashboardDataState } from './dashboard-data.ts'

interface Place {
  orgSlug: string
  wsSlug: string
}

/**
 * Swaps in the record with the same id and keeps the order, in a new array. A record whose id
 * isn't in the list is not added. `Record` is a type parameter here and hides TypeScript's own.
 */
const put = <Record extends { id: string }>(all: Record[], changed: Record) =>
  all.map((one) => (one.id === changed.id ? changed : one))

/**
 * What the panels of the home change. Each answer of the cloud shows at once; the reload that follows brings the rest.
 * All of them reject once the person has been told what went wrong.
 */
export function usePanelActions({ orgSlug, wsSlug }: Place, { change, refresh }: DashboardDataState) {
  // `mission` concerns the portfolio, the roadmaps and the supporting data besides the dashboard,
  // so changes to to-dos and decisions made here have those read again too.
  const attempt = useAttempt(() => refresh('mission'))
  const at = [orgSlug, wsSlug] as const
  return {
    async changeMission(id: string, changes: Partial<CockpitMission>) {
      // When this rejects, `change` is never reached and the held mission stays as it was.
      const mission = await attempt(updateMission(...at, id, changes), 'api.pilotage.updateMissionFailed')
      change((all) => ({ ...all, missions: put(all.missions, mission) }))
    },
    // The last argument reads the missions from the cloud anew, since the copy held here may still
    // contain one that is already gone.
    deleteMission: (id: string) =>
      attempt(
        removeOnce(
          id,
          () => deletePilotageMission(...at, id),
          async () => (await getPilotageDashboard(...at)).missions,
        ),
        'api.pilotage.deleteMissionFailed',
      ),
    addAssignee: (missionId: string, userId: string) =>
      attempt(
        addPilotageMissionAssignee(...at, missionId, { userId, role: 'contributor' }),
        'api.pilotage.addAssigneeFailed',
      ),
    removeAssignee: (missionId: string, userId: string) =>
      attempt(removePilotageMissionAssignee(...at, missionId, userId), 'api.pilotage.removeAssigneeFailed'),
    // The key holds the mission, the agent and the objective, so the same mission with another
    // agent or another objective is a run of its own.
    launchAgent: (mission: Pick<CockpitMission, 'id' | 'objective'>, agentUserId: string, objective: string) =>
      attempt(
        // A second run would do the same work again.
        makeOnce<Pick<MissionRun, 'id'> & Partial<MissionRun>>(
          ['run of a mission', ...at, mission.id, agentUserId, objective],
          async () => {
            // Launching yields only an id, while the list has whole runs. Hence the result type:
            // callers can count on `id`, and the rest may be absent.
            const { missionRunId: id } = await launchPilotageMissionAgent(...at, mission.id, { agentUserId, objective })
            return { id }
          },
          {
            list: () => listAgentMissions(...at, agentUserId),
            // Without one of its own it has the mission's.
            isIt: (run) => run.objective === (objective.trim() || mission.objective),
          },
        ),
        'api.pilotage.launchAgentFailed',
      ),
    /** Its line says what failed. */
    async addTodo(label: string, missionId: string, entry: Attempt) {
      const todo = await cockpitMaker(...at).todo({ label, missionId }, entry)
      // Takes out a to-do with the same id before adding the answer at the end, so one that is
      // already in the list doesn't stand there twice.
      change((all) => ({ ...all, todos: [...all.todos.filter(({ id }) => id !== todo.id), todo] }))
      // Asked for by hand, as nothing here goes through `attempt`.
      refresh('mission')
    },
    async changeTodo(id: string, changes: Partial<PilotageTodo>) {
      // `changes` may hold just a few fields, but the answer replaces the whole to-do in the list.
      const todo = await attempt(updateTodo(...at, id, changes), 'api.pilotage.updateTodoFailed')
      change((all) => ({ ...all, todos: put(all.todos, todo) }))
    },
    deleteTodo: (id: string) =>
      attempt(
        removeOnce(
          id,
          () => deletePilotageTodo(...at, id),
          async () => (await getPilotageDashboard(...at)).todos,
        ),
        'api.pilotage.deleteTodoFailed',
      ),
    async decide(id: string, status: PilotageDecision['status']) {
      const decision = await attempt(updateDecision(...at, id, { status }), 'api.pilotage.updateDecisionFailed')
      change((all) => ({ ...all, decisions: put(all.decisions, decision) }))
    },
    // The result goes to the caller untouched, and nothing is put into the held dashboard.
    actOnInsight: (id: string, actionType: string, payload: Record<string, unknown>) =>
      attempt(executePilotageInsight(...at, id, actionType, payload), 'api.pilotage.executeInsightFailed'),
  }
}

/** For controls that have nothing to take back: the person has been told already. */
export const quietly = (work: Promise<unknown>) => void work.catch(() => {})
