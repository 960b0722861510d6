import type { KeyboardEvent } from 'react'

/** A conversation, or the head of a group with its button. */
const PLACES = '[data-space], [data-head]'

/** The conversations are one tab stop, at the open one: the arrow keys lead through them and the heads of their groups. */
export function stepThrough(event: KeyboardEvent<HTMLElement>) {
  const steps: Record<string, number> = { ArrowDown: 1, ArrowUp: -1 }
  const step = steps[event.key]
  if (!step || event.altKey || event.defaultPrevented) return
  const places = [...event.currentTarget.querySelectorAll<HTMLElement>(PLACES)].filter((one) => one.checkVisibility())
  const at = places.indexOf(event.target as HTMLElement)
  if (at < 0) return
  event.preventDefault()
  places[at + step]?.focus()
}
