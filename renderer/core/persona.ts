import { createStore } from './store.ts'

/** A screen that hosts the assistant's persona, and the layer on which it is drawn there. */
export interface PellSurface {
  name: string
  z: number
}

/** The last one shows the persona. */
export const pellSurfaces = createStore<readonly PellSurface[]>([])

/** Hosts the persona until the returned function is called: `useEffect(() => registerPellSurface('auth', 20), [])`. */
export function registerPellSurface(name: string, z: number) {
  const surface = { name, z }
  pellSurfaces.set((others) => [...others, surface])
  return () => pellSurfaces.set((all) => all.filter((other) => other !== surface))
}

/** Tells the persona what happens. Nobody listens while it is not on the screen. */
export const emitPellEvent = (name: string, detail?: unknown) =>
  window.dispatchEvent(new CustomEvent(`quillon:pell-${name}`, { detail }))

const EDGE = 28

/** Has the persona look at an element: at its middle, or near its left or right edge. */
export function pellLookAt(
  element: Element | null | undefined,
  { anchor = 'centre', dy = 0 }: { anchor?: 'centre' | 'gauche' | 'droite'; dy?: number } = {},
) {
  const box = element?.getBoundingClientRect()
  if (!box?.width || !box.height) return
  const x = { centre: box.left + box.width / 2, gauche: box.left + EDGE, droite: box.right - EDGE }[anchor]
  emitPellEvent('look', { x, y: box.top + box.height / 2 + dy })
}
