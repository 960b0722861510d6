import { useEffect, useState } from 'react'
import type { PanelStackEntry } from '../../core/panel-stack.ts'

export const keyOf = ({ type, id }: Pick<PanelStackEntry, 'type' | 'id'>) => `${type}:${id}`

const LEAVE_MS = 280
const CASCADE_MS = 120
const ENTERED_MS = 400
export const MOST_LEVELS = 4

type Stack = readonly PanelStackEntry[]

/** What is on the screen, which for a moment still holds what has just been closed. */
export interface ShownStack {
  live: Stack
  shown: Stack
  leaving: 'none' | 'top' | 'all'
  /** The panel that is sliding in. */
  entering: string | null
}

const hasSameKeys = (one: Stack, other: Stack) =>
  one.length === other.length && one.every((entry, at) => keyOf(entry) === keyOf(other[at]!))

/** The next state of the screen. Only closing takes time: everything else shows at once. */
export function followStack(before: ShownStack, live: Stack): ShownStack {
  const known = new Set(before.live.map(keyOf))
  const isNew = live.some((entry) => !known.has(keyOf(entry)))
  const entering = isNew ? keyOf(live.at(-1)!) : before.entering
  const { shown } = before
  const isShorter = live.length < shown.length && hasSameKeys(live, shown.slice(0, live.length))
  if (!isShorter) return { live, shown: live, leaving: 'none', entering }
  return { live, shown, leaving: live.length === 0 ? 'all' : 'top', entering }
}

/** How long the stack takes to leave, the panel on top first. */
export const leaveMs = ({ shown, leaving }: Pick<ShownStack, 'shown' | 'leaving'>) =>
  LEAVE_MS + (leaving === 'all' ? CASCADE_MS * Math.min(Math.max(0, shown.length - 1), MOST_LEVELS) : 0)

export function useShownStack(live: Stack): ShownStack {
  const [state, setState] = useState<ShownStack>({ live: [], shown: [], leaving: 'none', entering: null })
  if (state.live !== live && !hasSameContent(state.live, live)) setState(followStack(state, live))
  const { leaving, entering } = state
  const ms = leaveMs(state)
  useEffect(() => {
    if (leaving === 'none') return
    const timer = setTimeout(() => setState((now) => ({ ...now, shown: now.live, leaving: 'none' })), ms)
    return () => clearTimeout(timer)
  }, [leaving, ms, state.live])
  useEffect(() => {
    if (!entering) return
    const timer = setTimeout(() => setState((now) => ({ ...now, entering: null })), ENTERED_MS)
    return () => clearTimeout(timer)
  }, [entering])
  return state
}

/** A stack that lives in the address is read anew each time, and says the same. */
const hasSameContent = (one: Stack, other: Stack) =>
  hasSameKeys(one, other) &&
  one.every((entry, at) => {
    const { title, accent, noPadding, data } = other[at]!
    return entry.title === title && entry.accent === accent && entry.noPadding === noPadding && entry.data === data
  })
