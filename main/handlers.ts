import type { BrowserWindow } from 'electron'
import type { Channel } from '../shared/bridge/channels.ts'

/** The page behind a request. */
export interface Page {
  window: BrowserWindow | null
  push(channel: Channel, value: unknown): void
  /** Once the page has taken in what was pushed so far. It never answers for a page that is gone. */
  caughtUp(): Promise<unknown>
  /** Calls the listener once the page is closed, reloaded or left; returns the function that forgets it. */
  onGone(listener: () => void): () => void
}

/** Answers one kind of request. Its input comes from the page: a handler checks it before it uses it. */
export type Handler = (input: unknown[], page: Page) => unknown

/** The channels on which the main process speaks first. */
type PushChannel = 'api.stream.event' | 'delegation.open' | 'processes.changed' | 'updates.changed'

/** One for every request that the page can make: a forgotten one does not compile. */
export type AllHandlers = Record<Exclude<Channel, PushChannel>, Handler>

export type Handlers = Partial<AllHandlers>
