import { useLayoutEffect, useState } from 'react'

type Work = (...args: unknown[]) => unknown

/** The same functions for as long as their names stay the same; each does what the latest one of its name does. */
function keepActions<Actions extends object>(first: Actions) {
  let latest = first
  let made: { shape: string; actions: Actions } | undefined
  return {
    take(actions: Actions) {
      latest = actions
    },
    /** `shape` has the names of the functions, and the flags with their values. */
    of(shape: string): Actions {
      if (made?.shape === shape) return made.actions
      const entries = (JSON.parse(shape) as [string, unknown][]).map(([name, flag]) => [
        name,
        flag ?? ((...args: unknown[]) => (latest as Record<string, Work | undefined>)[name]?.(...args)),
      ])
      made = { shape, actions: Object.fromEntries(entries) as Actions }
      return made.actions
    },
  }
}

/** Whatever gets them is drawn again when what it shows has changed, not whenever an action knows newer figures. */
export function useSteadyActions<Actions extends object>(actions: Actions): Actions {
  const [kept] = useState(() => keepActions(actions))
  useLayoutEffect(() => kept.take(actions))
  const shape = JSON.stringify(
    Object.entries(actions).flatMap(([name, value]: [string, unknown]) =>
      value === undefined ? [] : [[name, typeof value === 'function' ? null : value]],
    ),
  )
  return kept.of(shape)
}
