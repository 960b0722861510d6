/*
 * Starts an agent's run on a card, follows it and cancels it, and keeps a small state of it for
 * the page. `run` launches, and `follow` turns each event into that state and a patch of the
 * person's task; `take` lets the card's own record overrule the state when it changes. The
 * controller in `following` belongs to the latest start: once it is aborted, by a cancel or a
 * sign-out, answers that come later are dropped. Missions live in a map by card id, so whoever
 * asks for the same card shares one run.
 */
import type { Card } from '../../../api/cards.ts'
import {
  cancelAgentMission,
  getAgentMissionDetail,
  launchCardMission,
  listAgentMissions,
  type CardMissionOptions,
} from '../../../api/missions.ts'
import { reconnectMissionProgress } from '../../../api/progress-streams.ts'
import type { AiTask, AiTaskLogEntry } from '../../../contexts/ai-tasks/task.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import type { StreamEvent } from '../../../core/event-streams.ts'
import { text } from '../../../core/i18n.ts'
import { lookBriefly } from '../../../core/pause.ts'
import { registerSignOutReset } from '../../../core/sign-out.ts'
import { createStore } from '../../../core/store.ts'
import type { TextKey } from '../../../core/texts.ts'
import type { NewToast } from '../../../core/toasts.ts'
import { cancelledTask, isTerminalCardMissionEvent, taskAfterEvent, taskOfRun } from './mission-task.ts'

export interface CardMissionState {
  status: 'queued' | 'running' | null
  /**
   * Outlives the status: after a run has ended the status is null and the runId still stands. A
   * cancel clears both.
   */
  runId: string | null
  /** Nobody knows yet which run it will be: there is nothing to cancel. */
  isStarting?: true
}

interface Surroundings {
  orgSlug: string
  wsSlug: string
  registerTask(task: AiTask): void
  updateTask(id: string, patch: Partial<AiTask>): void
  tell(toast: NewToast): void
}

const LABEL_LENGTH = 40
const SETTLED_MS = 3000
const taskIdOf = (runId: string) => `mission-${runId}`

/**
 * A status other than queued or running becomes null, but the runId is taken as it is.
 */
const stateOf = ({ activeMissionStatus: status, activeMissionRunId: runId }: Card): CardMissionState => ({
  status: status === 'queued' || status === 'running' ? status : null,
  runId,
})

