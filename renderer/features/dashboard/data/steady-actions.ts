import { useLayoutEffect, useState } from 'react'
import type { CockpitWidgetActions } from '../../cockpit/public.ts'

type Work = (...args: unknown[]) => unknown

/** The same functions for as long as their names stay the same; each does what the latest one of its name does. */
function keepActions(first: CockpitWidgetActions) {
  let latest = first
  return {
    take(actions: CockpitWidgetActions) {
      latest = actions
    },
    /** `shape` has the names of the functions, and the flags with their values. */
    of(shape: string): CockpitWidgetActions {
      const entries = (JSON.parse(shape) as [string, unknown][]).map(([name, flag]) => [
        name,
        flag ?? ((...args: unknown[]) => (latest as Record<string, Work>)[name]?.(...args)),
      ])
      return Object.fromEntries(entries) as CockpitWidgetActions
    },
  }
}

/** Widgets are drawn again when what they show has changed, not whenever an action knows newer figures. */
export function useSteadyActions(actions: CockpitWidgetActions): CockpitWidgetActions {
  const [kept] = useState(() => keepActions(actions))
  useLayoutEffect(() => kept.take(actions))
  const shape = JSON.stringify(
    Object.entries(actions).flatMap(([name, value]: [string, unknown]) =>
      value === undefined ? [] : [[name, typeof value === 'function' ? null : value]],
    ),
  )
  return kept.of(shape)
}
