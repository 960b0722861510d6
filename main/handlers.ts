import type { BrowserWindow } from 'electron'
import type { Channel } from '../shared/bridge/channels.ts'

/** The page behind a request. */
export interface Page {
  window: BrowserWindow | null
  push(channel: Channel, value: unknown): void
  /** Calls the listener once the page is closed, reloaded or left; returns the function that forgets it. */
  onGone(listener: () => void): () => void
}

/** Answers one kind of request. Its input comes from the page: a handler checks it before it uses it. */
export type Handler = (input: unknown[], page: Page) => unknown

export type Handlers = Partial<Record<Channel, Handler>>