/** The mission of one card. It is followed wherever the person goes. */
function createCardMission(first: Card) {
  const state = createStore(stateOf(first))
  // What the card said last, kept apart from `state`, which the events move ahead of it.
  let known = stateOf(first)
  /** Ends the reading of a run that was cancelled: nothing that comes late counts. */
  let following = new AbortController()

  // Reads until a closing event, an abort or the end of the stream. `given` is null for the stream
  // of the launch itself, where `mission_created` first tells the runId. The parameter `known` is
  // the number of events read earlier, and hides the card's state of the same name outside.
  async function follow(
    events: AsyncGenerator<StreamEvent>,
    begin: (runId: string, phase?: TextKey) => void,
    { orgSlug, wsSlug, updateTask }: Pick<Surroundings, 'orgSlug' | 'wsSlug' | 'updateTask'>,
    { signal }: AbortController,
    given: string | null,
    known = 0,
  ): Promise<void> {
    const place = { orgSlug, wsSlug }
    const logs: AiTaskLogEntry[] = []
    let [index, runId] = [known, given]
    let position = known
    try {
      for await (const event of events) {
        if (signal.aborted) return
        position++
        // `position` counts every event, `index` leaves out `mission_created`. After that event
        // and four more, `position` is 5 and `index` is 4; a reconnect goes on from `index`.
        if (event.event !== 'mission_created') index++
        if (event.event === 'mission_created') {
          // A missing or empty id becomes null, and events are then passed over until an id is
          // known.
          runId = String((event.data as { missionRunId?: string } | null)?.missionRunId ?? '') || null
          if (runId) begin(runId)
        } else if (runId) {
          const isOver = isTerminalCardMissionEvent(event.event)
          state.set({ status: isOver ? null : 'running', runId })
          updateTask(taskIdOf(runId), taskAfterEvent(event, index, logs, place, position))
          if (isOver) return
        }
      }
    } catch (error) {
      // Without a runId the start itself has failed, which the catch in `run` deals with. With
      // one, only the stream broke, and the steps below ask how the run stands.
      if (!runId) throw error
    }
    if (!runId || signal.aborted) return
    // The answer to the start broke off: the run itself may go on.
    if (!given) {
      const rest = reconnectMissionProgress(orgSlug, wsSlug, runId, index, signal)
      // Now `given` is set, so this happens once at most: if the second stream breaks off too, the
      // run's detail is asked for instead.
      return follow(rest, begin, { orgSlug, wsSlug, updateTask }, following, runId, index)
    }
    const run = await getAgentMissionDetail(orgSlug, wsSlug, runId, { signal }).catch(() => null)
    if (signal.aborted) return
    const patch = run ? taskOfRun(run, place) : { phase: text('aiTasks.phaseReconnecting') }
    // A patch without a status, like the one for a detail that could not be read, leaves the
    // card's state as it was.
    if (patch.status) state.set({ status: null, runId })
    // `patch` comes last, so its own fields win over the index and logs gathered here. The maximum
    // keeps `eventIndex` from falling behind what was already read.
    updateTask(taskIdOf(runId), { eventIndex: Math.max(index, run?.progress?.length ?? 0), logs, ...patch })
  }

  return {
    state,
    /** What the cloud says of the card counts as soon as it changes. */
    take(card: Card) {
      const next = stateOf(card)
      // Compared with what the card said before, not with `state`: an unchanged card that is
      // handed in again must not undo what the events have told since.
      if (next.status === known.status && next.runId === known.runId) return
      known = next
      state.set(next)
    },

    /** Starts the agent, and follows it to its end. Tells of a failure itself. */
    async run(card: Card, options: CardMissionOptions, around: Surroundings) {
      const { orgSlug, wsSlug, registerTask, tell } = around
      const begin = (runId: string, phase?: TextKey) => {
        // Keeps the status, so a queued run stays queued while its task is registered.
        state.set(({ status }) => ({ status, runId }))
        registerTask({
          id: taskIdOf(runId),
          type: 'mission',
          label: text('aiTasks.missionLabel', { title: (card.title ?? '').slice(0, LABEL_LENGTH) }),
          subjectTitle: card.title,
          status: 'running',
          progress: 0,
          orgSlug,
          wsSlug,
          entityId: runId,
          eventIndex: 0,
          logs: [],
          ...(phase && { phase: text(phase) }),
        })
      }
      // An aborted controller stays aborted, so each start needs a new one.
      following = new AbortController()
      const { signal } = following
      // Has to be read before the launch: it tells an older run of this card from one that the
      // launch began although its answer failed.
      const before = [state.get().runId, known.runId]
      const followFrom = (runId: string, phase: TextKey) => {
        begin(runId, phase)
        const events = reconnectMissionProgress(orgSlug, wsSlug, runId, 0, following.signal)
        // Not awaited: `run` resolves here while the events are still being read. Only the stream
        // of a followed start is awaited to its end.
        void follow(events, begin, around, following, runId)
      }
      // The old runId stays until the new one is known. The next `set` writes a whole new state,
      // and `isStarting` is gone with it.
      state.set(({ runId }) => ({ status: 'running', runId, isStarting: true }))
      try {
        const start = await launchCardMission(orgSlug, wsSlug, card.id, card.projectId, options)
        if (signal.aborted) return
        if (start.kind === 'followed') {
          await follow(start.events, begin, around, following, null)
          // Events that broke off say nothing of the run: what the card says does.
          return state.set(({ status, runId }) => ({ status: status && known.status, runId }))
        }
        const { isQueued, missionRunId: runId } = start
        state.set({ status: isQueued ? 'queued' : 'running', runId })
        // Said of a run that its computer refuses or begins within a moment, it would be untrue, and cover why.
        setTimeout(() => {
          const now = state.get()
          // Nothing is said of a run that was cancelled, replaced or is over after the 3000 ms,
          // nor that a run is queued when it has begun by then.
          if (signal.aborted || now.runId !== runId || !now.status || (isQueued && now.status !== 'queued')) return
          const message = text(isQueued ? 'aiTasks.missionQueued' : 'aiTasks.missionPipelineRunning')
          tell({ type: 'info', message, ...(runId && { about: taskIdOf(runId) }) })
        }, SETTLED_MS)
        if (runId) followFrom(runId, isQueued ? 'agent.inQueue' : 'aiTasks.missionPipelineRunning')
      } catch (error) {
        const active = await lookBriefly(listAgentMissions(orgSlug, wsSlug, undefined, { activeOnly: true }))
        if (signal.aborted) return
        // If the list could not be had, nothing is found and the start counts as failed.
        const begun = active?.find((run) => (run.card?.id ?? run.cardId) === card.id && !before.includes(run.id))
        // Only the answer to the start got lost.
        if (begun) {
          state.set({ status: begun.status === 'queued' ? 'queued' : 'running', runId: begun.id })
          return followFrom(begun.id, begun.status === 'queued' ? 'agent.inQueue' : 'aiTasks.phasePlanning')
        }
        // It may be refused because somebody else has started the agent.
        state.set(({ runId }) => ({ status: known.status, runId: known.runId ?? runId }))
        tell({ type: 'error', message: safeErrorMessage(error, text('aiTasks.missionFailed')) })
      }
    },

    async cancel({ orgSlug, wsSlug, updateTask, tell }: Surroundings) {
      const { runId } = state.get()
      if (!runId) return
      try {
        // The cloud goes first: when it refuses, the state stays and the run is still followed.
        // Only a cancel that went through stops the reading.
        await cancelAgentMission(orgSlug, wsSlug, runId)
      } catch (error) {
        return tell({ type: 'error', message: safeErrorMessage(error, text('aiTasks.cancelFailed')) })
      }
      following.abort()
      state.set({ status: null, runId: null })
      updateTask(taskIdOf(runId), cancelledTask())
      tell({ type: 'info', message: text('aiTasks.missionCancelled') })
    },

    /** Nothing is told of it any more. */
    leave: () => following.abort(),
  }
}

const missions = new Map<string, ReturnType<typeof createCardMission>>()
registerSignOutReset(() => {
  // Clearing the map alone would not stop the reading, and a run of the person who left would go
  // on changing tasks.
  for (const mission of missions.values()) mission.leave()
  missions.clear()
})

export function cardMissionOf(card: Card) {
  // The card counts only when its mission is made. For a mission that exists already, news of the
  // card has to go through `take`.
  const mission = missions.get(card.id) ?? createCardMission(card)
  missions.set(card.id, mission)
  return mission
}
