/*
 * Keeps the list of AI tasks in memory, writes it to local storage on each change, and follows the
 * running ones in the background. Entering with a user loads the list and starts the following;
 * the function it returns stops all of it. Patches from the followers and from screens meet in the
 * same update, which sets the unread mark and announces completions. A screen that shows a task
 * live takes it over first and gives it back on closing, so that the two don't both report it.
 */
import { text, textFor } from '../../core/i18n.ts'
import { createStore } from '../../core/store.ts'
import type { NewToast } from '../../core/toasts.ts'
import { followAiTaskProgress } from './follow.ts'
import type { TaskPatch } from './reconcile.ts'
import { loadAiTasks, saveAiTasks, type AiTask } from './task.ts'

const MAX_STORED_AI_TASKS = 10

const now = () => new Date().toISOString()

/** Running tasks stay whatever their number; of the others, the newest as far as there is room. */
function capped(tasks: readonly AiTask[]): readonly AiTask[] {
  if (tasks.length <= MAX_STORED_AI_TASKS) return tasks
  const running = tasks.filter(({ status }) => status === 'running')
  const others = tasks.filter(({ status }) => status !== 'running')
  const room = Math.max(0, MAX_STORED_AI_TASKS - running.length)
  // With 4 running and 8 others, room is 6 and the slice starts at 2, keeping the last 6. Counting
  // from the front also works for no room, where a slice from minus zero would keep everything.
  return [...running, ...others.slice(others.length - room)]
}

function sameAiTask(one: AiTask, other: AiTask) {
  const fields = new Set([...Object.keys(one), ...Object.keys(other)] as (keyof AiTask)[])
  fields.delete('createdAt')
  fields.delete('updatedAt')
  // Values are compared by identity, so a fresh copy of the logs counts as a change even with the
  // same steps.
  return [...fields].every((field) => one[field] === other[field])
}

function completionToast({ id: about, type, detailPath = '', resolutionStatus, label }: AiTask): NewToast {
  // Tasks of type pipeline are left out, since this hint is for other work that was handed to a
  // pipeline.
  if (type !== 'pipeline' && detailPath.includes('/pipelines/'))
    return { type: 'info', message: text('aiTasks.completedMissionPipelineDelegatedHint'), about }
  if (!resolutionStatus || resolutionStatus === 'done')
    return { type: 'success', message: label || text('aiTasks.completedDefault'), about }
  const isFailure = resolutionStatus === 'blocked' || resolutionStatus === 'impossible'
  const message = textFor(`aiTasks.ended.${resolutionStatus}`, resolutionStatus)
  return { type: isFailure ? 'error' : 'info', message, about }
}

/** The AI work of whoever is signed in. Every change builds on the one before it, however fast they come. */
export function createAiTasks(tell: (toast: NewToast) => void) {
  let userId: string | null = null
  const tasks = createStore<readonly AiTask[]>([])
  const followed = new Map<string, AbortController>()

  const change = (next: readonly AiTask[]) => {
    tasks.set(next)
    if (userId) saveAiTasks(userId, next)
  }

  const updateTask = (id: string, patch: TaskPatch) => {
    // Read afresh from the store, so that patches in quick succession add up. A task removed
    // meanwhile is not brought back.
    const before = tasks.get().find((task) => task.id === id)
    if (!before) return
    const after: AiTask = { ...before, ...patch, updatedAt: patch.updatedAt ?? now() }
    // A task that runs again must not keep the end it had before.
    if (patch.status === 'running' && !('terminalState' in patch)) delete after.terminalState
    // Only a change to another end makes the task unread: running to error does, error to error
    // does not.
    const hasEnded = patch.status !== undefined && patch.status !== 'running' && patch.status !== before.status
    if (hasEnded && !('readAt' in patch)) after.readAt = null
    change(capped(tasks.get().map((task) => (task.id === id ? after : task))))
    // Announced once, on the step into complete. Failures raise no toast, and an unset
    // notifyOnComplete counts as yes.
    if (before.status !== 'complete' && after.status === 'complete' && after.notifyOnComplete !== false)
      tell(completionToast(after))
  }

  const follow = (task: AiTask) => {
    const following = new AbortController()
    followed.set(task.id, following)
    void followAiTaskProgress(task, (patch) => updateTask(task.id, patch), following.signal).finally(() => {
      // A screen may have taken the task and left it again before this promise settles. The entry
      // then belongs to a newer follower and must stay.
      if (followed.get(task.id) === following) followed.delete(task.id)
    })
  }

  const setReadAt = (readAt: string | null, isMeant: (task: AiTask) => boolean) =>
    change(tasks.get().map((task) => (isMeant(task) ? { ...task, readAt } : task)))

  return {
    tasks,

    /** Takes up what a person left running, until the returned function is called. */
    enter(user: string) {
      userId = user
      const left = loadAiTasks(user)
      tasks.set(left)
      for (const task of left) if (task.status === 'running') follow(task)
      return () => {
        for (const following of followed.values()) following.abort()
        followed.clear()
        // Cleared before the list is emptied, which bypasses the saving, so the stored tasks are
        // still there at the next entry.
        userId = null
        tasks.set([])
      }
    },

    /** Adds a task, or what is new of one that is known. */
    registerTask(given: AiTask) {
      const known = tasks.get().find(({ id }) => id === given.id)
      if (!known) {
        const { createdAt = now(), updatedAt = now(), readAt = null } = given
        change([...tasks.get(), { ...given, createdAt, updatedAt, readAt }])
        return
      }
      // What is given wins over what is known, even a field explicitly set to undefined; only the
      // creation date is kept.
      const merged: AiTask = { ...known, ...given, createdAt: known.createdAt ?? given.createdAt ?? now() }
      // Registering the same again neither saves nor moves updatedAt.
      if (sameAiTask(merged, known)) return
      merged.updatedAt = given.updatedAt ?? now()
      change(tasks.get().map((task) => (task === known ? merged : task)))
    },
    updateTask,
    /** A screen shows the task live, and registers each change itself. */
    takeTask(id: string) {
      followed.get(id)?.abort()
      followed.delete(id)
    },
    /** That screen has closed. If the task still runs, it is followed from here. */
    leaveTask(id: string) {
      const task = tasks.get().find((known) => known.id === id)
      // Does nothing after signing out, or when a follower is already at work.
      if (userId && task?.status === 'running' && !followed.has(id)) follow(task)
    },
    removeTask(id: string) {
      // The entry in the map goes once the aborted follower settles.
      followed.get(id)?.abort()
      change(tasks.get().filter((task) => task.id !== id))
    },

    markTaskRead: (id: string) => setReadAt(now(), (task) => task.id === id),
    markTaskUnread: (id: string) => setReadAt(null, (task) => task.id === id),
    /** All of them, or those of one workspace. */
    markAllTasksRead: (scope?: Pick<AiTask, 'orgSlug' | 'wsSlug'>) =>
      setReadAt(
        now(),
        (task) => !task.readAt && (!scope || (task.orgSlug === scope.orgSlug && task.wsSlug === scope.wsSlug)),
      ),
  }
}
