import { hashKey, useQueryClient, type Query, type QueryClient, type QueryKey } from '@tanstack/react-query'
import { meaningOf } from './errors.ts'
import { createRefresher } from './refresher.ts'

/** May be applied twice, and to a newer list: it replaces, adds or removes by id, and never counts up. */
type Update<Data> = (data: Data) => Data

/** What keeps a list of the query cache up to date. */
export interface LiveList<Data> {
  /** An event said that something has changed: the list is read again soon, and other events join in. */
  refresh(): void
  /** A person asks for it: read again at once, whatever is on its way. Settles with the answer. */
  reload(): Promise<void>
  /**
   * An event said what has changed: it shows at once, and no older answer undoes it. After one that came during a load
   * the list is read again, unless events bring whole records, each of which puts right what an older one left.
   */
  change(update: Update<Data>, options?: { isWhole?: boolean }): void
  /**
   * A person's own change: it shows at once, outlives older answers, and goes when `work` fails. Then reads again, unless
   * it is one of many: whoever makes them calls `refresh` after the last.
   */
  attempt<Result>(
    update: Update<Data>,
    work: () => Promise<Result>,
    options?: { isOneOfMany?: boolean },
  ): Promise<Result>
}

function createLiveList<Data extends object>(queries: QueryClient, queryKey: QueryKey): LiveList<Data> {
  const cache = queries.getQueryCache()
  const queryHash = hashKey(queryKey)
  /** What events have told since the load on its way began. */
  let told: Update<Data>[] = []
  /** Own changes that the cloud has not answered yet. */
  let own: Update<Data>[] = []
  /** The list without them. */
  let known: Data | undefined
  let unwatch: (() => void) | undefined

  const { refresh, reload } = createRefresher(async (isAnew) => {
    const running = cache.findAll({ queryKey, predicate: ({ state }) => state.fetchStatus !== 'idle' })
    const isAmongThem = (query: Query) => running.includes(query)
    // The library itself never drops the first load of a list.
    if (isAnew)
      await queries.cancelQueries({ predicate: (query) => isAmongThem(query) && query.state.data === undefined })
    // An answer already on its way may have left the cloud before the event.
    else if (running.length) await queries.refetchQueries({ predicate: isAmongThem }, { cancelRefetch: false })
    await queries.invalidateQueries({ queryKey }, { cancelRefetch: isAnew })
    // Where nothing shows but the failure, people try again: a button that comes and goes by itself can't be pressed.
    const shown = cache.findAll({ queryKey, type: 'active', predicate: ({ state }) => state.data !== undefined })
    const failed = shown.find(({ state }) => state.status === 'error' && meaningOf(state.error) === 'unanswered')
    if (failed) throw failed.state.error
  })

  const apply = (updates: Update<Data>[], data: Data | undefined) =>
    data === undefined ? undefined : updates.reduce<Data>((before, update) => update(before), data)

  /** The cache keeps its own mind on how old the list is and whether the last load failed. */
  function show() {
    const data = apply(own, known)
    const query = cache.get<Data>(queryHash)
    if (data !== undefined && query && query.state.data !== data) query.setState({ data })
  }
  function watch() {
    if (unwatch) return
    known = cache.get<Data>(queryHash)?.state.data
    unwatch = cache.subscribe((event) => {
      if (event.query.queryHash !== queryHash) return
      if (event.type === 'removed') {
        told = []
        own = []
        known = undefined
      } else if (event.type === 'updated' && event.action.type === 'success' && !event.action.manual) {
        known = apply(told, event.query.state.data as Data)
        told = []
        show()
      } else if (event.type === 'updated' && event.action.type === 'error') told = []
      rest()
    })
  }
  function rest() {
    if (told.length || own.length) return
    unwatch?.()
    unwatch = undefined
  }

  function change(update: Update<Data>, { isWhole = false } = {}) {
    const query = cache.get(queryHash)
    if (!query) return
    watch()
    known = apply([update], known)
    if (query.state.fetchStatus !== 'idle') {
      told.push(update)
      if (!isWhole) refresh()
    }
    show()
    rest()
  }

  return {
    refresh,
    reload,
    change,
    async attempt(update, work, { isOneOfMany = false } = {}) {
      const end = () => {
        own = own.filter((other) => other !== update)
      }
      watch()
      own = [...own, update]
      show()
      try {
        const result = await work()
        end()
        change(update)
        return result
      } finally {
        end()
        show()
        rest()
        if (!isOneOfMany) refresh()
      }
    },
  }
}

const lists = new WeakMap<QueryClient, Map<string, LiveList<object>>>()

/**
 * The one that looks after this key, whoever asks. `refresh` and `reload` also serve a key that several lists begin with.
 * The key names the workspace and the record: what comes late for another one changes nothing here.
 */
export function liveList<Data extends object>(queries: QueryClient, queryKey: QueryKey): LiveList<Data> {
  const known = lists.get(queries) ?? new Map<string, LiveList<object>>()
  lists.set(queries, known)
  const hash = hashKey(queryKey)
  const list = (known.get(hash) as LiveList<Data> | undefined) ?? createLiveList<Data>(queries, queryKey)
  known.set(hash, list as LiveList<object>)
  return list
}

export const useLiveList = <Data extends object>(queryKey: QueryKey) => liveList<Data>(useQueryClient(), queryKey)
