import { keepView, type KeptView } from './kept-view.ts'
import type { CockpitView, CockpitViewEvent } from '../../../api/cockpit-views.ts'
import type { Drafts, News, ShownView, ViewsCloud } from './surroundings.ts'

/** The main process sets no limit, and one lost answer would hold up a view for ever. */
const ANSWER_LIMIT_MS = 10_000

function inTime<Answer>(answer: Promise<Answer>): Promise<Answer> {
  let timer: ReturnType<typeof setTimeout>
  const limit = new Promise<never>((_, fail) => {
    timer = setTimeout(() => fail(new Error('The cloud did not answer.')), ANSWER_LIMIT_MS)
  })
  return Promise.race([answer, limit]).finally(() => clearTimeout(timer))
}

export type KeptViews = ReturnType<typeof keepViews>

interface Owner {
  clientId: string
  drafts: Drafts
  tell(news: News): void
}

/** The views of a workspace or project. It must outlive the screen: what is unsaved there goes on being saved. */
export function keepViews(given: ViewsCloud, { clientId, drafts, tell }: Owner) {
  const kept = new Map<string, KeptView>()
  const listeners = new Set<() => void>()
  let all: readonly ShownView[] = []
  let reading: Promise<unknown> = Promise.resolve()
  let next: Promise<CockpitView[]> | undefined

  const cloud: ViewsCloud = {
    list: () => inTime(given.list()),
    update: (...change) => inTime(given.update(...change)),
    restore: (...snapshot) => inTime(given.restore(...snapshot)),
  }
  const ask = async (viewId: string) => (await read()).find(({ id }) => id === viewId)

  function changed() {
    all = [...kept.values()].map((view) => view.shown()).toSorted((one, other) => one.order - other.order)
    for (const listener of listeners) listener()
  }

  /** One at a time, so that answers can't overtake each other. Whoever asks hears how things stand after that. */
  function read(): Promise<CockpitView[]> {
    next ??= reading.then(() => {
      next = undefined
      const answer = readNow()
      reading = answer.catch(() => {})
      return answer
    })
    return next
  }

  async function readNow() {
    const marks = new Map([...kept].map(([id, view]) => [id, view.mark()]))
    const records = await cloud.list()
    const gone = new Set(marks.keys())
    for (const record of records) {
      gone.delete(record.id)
      const view = kept.get(record.id)
      if (!view) kept.set(record.id, keepView(record, { cloud, drafts, ask, tell, changed }))
      else if (!view.hear(record, marks.get(record.id))) void view.whenQuiet().then(reload)
    }
    for (const id of gone) kept.delete(id)
    changed()
    return records
  }
  /** A failure leaves the views as they were; who needs to know of it calls `read`. */
  const reload = () => read().catch(() => {})

  return {
    all: () => all,
    subscribe(listener: () => void) {
      listeners.add(listener)
      return () => void listeners.delete(listener)
    },
    read,
    view: (viewId: string) => kept.get(viewId),
    /** One that was made here: it shows although the views can't be read again just now. */
    add(record: CockpitView) {
      if (kept.has(record.id)) return
      kept.set(record.id, keepView(record, { cloud, drafts, ask, tell, changed }))
      changed()
    },
    /** Shown no more while the cloud is asked to delete it: reading again brings back what is still there. */
    forget(viewId: string) {
      if (kept.delete(viewId)) changed()
    },
    /** Before the window closes: nothing waits any longer. What doesn't arrive is sent at the next start. */
    saveNow: () => Promise.all([...kept.values()].map((view) => view.saveNow())),

    /** Without an event anything may have changed. */
    hear(event?: CockpitViewEvent) {
      if (event?.originClientId === clientId) return
      if (event?.action === 'deleted' && kept.delete(event.viewId)) changed()
      void reload()
    },
  }
}
