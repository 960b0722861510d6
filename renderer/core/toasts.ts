import { createStore } from './store.ts'

export type ToastType = 'success' | 'info' | 'warning' | 'error' | 'danger' | 'critical'

export interface NewToast {
  type: ToastType
  message: string
  action?: { label: string; onAction(): void }
  /** Until somebody closes it: what it offers is nowhere else. */
  stays?: boolean
  /** Only the newest word on a thing that goes on shows. */
  about?: string
}

export interface Toast extends NewToast {
  id: string
  createdAt: number
}

export const URGENT_TOAST_TYPES: ReadonlySet<ToastType> = new Set(['error', 'danger', 'critical'])

const SHORT_LIFE_MS = 5000
const LONG_LIFE_MS = 10_000
const REPEATED_WITHIN_MS = 10_000
const LEAST_AFTER_HOLD_MS = 1500

interface Clock {
  remaining: number
  startedAt: number
  timer?: ReturnType<typeof setTimeout> | undefined
}

const idOf = (createdAt: number) => `n-${createdAt}-${Math.random().toString(36).slice(2, 8).padEnd(6, '0')}`

/** The short messages on the screen. Each goes by itself after a while, but not while somebody reads. */
export function createToasts() {
  const toasts = createStore<readonly Toast[]>([])
  let held = false
  const clocks = new Map<string, Clock>()

  const dismiss = (id: string) => {
    const clock = clocks.get(id)
    if (!clock) return
    clearTimeout(clock.timer)
    clocks.delete(id)
    toasts.set((all) => all.filter((toast) => toast.id !== id))
  }
  const start = (id: string, clock: Clock) => {
    clock.startedAt = Date.now()
    if (clock.remaining === Infinity) return
    clock.timer = setTimeout(() => dismiss(id), clock.remaining)
  }

  return {
    list: toasts,
    dismiss,
    add(toast: NewToast) {
      const createdAt = Date.now()
      const isRepeated = ({ type, message, about, stays, createdAt: earlier }: Toast) =>
        type === 'error' &&
        // Its words are nowhere else: another one's don't take their place.
        !stays &&
        !toast.stays &&
        message === toast.message &&
        about === toast.about &&
        createdAt - earlier < REPEATED_WITHIN_MS
      const repeated = toast.type === 'error' && toasts.get().find(isRepeated)
      if (repeated) {
        // It failed again: its message is among the newest, must not go just now, and offers what the newest attempt had.
        const clock = clocks.get(repeated.id)!
        clearTimeout(clock.timer)
        clock.remaining = LONG_LIFE_MS
        clock.startedAt = createdAt
        if (!held) start(repeated.id, clock)
        toasts.set((all) => [
          ...all.filter((one) => one !== repeated),
          { ...repeated, ...(toast.action && { action: toast.action }), createdAt },
        ])
        return
      }
      for (const { id, about } of toasts.get()) if (about && about === toast.about) dismiss(id)
      const id = idOf(createdAt)
      const remaining = toast.stays
        ? Infinity
        : toast.action || URGENT_TOAST_TYPES.has(toast.type)
          ? LONG_LIFE_MS
          : SHORT_LIFE_MS
      const clock: Clock = { remaining, startedAt: createdAt }
      clocks.set(id, clock)
      if (!held) start(id, clock)
      toasts.set((others) => [...others, { ...toast, id, createdAt }])
    },
    /** Stops every clock, or lets them go on with a moment left to finish reading. */
    hold(hold: boolean) {
      if (hold === held) return
      held = hold
      for (const [id, clock] of clocks) {
        if (hold) {
          clearTimeout(clock.timer)
          clock.remaining -= Date.now() - clock.startedAt
        } else {
          clock.remaining = Math.max(clock.remaining, LEAST_AFTER_HOLD_MS)
          start(id, clock)
        }
      }
    },
  }
}
