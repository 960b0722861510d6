import { lazy, Suspense, type ComponentType, type ReactNode } from 'react'
import { offered, type Places, type Widget } from '../core/features.ts'

const isIn = (name: keyof Places) => (widget: Widget) => widget.place === name

/** Whether any feature puts something there. */
export const isFilled = (name: keyof Places) => offered('widgets').some(isIn(name))

const loaded = new Map<Widget, ComponentType<object>>()
function componentOf(widget: Widget) {
  const component = loaded.get(widget) ?? lazy(widget.load as () => Promise<{ default: ComponentType<object> }>)
  loaded.set(widget, component)
  return component
}

type Props<Name extends keyof Places> = { name: Name; fallback?: ReactNode } & Places[Name]

/** Shows what the features put in a place: nothing while there is none. */
export function Place<Name extends keyof Places>({ name, fallback, ...handedOver }: Props<Name>) {
  return offered('widgets')
    .filter(isIn(name))
    .map((widget) => {
      const Component = componentOf(widget)
      return (
        <Suspense key={widget.id} fallback={fallback}>
          <Component {...handedOver} />
        </Suspense>
      )
    })
}
