import { lazy, type ComponentType } from 'react'
import { loadedBy } from './loaded.ts'
import { createStore } from './store.ts'

const RELOADED_AT_KEY = 'quillon.chunkReloadAt'
const RELOAD_EVERY_MS = 30_000

const MISSING_CODE =
  /Failed to fetch dynamically imported module|Importing a module script failed|error loading dynamically imported module|Unable to preload CSS|Loading (?:CSS )?chunk [\w-]+ failed/i

/** Whether a screen's code could not be fetched: a newer version of the program has taken its place. */
export const isChunkLoadError = (error: unknown) =>
  MISSING_CODE.test(error instanceof Error ? error.message : typeof error === 'string' ? error : '')

/** Reloads the page, unless that was tried a moment ago. */
export function reloadOnceForChunkError(): boolean {
  try {
    if (Date.now() - Number(sessionStorage.getItem(RELOADED_AT_KEY)) < RELOAD_EVERY_MS) return false
    sessionStorage.setItem(RELOADED_AT_KEY, String(Date.now()))
  } catch {
    // without a memory it might reload for ever
    return false
  }
  window.location.reload()
  return true
}

const loading = createStore(0)
const count = (change: number) => queueMicrotask(() => loading.set((now) => now + change))

export const isRouteChunkLoading = () => loading.get() > 0
export const subscribeRouteChunkLoading = loading.subscribe

type Load<Props> = () => Promise<{ default: ComponentType<Props> }>

/** A screen whose code is fetched when it is first shown. */
export const lazyRoute = <Props = object>(load: Load<Props>) => lazy(() => loadedBy(load) ?? loadRoute(load))

async function loadRoute<Props>(load: Load<Props>) {
  count(1)
  try {
    return await load()
  } catch (error) {
    // The page is on its way out: nothing else is drawn until it is back.
    if (isChunkLoadError(error) && reloadOnceForChunkError()) return await new Promise<never>(() => {})
    throw error
  } finally {
    count(-1)
  }
}
