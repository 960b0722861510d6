import { replaceEqualDeep } from '@tanstack/react-query'
import {
  getCurrentOrchestrationRun,
  getOrchestrationPreparation,
  type OrchestrationLocation,
  type OrchestrationPreparation,
  type OrchestrationRun,
} from '../../../api/orchestration.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { text } from '../../../core/i18n.ts'
import { lookBriefly } from '../../../core/pause.ts'
import { registerSignOutReset } from '../../../core/sign-out.ts'
import { createStore } from '../../../core/store.ts'

export const ORCHESTRATION_POLL_MS = 5000

/**
 * Carries out one action, which answers with the changed run. False when it was refused, failed or came too late. `isIn`
 * tells by a run whether that has happened to it: only the answer may have got lost.
 */
export type Act = (
  key: string,
  request: () => Promise<OrchestrationRun>,
  isIn: (run: OrchestrationRun) => boolean,
) => Promise<boolean>

interface OrchestrationState {
  preparation: OrchestrationPreparation | null
  /** The run that is shown; null while the project has none. */
  snapshot: OrchestrationRun | null
  /** Everything is being read. */
  loading: boolean
  /** Somebody asked for the newest run. */
  refreshing: boolean
  /** The action that is being carried out. */
  pending: string | null
  /** What the last action, or the last reading that somebody asked for, ran into. */
  error: string | null
}

const FIRST: OrchestrationState = {
  preparation: null,
  snapshot: null,
  loading: true,
  refreshing: false,
  pending: null,
  error: null,
}

/** The newer of two runs, or of two states of one. */
function newest(active: OrchestrationRun | null, current: OrchestrationRun | null) {
  if (!active || !current) return current ?? active
  if (active.id === current.id) return active.revision > current.revision ? active : current
  return active.createdAt > current.createdAt ? active : current
}

/** The run of one project. Actions go one at a time, and an answer that began before one of them is dropped. */
export function createOrchestration(location: OrchestrationLocation) {
  const state = createStore(FIRST)
  const change = (fields: Partial<OrchestrationState>) => state.set((now) => ({ ...now, ...fields }))
  /** Raised by whatever makes the answers on their way stale. */
  let latest = 0
  let isActing = false
  let isLoading = false
  let flight: { isExplicit: boolean; done: Promise<void> } | null = null
  let timer: ReturnType<typeof setTimeout> | undefined

  function hold(run: OrchestrationRun | null) {
    state.set((now) => {
      const held = now.snapshot
      // The same revision is the same run: nothing is drawn again for it.
      if (run && held?.id === run.id && run.revision <= held.revision) return now
      const snapshot = replaceEqualDeep(held, run) as OrchestrationRun | null
      if (snapshot === held) return now
      // What went wrong before has nothing to say about a run that stands otherwise by now: it may be what was asked for.
      const isOther = run?.id !== held?.id || run?.status !== held?.status
      return { ...now, snapshot, ...(isOther && { error: null }) }
    })
  }

  async function load() {
    if (isActing) return
    const mine = ++latest
    flight = null
    isLoading = true
    change({ loading: true, refreshing: false, error: null })
    try {
      const [preparation, read] = await Promise.all([
        getOrchestrationPreparation(location),
        getCurrentOrchestrationRun(location),
      ])
      if (mine !== latest) return
      change({ preparation })
      hold(newest(preparation.activeRun, read?.projectId === location.projectId ? read : null))
    } catch (error) {
      if (mine === latest) change({ error: safeErrorMessage(error, text('orchestration.loadError')) })
    }
    if (mine !== latest) return
    isLoading = false
    change({ loading: false })
    // What is known from an earlier visit is shown also when it can't be read again: it must not stay as it was.
    if (state.get().preparation) plan()
  }

  async function read(mine: number, own: { isExplicit: boolean }) {
    try {
      const run = await getCurrentOrchestrationRun(location)
      if (mine === latest) hold(run)
    } catch (error) {
      // A poll that fails says nothing: the next one is on its way.
      if (mine === latest && own.isExplicit) change({ error: safeErrorMessage(error, text('orchestration.loadError')) })
    }
    if (flight !== own) return
    flight = null
    if (own.isExplicit) change({ refreshing: false })
  }

  /** Reads the run alone. Only one request is on its way: whoever asks meanwhile waits for it too. */
  function refresh(isExplicit = true): Promise<void> {
    if (isActing || isLoading) return Promise.resolve()
    if (isExplicit) change({ refreshing: true, error: null })
    if (flight) {
      flight.isExplicit ||= isExplicit
      return flight.done
    }
    const own = { isExplicit, done: Promise.resolve() }
    flight = own
    own.done = read(++latest, own)
    return own.done
  }

  const mutate: Act = async (key, request, isIn) => {
    if (isActing || isLoading) return false
    const mine = ++latest
    isActing = true
    flight = null
    change({ pending: key, refreshing: false, error: null })
    let isDone = false
    try {
      const run = await request()
      if (mine !== latest) return false
      hold(run)
      isDone = true
    } catch (error) {
      const run = await lookBriefly(getCurrentOrchestrationRun(location))
      if (mine !== latest) return false
      if (run) hold(run)
      isDone = Boolean(run && isIn(run))
      if (!isDone) change({ error: safeErrorMessage(error, text('orchestration.requestError')) })
    }
    isActing = false
    change({ pending: null })
    return isDone
  }

  function plan() {
    clearTimeout(timer)
    timer = setTimeout(poll, ORCHESTRATION_POLL_MS)
  }
  function poll() {
    // Read at once when the window is seen again.
    if (document.hidden) return document.addEventListener('visibilitychange', poll, { once: true })
    const cycle = timer
    void refresh(false).then(() => {
      if (cycle === timer) plan()
    })
  }

  return {
    state,
    load,
    refresh,
    mutate,
    /** Reads everything and keeps the run current until the returned function is called. */
    follow() {
      void load()
      return () => {
        latest++
        flight = null
        isActing = isLoading = false
        clearTimeout(timer)
        timer = undefined
        document.removeEventListener('visibilitychange', poll)
        // The run stays, for whoever comes back: until it is read again, nothing can be done with it.
        change({ loading: true, refreshing: false, pending: null, error: null })
      }
    },
  }
}

/** One for each project that was looked at. */
const known = new Map<string, ReturnType<typeof createOrchestration>>()
registerSignOutReset(() => known.clear())

export function orchestrationOf(location: OrchestrationLocation) {
  const name = Object.values(location).join(' ')
  const orchestration = known.get(name) ?? createOrchestration(location)
  known.set(name, orchestration)
  return orchestration
}
