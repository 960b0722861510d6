import { useState, type ReactNode } from 'react'
import { PanelStackProvider } from '../../../contexts/panel-stack.tsx'
import { useUrlPanelStack } from '../../../contexts/url-state.ts'
import type { PanelStackEntry } from '../../../core/panel-stack.ts'
import { isPanelKnown } from './panel-kinds.ts'

const keyOf = ({ type, id }: Pick<PanelStackEntry, 'type' | 'id'>) => `${type}:${id}`

/**
 * The panels that are open over the home, by type and id in the address. What their openers handed over is kept beside
 * it, also for a step back; after a reload each panel reads its record by the id.
 */
export function CockpitPanelStack({ children }: { children: ReactNode }) {
  const [held, setHeld] = useState<ReadonlyMap<string, PanelStackEntry>>(new Map())
  const { stack, setStack } = useUrlPanelStack('cockpitPanels', {
    resolveEntry: (entry) => (isPanelKnown(entry.type) ? (held.get(keyOf(entry)) ?? entry) : null),
  })
  return (
    <PanelStackProvider
      stack={stack}
      onStackChange={(next, action) => {
        setHeld(new Map([...held, ...next.map((entry) => [keyOf(entry), entry] as const)]))
        return setStack(next, action)
      }}
    >
      {children}
    </PanelStackProvider>
  )
}
