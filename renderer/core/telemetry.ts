import { apiFetch } from './api-fetch.ts'
import { registerSignOutReset } from './sign-out.ts'

interface UsageEvent {
  event: string
  props: unknown
  workspaceId: string | undefined
}

const LONGEST_QUEUE = 200
const SENT_AT_ONCE_FROM = 20
const LARGEST_BATCH = 50
const PATIENCE_MS = 10_000

let installed = false
let paused = false
let workspaceId: string | undefined
let queue: UsageEvent[] = []
let timer: ReturnType<typeof setTimeout> | undefined
// They would be sent in the name of whoever signs in next.
registerSignOutReset(() => (queue = []))

function flush(keepalive: boolean) {
  clearTimeout(timer)
  timer = undefined
  if (queue.length === 0) return
  const events = queue.slice(0, LARGEST_BATCH)
  queue = queue.slice(LARGEST_BATCH)
  // Lost events are lost: measuring must never get in the way of work.
  apiFetch('/telemetry', { method: 'POST', body: JSON.stringify({ events }), keepalive }).catch(() => {})
  if (queue.length) flushLater()
}

const flushLater = () => (timer ??= setTimeout(() => flush(false), PATIENCE_MS))

/** Records that somebody used something. Events travel together, and none leaves while support looks on. */
export function trackEvent(event: string, props?: unknown) {
  if (!installed || paused) return
  queue = [...queue.slice(1 - LONGEST_QUEUE), { event, props, workspaceId }]
  if (queue.length >= SENT_AT_ONCE_FROM) flush(false)
  else flushLater()
}

export const setTelemetryWorkspace = (id: string | undefined) => void (workspaceId = id)
export const pauseTelemetry = (pause: boolean) => void (paused = pause)

export function installTelemetry() {
  if (installed) return
  installed = true
  document.addEventListener('visibilitychange', () => document.visibilityState === 'hidden' && flush(true))
  window.addEventListener('pagehide', () => flush(true))
}
