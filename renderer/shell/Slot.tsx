import { lazy, Suspense, type ComponentType, type ReactNode } from 'react'
import { offered, type Slots, type Widget } from '../core/features.ts'
import { FramePart } from './FramePart.tsx'

const isIn = (name: keyof Slots) => (widget: Widget) => widget.slot === name

/** Whether any feature puts something there. */
export const isFilled = (name: keyof Slots) => offered('widgets').some(isIn(name))

/** Loads what the features put there, before it is shown. */
export const preloadSlot = (name: keyof Slots) =>
  Promise.allSettled(
    offered('widgets')
      .filter(isIn(name))
      .map(({ load }) => load()),
  )

const loaded = new Map<Widget, ComponentType<object>>()
function componentOf(widget: Widget) {
  const component = loaded.get(widget) ?? lazy(widget.load as () => Promise<{ default: ComponentType<object> }>)
  loaded.set(widget, component)
  return component
}

type Props<Name extends keyof Slots> = { name: Name; fallback?: ReactNode } & Slots[Name]

/** Shows what the features put in a place: nothing while there is none. */
export function Slot<Name extends keyof Slots>({ name, fallback, ...handedOver }: Props<Name>) {
  return offered('widgets')
    .filter(isIn(name))
    .map((widget) => {
      const Component = componentOf(widget)
      return (
        <FramePart key={widget.id}>
          <Suspense fallback={fallback}>
            <Component {...handedOver} />
          </Suspense>
        </FramePart>
      )
    })
}
