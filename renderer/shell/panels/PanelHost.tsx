import { createElement, lazy, Suspense, useState, type ComponentProps, type ComponentType, type ReactNode } from 'react'
import { PanelStackProvider } from '../../contexts/panel-stack.tsx'
import { useUrlPanelStack } from '../../contexts/url-state.ts'
import { offered, type Panel, type PanelProps } from '../../core/features.ts'
import type { PanelStackEntry } from '../../core/panel-stack.ts'
import { RouteErrorBoundary } from '../ErrorBoundary.tsx'
import { PanelLoading } from './PanelLoading.tsx'
import { StackedPanelHost } from './StackedPanelHost.tsx'

const components = new Map<string, ComponentType<PanelProps>>()
function componentOf({ type, load }: Panel) {
  const component = components.get(type) ?? lazy(load as () => Promise<{ default: ComponentType<PanelProps> }>)
  components.set(type, component)
  return component
}

const panelOf = (type: string) => offered('panels').find((panel) => panel.type === type)

/** A panel that some feature offers, loaded when it is opened. */
export function RegisteredPanel({ entry, onClose }: { entry: PanelStackEntry; onClose(): void }) {
  const panel = panelOf(entry.type)
  if (!panel) return null
  return (
    <RouteErrorBoundary key={entry.id}>
      <Suspense fallback={<PanelLoading isBare={panel.isBare} />}>
        {createElement(componentOf(panel), { id: entry.id, data: entry.data, onClose })}
      </Suspense>
    </RouteErrorBoundary>
  )
}

type Look = Pick<ComponentProps<typeof StackedPanelHost>, 'positioning' | 'backdrop' | 'topOffset' | 'closeAllRef'>

/** Draws the open panels of the surrounding stack, each as its feature offers it. */
export const RegisteredPanelHost = (look: Look) => (
  <StackedPanelHost
    {...look}
    width={({ type }) => panelOf(type)?.width ?? 540}
    bodyClassName={({ type }) => (panelOf(type)?.isBare ? '' : 'p-5')}
    bodyScrollable={({ type }) => !panelOf(type)?.isBare}
    renderContent={(entry, onClose) => <RegisteredPanel entry={entry} onClose={onClose} />}
  />
)

interface Props extends Look {
  /** The parameter of the address in which the open panels stand, by type and id. */
  parameter: string
  /** The screen, whose parts open panels with `usePanelStack`. */
  children: ReactNode
}

const keyOf = ({ type, id }: Pick<PanelStackEntry, 'type' | 'id'>) => `${type}:${id}`

/**
 * A screen over which any registered panel opens. The address keeps type and id only; what the opener handed over is
 * kept here, and after a reload the panel reads its record by the id.
 */
export function PanelHost({ parameter, children, ...look }: Props) {
  const [held, setHeld] = useState<ReadonlyMap<string, PanelStackEntry>>(new Map())
  const { stack, setStack } = useUrlPanelStack(parameter, {
    resolveEntry: (entry) => (panelOf(entry.type) ? (held.get(keyOf(entry)) ?? entry) : null),
  })
  return (
    <PanelStackProvider
      stack={stack}
      onStackChange={(next, action) => {
        setHeld(new Map(next.map((entry) => [keyOf(entry), entry])))
        return setStack(next, action)
      }}
    >
      {children}
      <RegisteredPanelHost {...look} />
    </PanelStackProvider>
  )
}
