import { createContext, use, useEffect, useEffectEvent } from 'react'
import type { OrchestrationLocation, OrchestrationRun, OrchestrationTeamMember } from '../../api/orchestration.ts'
import type { Act } from './data/run-store.ts'
import { arriveAt } from './focus.ts'
import type { OrchestrationFocusTarget } from './logic/deep-link.ts'
import type { Person } from './logic/work.ts'

/** What every part of a run that is shown knows. */
interface ShownRun {
  location: OrchestrationLocation
  run: OrchestrationRun
  person: Person
  /** Of the project, by their user ids. */
  members: ReadonlyMap<string, OrchestrationTeamMember>
  /** Nothing can be sent now: something is on its way, or the run is over. */
  isBusy: boolean
  /** The action that is being carried out. */
  pending: string | null
  /** What the last action ran into, if its key begins so: the item that it was for says it. */
  errorOf(key: string): string | undefined
  act: Act
  openCard(cardId: string, panel?: 'overview'): void
  focusAfterwards(place: 'attention' | { cardId: string }, before: Element | null): void
  /** What the address leads to. */
  target: OrchestrationFocusTarget | null
  /** True once for each target. */
  takeTarget(token: string): boolean
}

export const RunContext = createContext<ShownRun | null>(null)

export function useShownRun(): ShownRun {
  const shown = use(RunContext)
  if (!shown) throw new Error('Only parts of the run know the run.')
  return shown
}

interface Arrival {
  /** Opens what has to be open for it. */
  enter?(): void
  find(): HTMLElement | null | undefined
  /** All of it comes into view, not only what gets the focus. */
  place(): HTMLElement | null
}

/** Brings the item that somebody came for into view, once. */
export function useArrival(kind: OrchestrationFocusTarget['kind'], id: string, { enter, find, place }: Arrival) {
  const { target, takeTarget } = useShownRun()
  const token = target?.kind === kind && target.id === id ? target.token : null
  const arrive = useEffectEvent((wanted: string) => {
    if (!takeTarget(wanted)) return
    const before = document.activeElement
    enter?.()
    arriveAt(find, before, place())
  })
  useEffect(() => {
    if (token) arrive(token)
  }, [token])
}
