/*
 * Keeps views and snapshots in memory and answers requests with the delays and failures that the
 * caller picks. Each connected window brings a function that decides the fate of a request and a
 * listener for events. A change reaches all the listeners at once, while the answer to its sender
 * still has its way back to go. A layout is taken only with the `updatedAt` of the view it
 * replaces.
 */
import type {
  CockpitLayout,
  CockpitView,
  CockpitViewEvent as ViewEvent,
  ViewPatch,
} from '../../../renderer/api/cockpit-views.ts'
import type { ViewsCloud } from '../../../renderer/features/cockpit/state/surroundings.ts'

/** How one request fares. `there` and `back` are the milliseconds each way. */
export interface Fate {
  there: number
  back: number
  /** `late`: the page hears of a failure before the cloud takes the change all the same. */
  ends: 'answered' | 'refused' | 'request lost' | 'answer lost' | 'silence' | 'late'
}

interface Snapshot {
  id: string
  viewId: string
  layout: CockpitLayout
}

/**
 * Going through JSON keeps pages and cloud from sharing objects, so an edit on one side can't show
 * on the other before a request carries it.
 */
const copy = <Value>(value: Value): Value => JSON.parse(JSON.stringify(value)) as Value
const wait = (ms: number) => new Promise<void>((done) => setTimeout(done, ms))
const refusal = (status: number) => Object.assign(new Error(`The cloud answered ${status}.`), { status })

/** A layout that took the place of another. */
export interface Stored {
  viewId: string
  by: string
  before: CockpitLayout | undefined
  after: CockpitLayout
  isRestore: boolean
}

/** The views as a cloud keeps them, and a way to it on which answers come late, in another order or not at all. */
export function createScriptedCloud(first: CockpitView[], stored: (change: Stored) => void = () => {}) {
  const views = new Map(copy(first).map((view) => [view.id, view]))
  const snapshots: Snapshot[] = []
  const windows = new Map<string, (event: ViewEvent) => void>()
  let requests = 0
  let changes = 0

  /** Every change gets a later time, also within a millisecond. */
  const laterTime = () => new Date(1_800_000_000_000 + ++changes).toISOString()

  function change(viewId: string, fields: Partial<CockpitView>, by: string) {
    const view = views.get(viewId)
    if (!view) throw refusal(404)
    Object.assign(view, copy(fields), { updatedAt: laterTime() })
    // The sender's window hears of its own change too, and can tell by `originClientId`.
    for (const hear of windows.values()) hear({ viewId, action: 'updated', originClientId: by })
    return view
  }
  function update(viewId: string, patch: ViewPatch, by: string) {
    if (!('layout' in patch)) return change(viewId, patch, by)
    const { layout, expectedUpdatedAt } = patch
    const before = views.get(viewId)
    // Two windows that read the same `updatedAt` can't both save: the first save gives the view a
    // later time, so the second one's token no longer fits and gets a 409. Patches without a
    // layout skip this check, and the last one wins.
    if (before && before.updatedAt !== expectedUpdatedAt) throw refusal(409)
    // `before` is the very object that `change` writes to, so its old layout has to be handed over
    // first.
    stored({ viewId, by, before: before?.layout, after: layout, isRestore: false })
    return change(viewId, { layout }, by)
  }
  function restore(viewId: string, snapshotId: string, by: string) {
    const snapshot = snapshots.find(({ id }) => id === snapshotId)
    const replaced = views.get(viewId)?.layout
    if (!snapshot || !replaced) throw refusal(404)
    // The replaced layout becomes a snapshot before it is overwritten, so a restore can itself be
    // undone.
    keep(viewId, replaced)
    stored({ viewId, by, before: replaced, after: snapshot.layout, isRestore: true })
    return change(viewId, { layout: snapshot.layout }, by)
  }
  // The newest goes in front, so a `find` by view gives the latest one.
  const keep = (viewId: string, layout: CockpitLayout) =>
    void snapshots.unshift({ id: `s${snapshots.length}`, viewId, layout: copy(layout) })

  return {
    views,
    snapshots,
    keep,
    requests: () => requests,
    remove(viewId: string, by: string) {
      views.delete(viewId)
      for (const hear of windows.values()) hear({ viewId, action: 'deleted', originClientId: by })
    },

    /** One window's way to the cloud. */
    connect(clientId: string, fateOf: (isLayout: boolean) => Fate, hear: (event: ViewEvent) => void): ViewsCloud {
      windows.set(clientId, hear)
      async function send<Answer>(answer: () => Answer, isLayout = false): Promise<Answer> {
        requests++
        const { there, back, ends } = fateOf(isLayout)
        await wait(there)
        if (ends === 'refused') throw refusal(500)
        // With `there` 10 and `back` 20, the page hears of the failure after 30 ms and the cloud
        // takes the change after 70. Nobody awaits that change any more, so its refusal is
        // swallowed here.
        if (ends === 'late')
          void wait(back * 3)
            .then(answer)
            .catch(() => {})
        // A 404 or 409 is thrown here and reaches the page without the wait for the way back.
        const result = ends === 'request lost' || ends === 'late' ? undefined : copy(answer())
        if (ends === 'silence') await new Promise(() => {})
        await wait(back)
        // A lost request, a lost answer and a late change look the same to the page, which can't
        // tell from the error whether its change was stored.
        if (ends !== 'answered') throw new TypeError('Failed to fetch')
        return result as Answer
      }
      return {
        list: () => send(() => [...views.values()]),
        update: (viewId, patch) => send(() => update(viewId, patch, clientId), 'layout' in patch),
        restore: (viewId, snapshotId) => send(() => restore(viewId, snapshotId, clientId)),
      }
    },
    disconnect: (clientId: string) => void windows.delete(clientId),
  }
}
