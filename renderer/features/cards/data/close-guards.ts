import { createContext, use, useEffect, useEffectEvent } from 'react'

/** Whether a panel may close. One that fails says no. */
export type CloseGuard = () => Promise<boolean>

/** The guards of the open panels, each by the key of its panel. */
export function createCloseGuards() {
  const guards = new Map<CloseGuard, string>()
  return {
    register(panel: string, guard: CloseGuard) {
      guards.set(guard, panel)
      return () => void guards.delete(guard)
    },
    /** Asks those of the panels that are about to close, all at once. */
    async allow(panels: ReadonlySet<string>) {
      const asked = [...guards].filter(([, panel]) => panels.has(panel))
      const answers = await Promise.allSettled(asked.map(([guard]) => guard()))
      return answers.every((answer) => answer.status === 'fulfilled' && answer.value)
    },
    has: (panels: ReadonlySet<string>) => [...guards.values()].some((panel) => panels.has(panel)),
  }
}

export const PanelGuards = createContext<((guard: CloseGuard) => () => void) | null>(null)

/** Asks before the panel closes around it: text that could not be saved keeps it open. */
export function useCloseGuard(guard: CloseGuard) {
  const register = use(PanelGuards)
  const ask = useEffectEvent(guard)
  useEffect(() => register?.(() => ask()), [register])
}
